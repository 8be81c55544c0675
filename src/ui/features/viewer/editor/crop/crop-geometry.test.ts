/*
 * Checks that a crop survives the way to screen shares and back in each turn and mirroring, and
 * that moving an edge or the whole box stops at the bounds.
 */
import { expect, it } from 'vitest';
import { cropOfInsets, insetsOnScreen, moveCrop } from './crop-geometry.ts';

const film = { width: 400, height: 200 };
const least = { width: 0.1, height: 0.1 };

it.each([0, 90, 180, 270] as const)('keeps a crop while the picture is turned by %s', (rotate) => {
  const crop = { left: 40, top: 20, width: 200, height: 100 };
  for (const horizontalFlip of [false, true]) {
    const orientation = { rotate, horizontalFlip };
    expect(cropOfInsets(insetsOnScreen(crop, film, orientation), film, orientation)).toEqual(crop);
  }
});

it('cuts what is seen at the left of a turned picture', () => {
  const insets = { left: 0.5, top: 0, right: 0, bottom: 0 };
  const crop = cropOfInsets(insets, film, { rotate: 90, horizontalFlip: false });
  // Turned clockwise, the lower half stands at the left.
  expect(crop).toEqual({ left: 0, top: 0, width: 400, height: 100 });
});

it('stays in the picture, no smaller than allowed, and moves without a change of size', () => {
  // The box is 0.1 wide, already the least width, so its left edge can't pass 1 - 0.7 - 0.1 = 0.2.
  // With no edges given the whole box moves: left grows at most to 0.2 + 0.7 = 0.9, which leaves 0
  // at the right.
  const insets = { left: 0.2, top: 0, right: 0.7, bottom: 0 };
  expect(moveCrop(insets, ['left'], { x: 0.5, y: 0 }, least).left).toBeCloseTo(0.2);
  const moved = moveCrop(insets, [], { x: 0.9, y: 0.4 }, least);
  expect([moved.left, moved.right, moved.top]).toEqual([expect.closeTo(0.9), 0, 0]);
});
