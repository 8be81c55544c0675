/*
 * Checks that converting to pixels and back loses nothing, and that exact places lie on whole
 * units.
 */
import { expect, test } from 'vitest';
import { createPixelScale } from './pixel-scale.ts';

const bounds = [
  { x: 0, y: 1, width: 170, height: 66 },
  { x: -13, y: 635, width: 171, height: 67 },
];

test.each([1, 1.25, 1.5, 2, 2.25, 110 / 96])(
  'windows stay where they are at scale %d',
  (factor) => {
    const scale = createPixelScale(factor);
    for (const place of bounds) expect(scale.toUnits(scale.toPixels(place))).toEqual(place);
  },
);

test.each([1, 1.25, 1.5, 2])('exact windows end on whole units at scale %d', (factor) => {
  const scale = createPixelScale(factor);
  for (const place of bounds) {
    const pixels = scale.toPixels(place, { exact: true });
    for (const value of Object.values(pixels)) expect(value % factor).toBeCloseTo(0);
    expect(pixels.width).toBeGreaterThanOrEqual(place.width * factor);
    // Rounding up adds less than one grid step: at 1.25 the grid is 5 pixels, so 170 units, 212.5
    // pixels, become 215.
    expect(pixels.width).toBeLessThan(place.width * factor + 8);
  }
});
