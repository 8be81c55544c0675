/*
 * Builds tiny TIFF files in memory, draws them, and checks the size of the picture and the colour
 * of one point. The table of cases asks for other ways of storing colours each time, and each file
 * must come out red.
 */
import { expect, test } from 'vitest';
import { drawPicture } from './draw-picture.ts';

interface Kind {
  /** Bits of each value. */
  depth?: 8 | 16;
  /** What a value beyond the colours means: 0 is unknown, 1 an opacity that is mixed in already. */
  extra?: number;
  /** All of the red comes first, then all of the green. */
  isApart?: boolean;
}

/** A red picture of 8 × 4 points, as scanners and programs for photos write it. */
function scan(
  colorModel: number,
  color: readonly number[],
  pointsToInch: readonly number[],
  { depth = 8, extra = 2, isApart = false }: Kind = {},
) {
  const values = isApart
    ? color.flatMap((value) => Array.from({ length: 32 }, () => value))
    : Array.from({ length: 32 }, () => color).flat();
  // The low byte comes first, so a reader finds the colour in the second byte of each pair.
  const pixels = depth === 16 ? values.flatMap((value) => [0, value]) : values;
  // Header, count, 12 fields and 4 closing bytes take 8 + 2 + 144 + 4, so the fractions start at
  // 158, the places of the planes at 174 and the pixels at 186.
  const [head, fieldCount] = [8, 12];
  const fractions = head + 2 + fieldCount * 12 + 4;
  const places = fractions + 16;
  const start = places + 12;
  const file = Buffer.alloc(start + pixels.length);
  file.write('II*');
  file.writeUInt32LE(head, 4);
  file.writeUInt16LE(fieldCount, head);
  const [short, long, fraction] = [3, 4, 5];
  const fields = [
    [256, short, 8],
    [257, short, 4],
    [258, short, depth],
    [259, short, 1],
    [262, short, colorModel],
    isApart ? [273, long, places, 3] : [273, long, start],
    [277, short, color.length],
    [279, long, pixels.length],
    [282, fraction, fractions],
    [283, fraction, fractions + 8],
    [284, short, isApart ? 2 : 1],
    [338, short, extra],
  ];
  for (const [index, [tag = 0, type = 0, value = 0, count = 1]] of fields.entries()) {
    const at = head + 2 + index * 12;
    file.writeUInt16LE(tag, at);
    file.writeUInt16LE(type, at + 2);
    file.writeUInt32LE(count, at + 4);
    // Three places don't fit in these four bytes, so a field with a count of 3 holds the offset of
    // its list instead.
    file.writeUInt32LE(value, at + 8);
  }
  for (const [index, value] of [pointsToInch[0], 1, pointsToInch[1], 1].entries()) {
    file.writeUInt32LE(value ?? 0, fractions + index * 4);
  }
  for (const plane of [0, 1, 2]) file.writeUInt32LE(start + plane * 32, places + plane * 4);
  file.set(pixels, start);
  return new Uint8Array(file);
}

// The fax has 200 / 100 = 2 times as many points across, so 4 rows become 8. A resolution of 0
// counts as 1 and stretches nothing. In the glass, red was already mixed with its opacity: 128 ×
// 255 / 128 gives 255 again.
test.each([
  ['screen colours', scan(2, [255, 0, 0], [300, 300]), 4],
  ['printing colours', scan(5, [0, 255, 255, 0], [300, 300]), 4],
  ['a fax, with more points across than down', scan(2, [255, 0, 0], [200, 100]), 8],
  ['no resolution', scan(2, [255, 0, 0], [0, 0]), 4],
  ['fine printing colours', scan(5, [0, 255, 255, 0], [1, 1], { depth: 16 }), 4],
  ['colours one after the other', scan(2, [255, 0, 0], [1, 1], { isApart: true }), 4],
  ['colours as the eye sees them', scan(8, [138, 81, 70], [1, 1]), 4],
  ['a saved selection', scan(2, [255, 0, 0, 0], [1, 1], { extra: 0 }), 4],
  ['a glass', scan(2, [128, 0, 0, 128], [1, 1], { extra: 1 }), 4],
])('draws a scan: %s', async (name, file, height) => {
  const canvas = await drawPicture(file, 100);
  expect([canvas.width, canvas.height]).toEqual([8, height]);
  const { data } = canvas.getContext('2d').getImageData(4, 2, 1, 1);
  const [red = 0, green = 0, blue = 0, opacity] = data;
  expect(red).toBeGreaterThan(200);
  expect(green + blue).toBeLessThan(60);
  expect(opacity).toBe(name === 'a glass' ? 128 : 255);
});
