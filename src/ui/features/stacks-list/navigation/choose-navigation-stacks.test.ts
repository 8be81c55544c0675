/*
 * Checks the order, the limit and the counts of chooseNavigationStacks with one list that holds a
 * stack for each case.
 */
import { expect, test } from 'vitest';
import type { Stack } from '#api/records/stack.ts';
import { chooseNavigationStacks } from './choose-navigation-stacks.ts';

const stack = (name: string, more: Partial<Stack> = {}): Stack => ({
  namespace_id: name,
  stack_data: { name },
  ...more,
});
const pinned = (name: string, key: string) =>
  stack(name, { user_data: { is_pinned: true, pinned_sort_key: key } });

test('pinned stacks as they were put, then those seen last, without what isn’t the user’s yet', () => {
  const stacks = [
    stack('old'),
    pinned('second', 'a2'),
    stack('new'),
    pinned('first', 'a1'),
    stack('idea', { stack_data: { name: 'idea', lifecycle: { '.tag': 'suggested' } } }),
    stack('away', { stack_data: { name: 'away', archive_data: { is_archived: true } } }),
    stack('', { user_data: { is_pinned: true } }),
  ];
  // The views of "first" and "away" are higher than that of "new", so their places show that pins
  // ignore views and that archived stacks are dropped.
  const views = { old: 1, new: 2, idea: 3, first: 4, away: 5 };
  const { shown, skipped } = chooseNavigationStacks(stacks, views, 5);
  const names = shown.map(({ stack_data }) => stack_data?.name);
  expect(names).toEqual(['first', 'second', 'new', 'old']);
  // Pinned are "first", "second" and the one without a name: three, one skipped. The others are
  // "old", "new" and "idea": "idea" counts though it isn't shown, while "away" counts nowhere.
  expect(skipped).toEqual({
    pinnedSkippedCount: 1,
    pinnedTotalCount: 3,
    lastViewedSkippedCount: 0,
    lastViewedTotalCount: 3,
  });
  expect(chooseNavigationStacks(stacks, views, 1).shown).toHaveLength(1);
});
