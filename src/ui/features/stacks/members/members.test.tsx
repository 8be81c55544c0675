/*
 * Tests the members of the share dialog and the search for people to invite against a replaced
 * cloud API. Each test opens a stack page, puts its own replies in place of the API service, and
 * then runs the hook or the functions on them. The query client is the application's own, so a
 * test can fill or invalidate the same cache entries that the hook reads.
 */
import { expect, test, vi } from 'vitest';
import { renderHook } from 'vitest-browser-react';
import type { RouteName } from '#api/route-table.ts';
import { queryClient } from '#ui/page/queries/query-client.ts';
import { stackDetailKeys } from '../detail/stack-detail-keys.ts';
import { openStackPage, StackPage, shareId } from '../testing/stack-page.tsx';
import { fetchPeopleSuggestions, searchSharingTargets } from './sharing-invitees.ts';
import { useShareModalMembers } from './use-share-modal-members.ts';

const patiently = { timeout: 20_000 };
const member = (email: string) => ({ subject: { '.tag': 'user' as const, email } });

/**
 * Call it before anything asks the cloud. As `callApiV2` is async here, an error thrown by `reply`
 * arrives as a rejected promise, like a failed request.
 */
function answer(
  { main }: ReturnType<typeof openStackPage>,
  reply: (route: RouteName, argument: { cursor?: string }) => unknown,
) {
  main.provide('hvk-api', {
    callApiV2: (async (route: RouteName, argument: { cursor?: string }) =>
      reply(route, argument)) as never,
  });
}

test('members are there at once, more are loaded, and what the user changes stays', async () => {
  using run = openStackPage();
  // Read anew at each request, so that setting or clearing it decides how the next page turns out.
  // The first page has no cursor and never fails.
  let failure: Error | undefined;
  answer(run, (_, { cursor }) => {
    if (cursor && failure) throw failure;
    return cursor ? { members: [member('b')] } : { members: [member('a')], next_cursor: 'two' };
  });
  // Stands for a first page that was loaded earlier; the hook has to seed from it before the cloud
  // answers.
  queryClient.setQueryData(stackDetailKeys.members(shareId), {
    members: [member('known')],
    nextCursor: 'two',
  });
  const onSeed = vi.fn();
  const { result, rerender } = await renderHook(
    (isClosed?: boolean) =>
      useShareModalMembers({ sharingId: shareId, isOpen: !isClosed, useV2Apis: true, onSeed }),
    { wrapper: StackPage },
  );
  expect(onSeed.mock.calls[0]?.[0]).toEqual([member('known')]);
  await vi.waitFor(() => expect(result.current.fullMembers).toEqual([member('a')]), patiently);

  // Refusing a later page must keep the members that are there and mustn't make the dialog
  // view-only, unlike a refusal of the first page in the next test.
  failure = Object.assign(new Error('409'), { status: 409, error: {} });
  await result.current.loadMoreMembers();
  await vi.waitFor(() => expect(result.current.didLoadMoreMembersError).toBe(true), patiently);
  expect(result.current).toMatchObject({ fullMembers: [member('a')], isViewOnly: false });
  failure = undefined;
  await result.current.loadMoreMembers();
  const all = [member('a'), member('b')];
  await vi.waitFor(() => expect(result.current.fullMembers).toEqual(all), patiently);
  expect(result.current).toMatchObject({ hasMoreMembers: false, didLoadMoreMembersError: false });

  result.current.markLocalMutation();
  await vi.waitFor(() => expect(result.current.fullMembers).toBeUndefined(), patiently);
  // Counted after the local change, so that only a seed caused by the new answer would break the
  // expectation.
  const seeds = onSeed.mock.calls.length;
  await queryClient.invalidateQueries({ queryKey: stackDetailKeys.memberPages(shareId) });
  expect(onSeed).toHaveBeenCalledTimes(seeds);
  // Closing and opening again ends the effect of the local change: the full list comes back.
  await rerender(true);
  await rerender(false);
  await vi.waitFor(() => expect(result.current.fullMembers).toBeDefined(), patiently);
});

test('who may not see the members sees that', async () => {
  using run = openStackPage();
  answer(run, () => {
    throw Object.assign(new Error('409'), { status: 409, error: {} });
  });
  const { result } = await renderHook(
    () => useShareModalMembers({ sharingId: shareId, isOpen: true, useV2Apis: true, onSeed() {} }),
    { wrapper: StackPage },
  );
  await vi.waitFor(() => expect(result.current.isViewOnly).toBe(true), patiently);
});

test('people to share with', async () => {
  using run = openStackPage();
  // One reply serves both routes that this test uses.
  answer(run, (route) =>
    route === 'searchSuggestionGetPeopleSuggestion'
      ? {
          people_suggestions: [
            { email: 'c' },
            { email: 'b', score: 0.85 },
            { email: 'a', score: 0.9 },
          ],
        }
      : {
          entries: [
            { '.tag': 'user', name: 'Ann', email: 'a', hvk_account_id: '' },
            { '.tag': 'user', email: 'nameless' },
            { '.tag': 'group', name: 'All', group_id: 'g', group_size: 3 },
          ],
        },
  );
  // The person without a score gets 0 and comes last.
  const people = await fetchPeopleSuggestions(3);
  expect(people.map(({ email, sortKey }) => email + sortKey)).toEqual(['a0.9', 'b0.85', 'c0']);
  const ann = { '.tag': 'user', email: 'a', displayName: 'Ann', sortKey: '' };
  // The nameless entry is dropped, the group is left out, and the empty account id leaves no field
  // behind.
  expect(await searchSharingTargets('a', 5, false)).toEqual([ann]);
  expect(await searchSharingTargets('a', 5, true)).toMatchObject([
    ann,
    { groupId: 'g', memberCount: 3 },
  ]);
});
