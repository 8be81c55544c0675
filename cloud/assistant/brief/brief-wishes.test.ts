/*
 * Checks how wishes about the same card act on each other.
 */
import { expect, test } from 'vitest';
import { applyWishes } from './brief-wishes.ts';

const cards = ['Atlas', 'Tidewatch'].map((title) => ({ id: title, type: 'a', priority: 1, title }));

// A "don't" ends only an earlier wish of its own sort: "Don’t hide Atlas" cancels "Leave out
// Atlas" but not "Begin with Atlas", which still lowers the priority from 1 to -9.
test.each([
  [['Leave out Atlas'], ['Tidewatch 1']],
  [['Do not leave out Atlas'], ['Atlas 1', 'Tidewatch 1']],
  [
    ['Leave out Atlas', 'Don’t hide Atlas'],
    ['Atlas 1', 'Tidewatch 1'],
  ],
  [
    ['Begin with Atlas', 'Don’t hide Atlas'],
    ['Atlas -9', 'Tidewatch 1'],
  ],
  [['Don’t begin with Atlas'], ['Atlas 1', 'Tidewatch 1']],
])('%j', (wishes, shown) => {
  const left = applyWishes(cards, wishes);
  expect(left.map(({ title, priority }) => `${title} ${priority}`)).toEqual(shown);
});
