import { expect, test } from 'vitest';
import { drawPicture } from './draw-picture.ts';

/** A red picture of 8 × 4 points, as scanners write it. */
function scan(colorModel: number, color: readonly number[], pointsToInch: readonly number[]) {
  const pixels = Array.from({ length: 32 }, () => color).flat();
  const [head, fieldCount] = [8, 10];
  const fractions = head + 2 + fieldCount * 12 + 4;
  const file = Buffer.alloc(fractions + 16 + pixels.length);
  file.write('II*');
  file.writeUInt32LE(head, 4);
  file.writeUInt16LE(fieldCount, head);
  const [short, long, fraction] = [3, 4, 5];
  const fields = [
    [256, short, 8],
    [257, short, 4],
    [258, short, 8],
    [259, short, 1],
    [262, short, colorModel],
    [273, long, fractions + 16],
    [277, short, color.length],
    [279, long, pixels.length],
    [282, fraction, fractions],
    [283, fraction, fractions + 8],
  ];
  for (const [index, [tag = 0, type = 0, value = 0]] of fields.entries()) {
    const at = head + 2 + index * 12;
    file.writeUInt16LE(tag, at);
    file.writeUInt16LE(type, at + 2);
    file.writeUInt32LE(1, at + 4);
    file.writeUInt32LE(value, at + 8);
  }
  for (const [index, value] of [pointsToInch[0], 1, pointsToInch[1], 1].entries()) {
    file.writeUInt32LE(value ?? 0, fractions + index * 4);
  }
  file.set(pixels, fractions + 16);
  return new Uint8Array(file);
}

test.each([
  ['screen colours', scan(2, [255, 0, 0], [300, 300]), 4],
  ['printing colours', scan(5, [0, 255, 255, 0], [300, 300]), 4],
  ['a fax, with more points across than down', scan(2, [255, 0, 0], [200, 100]), 8],
  ['no resolution', scan(2, [255, 0, 0], [0, 0]), 4],
])('draws a scan: %s', async (_, file, height) => {
  const canvas = await drawPicture(file, 100);
  expect([canvas.width, canvas.height]).toEqual([8, height]);
  const [red = 0, green = 0, blue = 0] = canvas.getContext('2d').getImageData(4, 2, 1, 1).data;
  expect(red).toBeGreaterThan(200);
  expect(green + blue).toBeLessThan(60);
});
