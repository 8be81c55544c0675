/*
 * Checks the pixel size worked out for drawings that state only their shape.
 */
import { expect, it } from 'vitest';
import { sizeOfDrawing } from './drawing-size.ts';

// 3200 by 1600 is scaled by 1600 / 3200 = 0.5. A percentage doesn't count as a size, millimetres
// do.
it.each([
  ['viewBox="0 0 3200 1600"', [1600, 800]],
  ['width="100%" viewBox="-5,-5 12 24"', [800, 1600]],
  ['width="40mm" height="20mm" viewBox="0 0 4 2"', undefined],
  ['', undefined],
])('gives plans a size that have none: %s', (attributes, expected) => {
  const size = sizeOfDrawing(new TextEncoder().encode(`<?xml version="1.0"?><svg ${attributes}>`));
  expect(size && [size.width, size.height]).toEqual(expected);
});
