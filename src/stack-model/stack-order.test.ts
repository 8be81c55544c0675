/*
 * Checks the order of stack lists, both the default one and those that a user chooses. The small
 * builders make stacks whose ids tell them apart, and the tests compare lists of these ids.
 */
import { expect, test, vi } from 'vitest';
import type { Stack } from '#api/records/stack.ts';
import { sortStacks, sortStacksByDefault } from './stack-order.ts';

/**
 * The id joins name and time, so two stacks called "alpha" stay distinct as "alpha1" and
 * "alpha5000000".
 */
const named = (name: string, max_hlc_micros: number, rest: Stack = {}): Stack => ({
  namespace_id: `${name}${max_hlc_micros}`,
  stack_data: { name },
  max_hlc_micros,
  ...rest,
});
const pinned = (pinned_sort_key?: string, pinned_ms?: number) => ({
  user_data: {
    is_pinned: true,
    ...(pinned_sort_key && { pinned_sort_key }),
    ...(pinned_ms && { pinned_ms }),
  },
});
const published = { publish_data: { is_published: true } };
const order = (stacks: readonly Stack[]) => stacks.map((stack) => stack.namespace_id);

test('by default pinned stacks come first in their own order, then the latest changes', () => {
  // "old" has a key but no `is_pinned`, so it counts as not pinned and comes last. "third" has
  // only a time and follows the pinned ones with keys.
  const stacks = [
    named('old', 1, { user_data: { pinned_sort_key: 'a0' } }),
    named('new', 9),
    named('third', 5, pinned(undefined, 2)),
    named('second', 5, pinned('a1')),
    named('first', 2, pinned('a0')),
  ];
  const expected = ['first2', 'second5', 'third5', 'new9', 'old1'];
  expect(order(sortStacksByDefault(stacks))).toEqual(expected);
  // Direction 0 turns the whole list round, so pinned stacks end up last.
  expect(order(sortStacksByDefault(stacks, { direction: 0 }))).toEqual(expected.toReversed());
  expect(order(sortStacks(stacks, { option: 3 }, { old1: 100 }))[0]).toBe('old1');
});

test('users sort by name, change and what their company publishes', () => {
  vi.spyOn(console, 'error').mockReturnValue();
  const stacks = [
    named('Beta', 4_000_000),
    named('alpha', 1, { last_modified_time_utc_sec: 3 }),
    named('alpha', 5_000_000),
    named('Gamma', 2, { ...published, last_modified_time_utc_sec: 9 }),
  ];
  const sorted = (option: number, direction?: number) =>
    order(sortStacks(stacks, { option, ...(direction !== undefined && { direction }) }));
  // Case doesn't count, and of equal names the one changed later comes first.
  expect(sorted(1, 0)).toEqual(['alpha5000000', 'alpha1', 'Beta4000000', 'Gamma2']);
  // Seconds and microseconds are compared in one unit: 9 s, 5,000,000 µs, 4,000,000 µs, 3 s.
  expect(sorted(0, 1)).toEqual(['Gamma2', 'alpha5000000', 'Beta4000000', 'alpha1']);
  expect(sorted(4)).toEqual(['Gamma2', 'alpha5000000', 'Beta4000000', 'alpha1']);
  expect(console.error).toHaveBeenCalledOnce();
});
