/*
 * Builds a small colour profile by hand, hides it in bytes laid out like a phone's photo, and
 * checks that it is found there and applied. The profile swaps red and green, so a canvas filled
 * with pure red has to come out green; a profile that was lost or ignored would leave it red.
 */
import { createCanvas } from '@napi-rs/canvas';
import { expect, test } from 'vitest';
import { applyColorProfile, findHeicProfile } from './color-profile.ts';

/** A profile by which the first colour of each pixel is green and the second red. */
function makeProfile(): Buffer {
  // Numbers are fixed-point with 16 bits after the point: 0.4361 becomes 28580. They follow four
  // letters of type and four empty bytes.
  const xyz = (...parts: number[]) => {
    const field = Buffer.alloc(20);
    field.write('XYZ ');
    for (const [index, part] of parts.entries()) {
      field.writeInt32BE(Math.round(part * 65536), 8 + index * 4);
    }
    return field;
  };
  const [red, green, blue] = [
    xyz(0.4361, 0.2225, 0.0139),
    xyz(0.3851, 0.7169, 0.0971),
    xyz(0.1431, 0.0606, 0.7141),
  ];
  // A curve with a count of zero leaves values as they are.
  const even = Buffer.concat([Buffer.from('curv'), Buffer.alloc(8)]);
  const fields: [string, Buffer][] = [
    ['rXYZ', green],
    ['gXYZ', red],
    ['bXYZ', blue],
    ['rTRC', even],
    ['gTRC', even],
    ['bTRC', even],
    ['wtpt', xyz(0.9642, 1, 0.8249)],
  ];
  // The header takes 128 bytes, the count 4 and each row of the table 12, so the first field
  // starts at 216.
  const head = Buffer.alloc(132 + fields.length * 12);
  let end = head.length;
  for (const [index, [name, field]] of fields.entries()) {
    const at = 132 + index * 12;
    head.write(name, at);
    head.writeUInt32BE(end, at + 4);
    head.writeUInt32BE(field.length, at + 8);
    end += field.length;
  }
  head.writeUInt32BE(end);
  head.writeUInt32BE(0x02100000, 8);
  // This puts "RGB " at byte 16, without which applyColorProfile returns the picture unchanged.
  head.write('mntrRGB XYZ ', 12);
  head.write('acsp', 36);
  for (const [index, part] of [0.9642, 1, 0.8249].entries()) {
    head.writeInt32BE(Math.round(part * 65536), 68 + index * 4);
  }
  head.writeUInt32BE(fields.length, 128);
  return Buffer.concat([head, ...fields.map(([, field]) => field)]);
}

test('a photo has the colours that its profile gives them', async () => {
  const profile = makeProfile();
  const size = Buffer.alloc(4);
  // The size counts itself and the eight letters of the name.
  size.writeUInt32BE(profile.length + 12);
  const photo = Buffer.concat([Buffer.alloc(9), size, Buffer.from('colrprof'), profile, size]);
  const canvas = createCanvas(2, 2);
  canvas.getContext('2d').fillStyle = '#f00';
  canvas.getContext('2d').fillRect(0, 0, 2, 2);
  const seen = await applyColorProfile(canvas, findHeicProfile(photo));
  const [red = 255, green = 0] = seen.getContext('2d').getImageData(1, 1, 1, 1).data;
  expect(green).toBeGreaterThan(240);
  expect(red).toBeLessThan(20);
});
