/*
 * Checks that `planPlaces` goes by the full list from the service when the page holds only part of
 * the stack.
 */
import { expect, test } from 'vitest';
import type { Stack, StackItem } from '#api/records/stack.ts';
import { startTestProcess } from '#runtime/test-process.ts';
import { stackDetails } from '../../stacks/detail/stack-details.ts';
import { planPlaces } from './plan-places.ts';

const stack: Stack = {
  sharing_id: 'share',
  namespace_id: 'ns',
  item_count: { count: 3 },
  stack_data: { section_data: { sections: [{ id: 'default_stack_section', sort_key: 'a0' }] } },
};
/**
 * The section's key comes before the item's own: `a2` is stored as `a0-a2`.
 */
const item = (key: string): StackItem => ({
  '.tag': 'shortcut',
  api_file_id: key,
  sort_key: `a0-${key}`,
});

test('new items come last, and the others keep the order that the user gave them', async () => {
  using main = startTestProcess();
  // As the cloud lists them, which is in no order. The page has only the first so far.
  main.provide('stacks', { listStackItems: async () => ({ items: ['a2', 'a0', 'a1'].map(item) }) });
  stackDetails.takeStack('share', stack, [item('a0')]);
  // `a0-a2` is the highest key though it is listed first, so `a0-a3` follows, and no existing key
  // has to change.
  expect(await planPlaces({ stack, count: 1 })).toEqual({ keys: ['a0-a3'], repairs: [] });
});
