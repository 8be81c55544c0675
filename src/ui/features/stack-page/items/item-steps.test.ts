/*
 * Checks where arrow keys, Home and End lead the keyboard, and where they move an item, over a
 * grid, a closed section and a list.
 */
import { expect, test } from 'vitest';
import { stepOfMove, stepToItem } from './item-steps.ts';

/**
 * The grid's rows are abc, def and gh, so the last is one short.
 */
const blocks = [
  { sectionId: 'grid', ids: [...'abcdefgh'], columns: 3 },
  { sectionId: 'closed', ids: [], columns: 1 },
  { sectionId: 'list', ids: [...'xyz'], columns: 1 },
];

test.each([
  ['a', 'ArrowDown', 'd'],
  ['f', 'ArrowDown', 'h'],
  ['h', 'ArrowDown', 'x'],
  ['x', 'ArrowUp', 'g'],
  ['b', 'ArrowUp', undefined],
  ['h', 'ArrowRight', 'x'],
  ['x', 'ArrowRight', undefined],
  ['e', 'Home', 'a'],
  ['e', 'End', 'z'],
])('from %s, %s leads to %s', (from, key, to) => {
  expect(stepToItem(blocks, from, key)).toBe(to);
});

// Positions count the gaps of the section with the moved item still in it: from index 0, right
// leads to gap 2, behind b.
test.each([
  ['a', 'ArrowRight', 'grid 2'],
  ['a', 'ArrowDown', 'grid 4'],
  ['g', 'ArrowDown', 'grid 8'],
  ['h', 'ArrowDown', 'closed 0'],
  ['x', 'ArrowUp', 'closed 0'],
  ['z', 'ArrowUp', 'list 1'],
  ['z', 'ArrowDown', undefined],
])('%s moves by %s to %s', (from, key, to) => {
  const step = stepOfMove(blocks, from, key);
  expect(step && `${step.sectionId} ${step.position}`).toBe(to);
});
