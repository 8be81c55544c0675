/*
 * Checks how a stack's list of items is completed and kept current. Details pass through the
 * functions as plain values: pages are merged until one comes without a cursor, an edit raises the
 * revision, and a refresh counts only if it still fits the revision and section order it was asked
 * for. Where a check uses toBe, the very same object has to come back, not an equal copy.
 */
import { expect, test } from 'vitest';
import type { Stack, StackItem } from '#api/records/stack.ts';
import {
  completionTriggerOf,
  hasCompleteItemSnapshot,
  mergeItemPage,
  publishRefresh,
  type StackDetail,
  type StackRefresh,
  sectionOrderSignature,
  withInvalidatedItems,
  withInvalidatedSections,
  withNewStack,
} from './detail-entry.ts';

const item = (id: string): StackItem => ({ '.tag': 'shortcut', api_file_id: id });
/**
 * The count is given separately from the items, so a test can let the two disagree.
 */
const stackOf = (count: number, ...sections: string[]): Stack => ({
  item_count: { count },
  stack_data: { section_data: { sections: sections.map((id) => ({ id })) } },
});

test('items are loaded page by page, each once, until the last page tells their number', () => {
  const first: StackDetail = { stack: stackOf(9), items: [item('1')], nextCursor: 'one' };
  // The key contains the cursor, so each page has a trigger of its own.
  expect(completionTriggerOf(first)?.key).toBe('progressive:one');
  const second = mergeItemPage(first, { items: [item('1'), item('2')], nextCursor: 'two' });
  expect(second).toMatchObject({ itemPaginationState: 'has-more-pages', nextCursor: 'two' });
  // The last page claims 2 items, but 3 different ones were loaded, and the count follows what was
  // loaded.
  const all = mergeItemPage(second, { items: [item('3'), item('3')], totalItemCount: 2 });
  expect(all.items.map(({ api_file_id }) => api_file_id)).toEqual(['1', '2', '3']);
  expect(all).toMatchObject({
    itemPaginationState: 'complete',
    stack: { item_count: { count: 3 } },
  });
  expect(completionTriggerOf(all)).toBeUndefined();
  expect(mergeItemPage(all, { items: [item('3')], totalItemCount: 3 })).toBe(all);
});

test('a list that was asked for before an edit is left out, the next one counts', () => {
  // The edit raises the revision from 3 to 4. That the list was complete before is remembered,
  // although it now has to be loaded again.
  const edited = withInvalidatedItems({
    stack: stackOf(1, 'a', 'b'),
    items: [item('1')],
    itemPaginationState: 'complete',
    itemPaginationRevision: 3,
    nextCursor: 'x',
  });
  expect(edited).toMatchObject({
    itemPaginationRevision: 4,
    itemPaginationHasCompleteSnapshot: true,
  });
  expect(completionTriggerOf(edited)?.key).toBe('invalidated:4');
  const refresh: StackRefresh = {
    expectedRevision: 3,
    expectedSectionOrderSignature: sectionOrderSignature(edited.stack),
    refreshedData: { stack: stackOf(2, 'a', 'b'), items: [item('1'), item('2')] },
    stackMode: 'preserve-current',
  };
  const publish = (changes: Partial<StackRefresh>, detail = edited) =>
    publishRefresh(detail, { ...refresh, ...changes }, (items) => items);
  // Asked for at revision 3, while the edit made it 4: the answer may lack that edit, so the
  // detail stays as it is.
  expect(publish({})).toEqual({ outcome: 'superseded', detail: edited });
  expect(publish({ expectedRevision: 4 })).toEqual({
    outcome: 'published',
    detail: {
      stack: stackOf(2, 'a', 'b'),
      items: refresh.refreshedData.items,
      itemPaginationState: 'complete',
      itemPaginationRevision: 4,
    },
  });
  // The revision fits, but the answer has the sections as b, a while the current stack has a, b.
  // With `preserve-current` that is a mismatch; with `replace`, below, the new stack is taken as
  // it comes.
  const moved = { stack: stackOf(2, 'b', 'a'), items: [] };
  expect(publish({ expectedRevision: 4, refreshedData: moved }).outcome).toBe(
    'section-order-mismatch',
  );
  // Here the current order changed after the request, so the signature no longer fits even though
  // the revision does.
  const reordered = { ...edited, stack: stackOf(1, 'b', 'a') };
  expect(publish({ expectedRevision: 4 }, reordered).outcome).toBe('superseded');
  const replaced = publish({ expectedRevision: 4, refreshedData: moved, stackMode: 'replace' });
  expect(replaced.detail?.stack).toBe(moved.stack);
});

test('whether all items are there is known with and without pages', () => {
  const loaded = { loadedItemCount: 2, totalItemCount: 3 };
  // In turn: 2 of 3 are loaded; 2 of 2; the state says complete, which outweighs the count; and a
  // cursor is left, which means more pages although the numbers agree.
  const snapshots = [
    loaded,
    { ...loaded, totalItemCount: 2 },
    { ...loaded, itemPaginationState: 'complete' } as const,
    { ...loaded, totalItemCount: 2, nextCursor: 'x' },
  ];
  expect(snapshots.map(hasCompleteItemSnapshot)).toEqual([false, true, true, false]);
  // Without a pagination state, an edit of items changes nothing, but one of sections marks the
  // list as invalidated.
  const untracked = { stack: stackOf(2), items: [item('1')] };
  expect(withInvalidatedItems(untracked)).toBe(untracked);
  expect(withInvalidatedSections(untracked)).toMatchObject({
    itemPaginationState: 'invalidated',
    itemPaginationHasCompleteSnapshot: false,
  });
  const complete: StackDetail = { ...untracked, itemPaginationState: 'complete' };
  // The new count is compared with the 2 of the stack before, not with the single item loaded: 2
  // keeps the list complete, 3 invalidates it.
  expect(withNewStack(complete, stackOf(2)).itemPaginationState).toBe('complete');
  expect(withNewStack(complete, stackOf(3)).itemPaginationState).toBe('invalidated');
});
