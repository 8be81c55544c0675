/*
 * Runs the hook against a fake service whose updateApp refuses any change with a title and holds
 * the others until the test lets go, so that two edits overlap in a known order. The state is
 * followed through saving, error and saved; then the hook is unmounted while a refused edit is
 * under way, and the lost title must turn up on the page.
 */
import { QueryClient, QueryClientProvider } from '@tanstack/react-query';
import { expect, it } from 'vitest';
import { renderHook } from 'vitest-browser-react';
import { startTestProcess } from '#runtime/test-process.ts';
import { useAgentEdits } from './use-agent-edits.ts';

it('an edit that is saved doesn’t hide one beside it that isn’t', async () => {
  const late = Promise.withResolvers<void>();
  startTestProcess().provide('agentic-apps', {
    async updateApp(appId: string, { title }: { title?: string }) {
      if (title) throw new Error('Refused');
      await late.promise;
      return { appId };
    },
  } as never);
  const client = new QueryClient();
  const { result, unmount } = await renderHook(() => useAgentEdits('scout'), {
    wrapper: ({ children }) => (
      <QueryClientProvider client={client}>{children}</QueryClientProvider>
    ),
  });
  const summary = result.current.saveLooks({ summary: 'Finds risks' });
  // This edit fails first, but the summary still counts as under way, so the state stays 'saving'
  // and becomes 'error' only when the count is back at zero.
  expect(await result.current.saveLooks({ title: 'Radar' })).toBe(false);
  await expect.poll(() => result.current.saving).toBe('saving');
  late.resolve();
  expect(await summary).toBe(true);
  await expect.poll(() => result.current.saving).toBe('error');

  // The next one says again how it went.
  await result.current.saveLooks({ summary: 'Finds them early' });
  await expect.poll(() => result.current.saving).toBe('saved');

  const name = result.current.saveLooks({ title: 'Early radar' });
  await unmount();
  await name;
  await expect.poll(() => document.body.textContent).toContain('Not saved · Early radar');
});
