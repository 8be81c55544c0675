/*
 * Follows answers from a page's `QueryClient` through the persister and the service into a store
 * in memory and back, then signs out and stores once more. The faked logout has to be provided
 * before the service starts, since the service registers its callback there at once.
 */
import { dehydrate, QueryClient } from '@tanstack/react-query';
import { Subject } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { getp, runtime } from '#mesh/services.ts';
import { openKvStorage } from '#runtime/storage/node/kv-database.ts';
import { startTestProcess } from '#runtime/test-process.ts';
import type { LogoutReason } from '#services/logout/contract.ts';
import { queryPersistence } from '#ui/page/queries/query-client-options.ts';
import { createQueryPersister } from '#ui/page/queries/query-persister.ts';
import { startQueryCacheService } from './start-query-cache-service.ts';

test('a page finds its answers again, unless the user has signed out', async () => {
  using other = startTestProcess();
  const logout$ = new Subject<LogoutReason>();
  const completed = vi.fn();
  other.provide('logout', { registerService: () => logout$, completeService: completed });
  const store = (await openKvStorage(':memory:'))('query-cache');
  runtime.registerServiceStarted('query-cache');
  startQueryCacheService(store);

  const client = new QueryClient();
  const answer = (id: number, persistent: boolean) =>
    client.fetchQuery({
      queryKey: ['stack', { id, view: 'list' }],
      queryFn: () => ({ name: `Stack ${id}` }),
      meta: { persistent },
    });
  const persist = (persister = createQueryPersister()) =>
    persister.persistClient({
      buster: '1',
      timestamp: 5,
      clientState: dehydrate(client, queryPersistence.dehydrateOptions),
    });
  await answer(1, true);
  await answer(2, false);
  await persist();

  const restored = await createQueryPersister().restoreClient();
  // `toMatchObject` also compares the length of arrays, so this proves that Stack 2 was left out.
  expect(restored).toMatchObject({
    buster: '1',
    timestamp: 5,
    clientState: {
      mutations: [],
      queries: [{ state: { data: { name: 'Stack 1' }, fetchMeta: { persistent: true } } }],
    },
  });
  const cache = getp('query-cache');
  // The fields are in another order than when fetched; sorted, both keys become
  // `["stack",{"id":1,"view":"list"}]`.
  expect(await cache.getQuery(['stack', { view: 'list', id: 1 }])).toMatchObject({
    state: { data: { name: 'Stack 1' } },
  });
  expect(await cache.getQuery(['stack', { view: 'list', id: 2 }])).toBeUndefined();

  const timeout = 10_000;
  // The callback is registered asynchronously, and a `Subject` drops what it emits before somebody
  // listens.
  await vi.waitFor(() => expect(logout$.observed).toBe(true), { timeout });
  logout$.next('auto--user_suspended');
  await vi.waitFor(() => expect(completed).toHaveBeenCalled(), { timeout });
  expect(await store.getAll()).toEqual({});
  // The page is still open.
  await persist();
  // The client still holds Stack 1, but its `dataUpdatedAt` isn't later than the sign-out, so the
  // service filters it out and stores an empty list.
  expect((await createQueryPersister().restoreClient())?.clientState.queries).toEqual([]);
});
