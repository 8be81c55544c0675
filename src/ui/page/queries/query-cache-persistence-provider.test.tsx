/*
 * Opens windows one after the other on a single in-memory store, to see which answers come back
 * and which get stored. All windows of the test share the module's `queryClient`, so it has to be
 * cleared between them, or an answer could come from memory instead of the store. A window is
 * unmounted before that clearing wherever the store must not notice it.
 */
import { dehydrate, QueryClient, useQuery } from '@tanstack/react-query';
import { expect, test, vi } from 'vitest';
import { renderHook } from 'vitest-browser-react';
import { startTestProcess } from '#runtime/test-process.ts';
import type { PersistedQueryClient } from '#services/query-cache/contract.ts';
import { QueryCachePersistenceProvider } from './query-cache-persistence-provider.tsx';
import { queryClient } from './query-client.ts';

const patience = { timeout: 20_000 };
const dayMs = 24 * 60 * 60_000;
let stored: PersistedQueryClient | undefined;
startTestProcess().provide('query-cache', {
  restoreClient: async () => stored,
  persistClient: async (client) => {
    stored = client;
  },
  removeClient: async () => {
    stored = undefined;
  },
});

/**
 * Only the timestamp of the whole store is aged. The query itself counts as just updated, so once
 * restored it is fresh for the 20 minutes of `staleTime` and the page doesn't fetch "new".
 */
function answers(data: string, ageMs: number): PersistedQueryClient {
  const client = new QueryClient();
  client.setQueryData(['name'], data);
  return { buster: '', timestamp: Date.now() - ageMs, clientState: dehydrate(client) };
}

const openWindow = () =>
  renderHook(
    () =>
      useQuery({ queryKey: ['name'], queryFn: async () => 'new', meta: { persistent: true } }).data,
    { wrapper: QueryCachePersistenceProvider },
  );

test('what the launcher forgets is still there for the main window', async () => {
  stored = answers('of yesterday', dayMs);
  Object.assign(globalThis, { IS_LAUNCHER: true });
  const launcher = await openWindow();
  await vi.waitFor(() => expect(launcher.result.current).toBe('of yesterday'), patience);
  // Cleared while the launcher is still mounted: had it subscribed to the cache, the emptied state
  // would now be stored over yesterday's answer.
  queryClient.clear();
  await launcher.unmount();
  Object.assign(globalThis, { IS_LAUNCHER: false });
  const main = await openWindow();
  await vi.waitFor(() => expect(main.result.current).toBe('of yesterday'), patience);
  await main.unmount();
  queryClient.clear();
});

test('a window begins with the answers of the last week and stores those that may stay', async () => {
  // 8 days exceed the `maxAge` of 7, so the restore drops the store and the query fetches "new".
  // The 6 days further down are within it.
  stored = answers('of last month', 8 * dayMs);
  const first = await openWindow();
  await vi.waitFor(() => expect(first.result.current).toBe('new'), patience);
  // Has no `persistent` mark and must therefore be missing from the stored names.
  queryClient.setQueryData(['secret'], 'for this page only');
  const names = () =>
    stored?.clientState.queries.map(({ queryKey, state }) => [queryKey, state.data]);
  await vi.waitFor(() => {
    // What comes while a store is under way is stored with the next change.
    queryClient.setQueryData(['name'], 'newer');
    expect(names()).toEqual([[['name'], 'newer']]);
  }, patience);
  await first.unmount();
  queryClient.clear();

  stored = answers('of last week', 6 * dayMs);
  const second = await openWindow();
  await vi.waitFor(() => expect(second.result.current).toBe('of last week'), patience);
});
