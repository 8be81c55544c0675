/*
 * Tests `StackDetails` without a page or services: each test makes its own `QueryClient`, so
 * nothing carries over. What is known of a stack comes in from several sides, as a loaded answer
 * (`takeStack`), as news from the stacks service (`applyUpdatedStacksToPreviewCaches`,
 * `applyServiceItemsToPreviewCaches`) and as the user's own edits, which can be undone or
 * confirmed. Most tests mix these in a given order and read the merged result with
 * `getStackPreviewCacheData`. Two tests near the end turn to the stack lists, which are kept in a
 * query client as well.
 */
import { QueryClient, QueryObserver } from '@tanstack/react-query';
import { expect, test, vi } from 'vitest';
import type { Stack, StackItem } from '#api/records/stack.ts';
import { newTemporaryId } from '#stack-model/temporary-ids.ts';
import {
  changeListed,
  pinnedStacksKey,
  type StackListPage,
  showInStackLists,
  stackListKey,
} from '../lists/list-pages.ts';
import { stackDetailKeys } from './stack-detail-keys.ts';
import { StackDetails } from './stack-details.ts';

const shareId = 'share';
/**
 * The time 5 is what later pushes are measured against: 4 is older than this answer, 8 and above
 * are newer.
 */
const stack: Stack = {
  sharing_id: shareId,
  namespace_id: 'ns',
  max_hlc_micros: 5,
  stack_data: { name: 'Plans', section_data: { sections: [{ id: 'a' }, { id: 'b' }] } },
};
/**
 * The sort key follows the id, so items with ids of one digit stand in the order of their ids.
 */
const item = (id: string, more: Partial<StackItem> = {}): StackItem => ({
  '.tag': 'shortcut',
  api_file_id: id,
  url: `https://example.com/${id}`,
  sort_key: `a${id}`,
  ...more,
});

/**
 * Without ids the stack has an empty list of items, which is not the same as having no detail.
 */
function open(...ids: string[]): StackDetails {
  const details = new StackDetails(new QueryClient());
  details.takeStack(
    shareId,
    stack,
    ids.map((id) => item(id)),
  );
  return details;
}
/**
 * Gives undefined when there is no detail and "" when there are no items, so the two can't be
 * confused.
 */
const idsOf = (details: StackDetails) =>
  details
    .getStackPreviewCacheData(shareId)
    ?.items.map(({ api_file_id }) => api_file_id)
    .join('');

test('an item that two deletions hide comes back to its place with the last of them', () => {
  const details = open('1', '2', '3', '4');
  const both = details.applyOptimisticItemDeletes(shareId, ['2', '3']);
  const again = details.applyOptimisticItemDeletes(shareId, ['3']);
  expect(idsOf(details)).toBe('14');
  // Whatever the stacks service still has.
  details.applyServiceItemsToPreviewCaches(
    'ns',
    ['1', '2', '3', '4'].map((id) => item(id)),
  );
  both.undo();
  // Item 2 was hidden by the first deletion alone and returns between 1 and 4. Item 3 is still
  // held back by the second.
  expect(idsOf(details)).toBe('124');
  again.undo();
  expect(idsOf(details)).toBe('1234');
});

test('an edit that is undone leaves no empty record where there was none', () => {
  const details = new StackDetails(new QueryClient());
  // Neither `user_data` nor `stack_data` is there, so each edit has to create the record that it
  // writes to.
  const bare: Stack = { namespace_id: 'ns', sharing_id: shareId };
  details.takeStack(shareId, bare);
  const edits = [
    details.showUserData(shareId, { is_pinned: true }),
    details.showStackData(shareId, { name: 'Quay' }),
  ];
  const shown = () => details.getStackPreviewCacheData(shareId)?.stack;
  expect(shown()).toEqual({
    ...bare,
    user_data: { is_pinned: true },
    stack_data: { name: 'Quay' },
  });
  for (const edit of edits) edit.undo();
  // `toStrictEqual` also refuses keys that are present with the value undefined, so the undo must
  // remove the records and not just blank them.
  expect(shown()).toStrictEqual(bare);
});

test('a stack that is gone stays so for its pages, whatever is still added to it', async () => {
  const details = open('1');
  const queryKey = stackDetailKeys.byShareId(shareId);
  const queryFn = async () => {
    // Written before the throw, so the query ends with an error and still has data that says the
    // stack is gone.
    details.change(shareId, () => ({ stack: null, items: [] }));
    throw new Error('Gone');
  };
  await details.client.fetchQuery({ queryKey, queryFn, retry: false }).catch(() => {});
  details.registerPendingAdds(shareId, [item('2')], stack);
  // Writing data to a query sets its status to "success". Had the added item been written, pages
  // would no longer see the error.
  expect(details.client.getQueryState(queryKey)?.status).toBe('error');
});

test('a list that was begun before an edit is left out', () => {
  const details = open('1', '2');
  details.change(shareId, (detail) => ({
    ...detail,
    itemPaginationState: 'complete',
    itemPaginationRevision: 3,
  }));
  const refresh = (expectedRevision: number) =>
    details.publishStackRefresh(shareId, {
      expectedRevision,
      stackMode: 'preserve-current',
      expectedSectionOrderSignature: '["a","b"]',
      refreshedData: { stack, items: [item('9')] },
    });
  // Moves the revision from 3 to 4, so a list begun at 3 no longer counts.
  details.invalidateStackItemPagination(shareId);
  // The array is filled from left to right: the ids are read after the refresh beside them has
  // run.
  expect([refresh(3), idsOf(details)]).toEqual(['superseded', '12']);
  expect([refresh(4), idsOf(details)]).toEqual(['published', '9']);
});

test('what the stacks service takes back goes, what it knows too late does not come', () => {
  const details = open();
  const push = (name: string, max_hlc_micros: number) => {
    details.applyUpdatedStacksToPreviewCaches([{ ...stack, stack_data: { name }, max_hlc_micros }]);
    return details.getStackPreviewCacheData(shareId)?.stack?.stack_data?.name;
  };
  expect(push('Older than the answer', 4)).toBe('Plans');
  expect(push('An edit elsewhere', 9)).toBe('An edit elsewhere');
  // 5 is less than the 9 shown just before, yet it must be taken, as it is no older than the
  // loaded answer. Comparing with the last push would keep the edit that was withdrawn.
  expect(push('Plans', 5)).toBe('Plans');
});

test('nothing is left of a stack that was taken from the user', () => {
  const details = open('1');
  details.applyUpdatedStacksToPreviewCaches([]);
  // One that they only have by its link isn't among theirs.
  expect(idsOf(details)).toBe('1');
  // Each push is the full list of the user's stacks. Being absent means something only once the
  // stack has been in such a list, so it is put in first and then left out.
  details.applyUpdatedStacksToPreviewCaches([stack]);
  details.applyUpdatedStacksToPreviewCaches([]);
  expect(details.getStackPreviewCacheData(shareId)).toBeUndefined();
});

test('members are asked for again once the stack is shared otherwise, and not before', () => {
  const details = open();
  const key = stackDetailKeys.members(shareId);
  details.client.setQueryData(key, { members: [] });
  // Nothing observes this query, so an invalidation isn't followed by a new request that would
  // clear the mark.
  const isOld = () => details.client.getQueryState(key)?.isInvalidated;
  // Newer than 5, so that the push is taken and the members stay fresh because the sharing is the
  // same, not because the push was ignored.
  details.applyUpdatedStacksToPreviewCaches([{ ...stack, max_hlc_micros: 8 }]);
  expect(isOld()).toBe(false);
  const sharing_data = { shared_link: { access_level: { '.tag': 'team' as const } } };
  details.applyUpdatedStacksToPreviewCaches([{ ...stack, sharing_data, max_hlc_micros: 9 }]);
  expect(isOld()).toBe(true);
});

test('an edit of items, told by the stacks service, takes no section away that it has not heard of', () => {
  const details = open();
  const push = (max_hlc_micros: number, ...ids: string[]) => {
    const section_data = { sections: ids.map((id) => ({ id })) };
    details.applyUpdatedStacksToPreviewCaches([
      { ...stack, stack_data: { name: 'Plans', section_data }, max_hlc_micros },
    ]);
  };
  const sections = () =>
    details
      .getStackPreviewCacheData(shareId)
      ?.stack?.stack_data?.section_data?.sections?.map(({ id }) => id);
  push(10, 'a');
  details.changeStack(shareId, (shown) => ({
    ...shown,
    stack_data: { ...shown.stack_data, section_data: { sections: [{ id: 'a' }, { id: 'new' }] } },
  }));
  // The service repeats the sections of its last push, so it has nothing new to say of them and
  // "new" stays. The next push differs from that one and replaces what is shown.
  push(11, 'a');
  expect(sections()).toEqual(['a', 'new']);
  push(12, 'b');
  expect(sections()).toEqual(['b']);
});

test('a new item has one row from the first moment on, also when it is deleted meanwhile', () => {
  const details = open('1');
  const temporaryId = newTemporaryId();
  const row = item(temporaryId, { url: 'https://example.com/new', sort_key: 'a9' });
  details.registerPendingAdds(shareId, [row]);
  expect(details.getStackPreviewCacheData(shareId)?.items).toHaveLength(2);
  // Has the address and sort key of the temporary row but another id. It arrives before anyone has
  // told that the two are one, and must not make a third row.
  const made = item('2', { url: 'https://example.com/new', sort_key: 'a9' });
  details.applyServiceItemsToPreviewCaches('ns', [item('1'), made]);
  expect(details.getStackPreviewCacheData(shareId)?.items).toHaveLength(2);
  // From here on the row goes by its lasting id, and the temporary one is gone.
  details.replaceTemporaryItemId(shareId, temporaryId, '2', made);
  expect(idsOf(details)).toBe('12');

  details.registerPendingAdds(shareId, [item(newTemporaryId())]);
  const [, , refused] = details.getStackPreviewCacheData(shareId)?.items ?? [];
  details.removeTemporaryItems(shareId, [refused?.api_file_id ?? '']);
  expect(idsOf(details)).toBe('12');
});

test('links that have to wait for the cloud are told apart, and can be used', () => {
  const details = open('1');
  const urls = ['https://fresh.example/a', 'https://fresh.example/b'];
  const rows = urls.map((url) => item(newTemporaryId(), { url, metadata_title: 'Fresh' }));
  details.registerPendingAdds(shareId, rows);
  details.noteKeptItems(
    shareId,
    rows.map(({ api_file_id = '' }) => api_file_id),
  );
  const kept = details.getStackPreviewCacheData(shareId)?.items.filter((one) => one.is_kept);
  const titles = kept?.map(({ metadata_title }) => metadata_title);
  // Both rows came with the title "Fresh"; now each shows its address without the scheme. They are
  // sorted here because their sort keys contain temporary ids, whose order the test doesn't set.
  expect(titles?.toSorted()).toEqual(['fresh.example/a', 'fresh.example/b']);
});

test('an answer is old when something was learnt since it was asked for', () => {
  const details = open('1');
  const before = details.startReading(shareId);
  details.applyServiceItemsToPreviewCaches('ns', [item('1')]);
  // The service told of item 1 just as it was already known, so nothing was learnt. Item 2, in the
  // next push, is news.
  expect(before(stack)).toBe(false);
  details.applyServiceItemsToPreviewCaches('ns', [item('1'), item('2')]);
  expect(before(stack)).toBe(true);
  const during = details.startReading(shareId);
  details
    .applyOptimisticItemUpdates(shareId, [{ api_file_id: '1', custom_name: 'Mine' }])
    .confirm();
  // This reading began after item 2 was known, so the edit alone makes it old, even though it is
  // already confirmed.
  expect(during(stack)).toBe(true);
  // Of a stack that isn't there yet.
  const first = details.startReading('other');
  // The service names the namespace and not the share id. Which stack this concerns shows only
  // when the answer brings its `namespace_id`, so the check has to wait for that.
  details.applyServiceItemsToPreviewCaches('other-ns', []);
  expect(first({ namespace_id: 'other-ns' })).toBe(true);
});

test('lists show a change at once and take it back, but nothing that came after it', async () => {
  const { client } = open();
  const other: Stack = { sharing_id: 'other' };
  // The shape in which an infinite query keeps its data, here with a single page.
  const list = (...stacks: Stack[]) => ({
    pages: [{ stacks, hasMore: false } satisfies StackListPage],
    pageParams: [undefined],
  });
  const [all, archived] = [
    [...stackListKey, 'all'],
    [...stackListKey, 'archived'],
  ];
  client.setQueryData(all, list(stack, other));
  client.setQueryData(archived, list(other));
  client.setQueryData(pinnedStacksKey, [stack]);
  // A change that returns undefined takes the stack out of the lists.
  const undo = await showInStackLists(client, shareId, { change: () => undefined });
  expect(client.getQueryData(all)).toEqual(list(other));
  expect(client.getQueryData(pinnedStacksKey)).toEqual([]);
  // Stands for an answer that came after the change. The undo must leave this list alone while it
  // restores the other.
  client.setQueryData(pinnedStacksKey, [other]);
  undo();
  expect(client.getQueryData(all)).toEqual(list(stack, other));
  expect(client.getQueryData(pinnedStacksKey)).toEqual([other]);
});

test('lists are asked for again when no change is under way that they would lack', async () => {
  const client = new QueryClient();
  const ask = vi.fn(async () => []);
  // Invalidated queries are asked again at once only while something observes them, hence the
  // observer.
  const list = new QueryObserver(client, { queryKey: pinnedStacksKey, queryFn: ask });
  const end = list.subscribe(() => {});
  await vi.waitFor(() => expect(client.getQueryData(pinnedStacksKey)).toEqual([]));
  const slow = Promise.withResolvers<void>();
  const changing = changeListed(client, () => slow.promise);
  await changeListed(client, async () => {});
  // The one call is the first load. The second change has ended, but the first is still open and a
  // list fetched now could lack it.
  expect(ask).toHaveBeenCalledTimes(1);
  slow.resolve();
  await changing;
  await vi.waitFor(() => expect(ask).toHaveBeenCalledTimes(2));
  end();
});

test('a stack that is only being made has no detail', () => {
  const details = open();
  // The stack passed in is a complete one, so it is the id that keeps an entry from being made.
  for (const id of ['new', '']) {
    details.takeStack(id, stack);
    expect(details.getStackPreviewCacheData(id)).toBeUndefined();
  }
});
