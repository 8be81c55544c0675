/*
 * Checks that `useCommentThreads` lists a stack's threads again each time the test changes its id,
 * even back to one shown before.
 */
import { NEVER } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { renderHook } from 'vitest-browser-react';
import { openStackPage, StackPage } from '../../stacks/testing/stack-page.tsx';
import { useCommentThreads } from './use-comment-threads.ts';

test('coming back to a stack asks for its comments again, which follows them', async () => {
  using run = openStackPage();
  const asked: string[] = [];
  run.main.provide('comments2', {
    async listStackThreads(shareId) {
      asked.push(shareId);
      return { threads: [], zelt_info: {} };
    },
    // This stream never emits, so what the hook shows can't come from followed changes.
    threadsObservable: () => NEVER,
    resetSubscribedStackSharingId: () => {},
  });
  const { rerender } = await renderHook(
    (shareId: string = 'a') => useCommentThreads(shareId, false),
    {
      wrapper: StackPage,
    },
  );
  await vi.waitFor(() => expect(asked).toEqual(['a']), { timeout: 20_000 });
  await rerender('b');
  await vi.waitFor(() => expect(asked).toEqual(['a', 'b']), { timeout: 20_000 });
  // The threads of "a" are still cached, but count as stale at once, so the third request is
  // expected.
  await rerender('a');
  await vi.waitFor(() => expect(asked).toEqual(['a', 'b', 'a']), { timeout: 20_000 });
});
