/*
 * Checks which snapshots the persister passes on, how it names entries that can't be stored, and
 * when a failed query is retried. The snapshots are dehydrated from real query clients, with
 * update times set by hand because the persister compares those and not the data.
 */
import { dehydrate, QueryClient } from '@tanstack/react-query';
import { expect, test, vi } from 'vitest';
import { startTestProcess } from '#runtime/test-process.ts';
import { collectTelemetry } from '#runtime/test-telemetry.ts';
import { queryClientDefaults } from './query-client-options.ts';
import { createQueryPersister, findNonSerializableCacheEntries } from './query-persister.ts';

const takeTelemetry = collectTelemetry();

/** A page that has these answers by name. */
function client(answers: Record<string, unknown>, updatedAt = 1) {
  const queryClient = new QueryClient();
  for (const [name, answer] of Object.entries(answers)) {
    // An `updatedAt` of 0 would count as changed every time, as the persister takes a falsy time
    // for an unknown query.
    queryClient.setQueryData([name], answer, { updatedAt });
  }
  return { buster: '', timestamp: 0, clientState: dehydrate(queryClient) };
}

test('only changes are stored, and what cannot be stored is told once', async () => {
  using main = startTestProcess();
  const persistClient = vi.fn(async () => {});
  main.provide('query-cache', { persistClient, restoreClient: async () => client({ a: 1 }) });
  const persister = createQueryPersister();
  // Both calls share one restore, which leaves `a` remembered with time 1. The same snapshot is
  // then no change.
  await Promise.all([persister.restoreClient(), persister.restoreClient()]);
  await persister.persistClient(client({ a: 1 }));
  expect(persistClient).not.toHaveBeenCalled();
  await persister.persistClient(client({ a: 2 }, 2));
  // `a` is unchanged, but two queries against one remembered are a change. The function in `b` is
  // dropped by the JSON copy, so this one can be stored.
  await persister.persistClient(client({ a: 2, b: { run() {} } }, 2));
  expect(persistClient).toHaveBeenCalledTimes(2);

  const circular: Record<string, unknown> = { run() {} };
  // JSON can't write a cycle, so the client goes to the service as it is, function included, and
  // is turned down before `persistClient` runs.
  circular.self = circular;
  await persister.persistClient(client({ c: circular }, 3));
  // The newer time makes it try again, but the entry has the same name and isn't reported twice.
  await persister.persistClient(client({ c: circular }, 4));
  expect(persistClient).toHaveBeenCalledTimes(2);
  const { counters } = await takeTelemetry();
  expect(counters.filter(({ metric }) => metric.name === 'log_only')).toHaveLength(1);
});

test('entries that cannot leave the page are named', () => {
  const mutation = { mutationKey: ['send'], state() {} } as never;
  const { clientState } = client({ a: 1, b: { run() {} } });
  // The mutation can't be stored either, yet it isn't named while a query is to blame.
  expect(findNonSerializableCacheEntries({ ...clientState, mutations: [mutation] })).toEqual([
    '["b"]',
  ]);
  const mutations = [mutation, { state() {} } as never];
  expect(findNonSerializableCacheEntries({ queries: [], mutations })).toEqual([
    'mutation:["send"]',
    'mutation:(anonymous)',
  ]);
});

test('the cloud is asked again, unless it has refused', () => {
  const { retry } = queryClientDefaults.queries ?? {};
  const decide = (count: number, error: object) =>
    typeof retry === 'function' && retry(count, Object.assign(new Error('failed'), error));
  expect(decide(2, {})).toBe(true);
  expect(decide(3, {})).toBe(false);
  expect(decide(0, { status: 404 })).toBe(false);
  expect(decide(0, { status: 503 })).toBe(true);
  const expired = { error: { '.tag': 'expired_access_token' } };
  // A 401 is a client error, but the tag says that the sign-in ran out, so asking again can help.
  expect(decide(0, { status: 401, error: expired })).toBe(true);
});
