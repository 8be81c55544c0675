/*
 * Tests deleting, leaving, pinning and copying a stack against a faked cloud, above all what shows
 * while a request is open and after it fails. Each test opens a page that `using` disposes at its
 * end, and sets the cloud's answers through answerCloud. For deleting and pinning, the answer is
 * held back by a promise: the test checks the caches that have already changed, rejects the
 * promise, and checks that the old state is back.
 */
import { useLocation } from 'react-router';
import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { render, renderHook } from 'vitest-browser-react';
import type { Stack } from '#api/records/stack.ts';
import type { RouteName } from '#api/route-table.ts';
import { queryClient } from '#ui/page/queries/query-client.ts';
import { stackDetails } from '../detail/stack-details.ts';
import { pinnedStacksKey } from '../lists/list-pages.ts';
import { openStackPage, StackPage, sampleStack, shareId } from '../testing/stack-page.tsx';
import { StackMenuWithModals } from './stack-menu-with-modals.tsx';
import { toggleStackPin } from './toggle-stack-pin.ts';
import { useCloneStack } from './use-clone-stack.ts';
import { useLeaveStack } from './use-leave-stack.ts';

/**
 * What the faked services throw to refuse: an Error that also carries `status` and `error`.
 */
const refusal = Object.assign(new Error('No'), { status: 409, error: {} });

/**
 * Fakes `callApiV2` for one run. `calls` takes each route and argument before the answer is made,
 * so that refused calls are in it too. `answers` is looked up at the time of the call, so a test
 * can set a route later; a route without an answer, or with an undefined one, gives an empty
 * object.
 */
function answerCloud({ main }: ReturnType<typeof openStackPage>) {
  const calls: [RouteName, unknown][] = [];
  const answers: Partial<Record<RouteName, () => unknown>> = {};
  main.provide('hvk-api', {
    callApiV2: (async (route: RouteName, argument: unknown) => {
      calls.push([route, argument]);
      return answers[route]?.() ?? {};
    }) as never,
  });
  return { calls, answers };
}

/**
 * Puts the current path into the page, so that a test can see where an action has led.
 */
function Path() {
  return <p data-testid="path">{useLocation().pathname}</p>;
}

test('a deleted stack is left at once, and comes back with a notice when that fails', async () => {
  using run = openStackPage();
  const { calls, answers } = answerCloud(run);
  queryClient.setQueryData(pinnedStacksKey, [sampleStack]);
  // Keeps the deletion open, so that the page can be checked before the cloud has answered.
  const { promise, reject } = Promise.withResolvers();
  answers.stacksDeleteStacks = () => promise;
  await render(
    <>
      <StackMenuWithModals stack={sampleStack} useV2Apis />
      <Path />
    </>,
    { wrapper: StackPage },
  );
  await page.getByRole('button', { name: 'More actions for Plans' }).click();
  await page.getByRole('menuitem', { name: 'Delete Plans Stack' }).click();
  await page.getByRole('button', { name: 'Delete Stack' }).click();
  // The request is still pending here: the user has already left the stack, the success notice
  // shows, and both caches have lost it.
  await expect.element(page.getByTestId('path')).toHaveTextContent('/stacks');
  await expect.element(page.getByText('Plans was successfully deleted.')).toBeVisible();
  expect(stackDetails.getStackPreviewCacheData(shareId)).toBeUndefined();
  expect(queryClient.getQueryData(pinnedStacksKey)).toEqual([]);
  reject(refusal);
  await expect.element(page.getByText('Failed to delete Stack')).toBeVisible();
  // The refusal brings the stack back into both caches.
  expect(stackDetails.getStackPreviewCacheData(shareId)?.stack).toEqual(sampleStack);
  expect(queryClient.getQueryData(pinnedStacksKey)).toEqual([sampleStack]);
  expect(calls.find(([route]) => route === 'stacksDeleteStacks')?.[1]).toEqual({
    stack_ids: [shareId],
  });
});

test('who leaves a stack does so as they came', async () => {
  using run = openStackPage();
  const { calls } = answerCloud(run);
  // Giving up visitor access is refused while removing a member succeeds, so only the last case
  // below leads to the failure notice.
  const removeVisitorAccess = vi.fn(async () => Promise.reject(refusal));
  const removeStackMember = vi.fn(async () => {});
  run.main.provide('stacks', { removeVisitorAccess, removeStackMember });
  // Written with capitals, unlike the member's email below: the two have to match regardless of
  // case.
  const account = { account_id: 'a', email: 'Maya@Example.com' };
  const invited: Stack = {
    ...sampleStack,
    permission: { '.tag': 'read' },
    sharing_data: {
      members: [{ subject: { '.tag': 'user', email: 'maya@example.com', added_time_ms: 1 } }],
    },
  };
  // Without a namespace id only the share id is left to name the stack, and leaving goes through
  // the cloud route instead of the `stacks` service.
  const { namespace_id: _, ...byShareId } = invited;
  const leave = async (stack: Stack) => {
    const { result } = await renderHook(() => useLeaveStack(stack, account), {
      wrapper: StackPage,
    });
    // Resolves even when leaving is refused: the failure becomes a notice and not a rejection.
    await result.current?.onLeaveStack();
    return result.current?.isDirectMember;
  };
  expect(await leave(sampleStack)).toBeUndefined();
  expect(await leave(invited)).toBe(true);
  expect(removeStackMember).toHaveBeenCalledWith('ns-1', account.email);
  expect(await leave(byShareId)).toBe(true);
  expect(calls.at(-1)).toEqual([
    'stacksRemoveStackSharingMembers',
    { stack_id: shareId, members: [{ '.tag': 'email', email: account.email }] },
  ]);
  // With no members listed the user isn't a direct one, so it is the visitor access that is given
  // up, with both ids.
  expect(await leave({ ...invited, sharing_data: {} })).toBe(false);
  expect(removeVisitorAccess).toHaveBeenCalledWith('ns-1', shareId);
  await expect.element(page.getByText('Failed to leave Stack')).toBeVisible();
});

test('a pinned stack stands first, until the cloud refuses', async () => {
  using run = openStackPage();
  const { answers } = answerCloud(run);
  // The new pin must sort before 'a5', and is expected to get 'a4'.
  const other: Stack = { sharing_id: 'other', user_data: { pinned_sort_key: 'a5' } };
  queryClient.setQueryData(pinnedStacksKey, [other]);
  const { promise, reject } = Promise.withResolvers();
  answers.stacksPinStack = () => promise;
  // Not awaited yet, as it waits for the answer that the test holds back.
  const pinned = toggleStackPin({ stack: sampleStack, useV2: true });
  const idsPinned = () =>
    queryClient.getQueryData<Stack[]>(pinnedStacksKey)?.map(({ sharing_id }) => sharing_id);
  await vi.waitFor(() => expect(idsPinned()).toEqual([shareId, 'other']), 15_000);
  expect(stackDetails.getStackPreviewCacheData(shareId)?.stack?.user_data).toEqual({
    is_pinned: true,
    pinned_sort_key: 'a4',
  });
  reject(refusal);
  // Unlike leaving, pinning passes the refusal on to its caller. Both caches are then as they were
  // before.
  await expect(pinned).rejects.toThrow('No');
  expect(idsPinned()).toEqual(['other']);
  expect(
    stackDetails.getStackPreviewCacheData(shareId)?.stack?.user_data?.is_pinned,
  ).toBeUndefined();
});

test('a stack is copied once at a time, and the copy can be opened', async () => {
  using run = openStackPage();
  const { calls, answers } = answerCloud(run);
  const [lost, interrupted] = [vi.fn(), vi.fn()];
  // Both throw on their first call only and return undefined afterwards. For `lost` that becomes
  // an empty answer, for `interrupted` the status of a finished copy.
  for (const answer of [lost, interrupted]) {
    answer.mockImplementationOnce(() => {
      throw new Error('No network');
    });
  }
  answers.stacksCloneStack = lost;
  answers.stacksCloneStatus = () => interrupted() ?? { is_done: true, new_namespace_id: 'copy' };
  const sent = Promise.withResolvers<void>();
  // `untilTextsSettled` stays open until the test resolves `sent`. `queryStacks` supplies the
  // share id of the copy, which ends up in the path.
  run.main.provide('stacks', {
    untilTextsSettled: () => sent.promise,
    queryStacks: async () => ({ stacks: [{ sharing_id: 'copy-share' }] }),
  });
  const { result } = await renderHook(() => useCloneStack(sampleStack), {
    wrapper: ({ children }) => (
      <StackPage>
        {children}
        <Path />
      </StackPage>
    ),
  });
  // Not awaited, because it can't finish before `sent` is resolved.
  const first = result.current.handleCloneStack();
  await expect.poll(() => result.current.isCloning).toBe(true);
  // What the user has just put into the stack belongs into the copy.
  expect(calls).toEqual([]);
  sent.resolve();
  await first;
  await expect.element(page.getByText('Error duplicating “Plans”')).toBeVisible();
  // This time the request gets through, and the copy is completed although the first status check
  // throws.
  await result.current.handleCloneStack();
  await expect.element(page.getByText('Duplicating “Plans”')).toBeVisible();
  // Comes while the copy is under way, so it shows a notice and sends no request.
  await result.current.handleCloneStack();
  await expect.element(page.getByText('Already duplicating “Plans”')).toBeVisible();
  await page.getByRole('button', { name: 'View' }).click();
  await expect.element(page.getByTestId('path')).toHaveTextContent('/stacks/copy-share');
  // The cloud may have heard the first try: the second is no other copy.
  const tries = calls.filter(([route]) => route === 'stacksCloneStack');
  // Three calls of `handleCloneStack` make two requests: the failed one and its repetition.
  expect(tries).toHaveLength(2);
  expect(tries[1]).toEqual(tries[0]);
});
