/*
 * Starts the service over an in-memory store with a mocked cloud call and checks what each report
 * carries. The first report comes before any search, the second after two searches, and the third
 * meets a cloud that fails.
 */
import { expect, test, vi } from 'vitest';
import { getp } from '#mesh/services.ts';
import { startService } from '#runtime/service-starter.ts';
import { openKvStorage } from '#runtime/storage/node/kv-database.ts';
import { startTestProcess } from '#runtime/test-process.ts';
import { startRelevanceSnapshotService } from './start-relevance-snapshot-service.ts';

test('a report sends the latest search, or its own id alone', async () => {
  const callApiV2 = vi.fn(async (..._call: unknown[]) => ({}) as never);
  using worker = startTestProcess();
  worker.provide('hvk-api', { callApiV2 });
  const database = await openKvStorage(':memory:');
  const start = () => startRelevanceSnapshotService(database('relevance-snapshot'));
  await startService('relevance-snapshot', start, 'logOnly');
  const snapshot = getp('relevance-snapshot');

  await snapshot.saveRelevanceSnapshot('trace-1');
  // Both rounds write the same two keys, so the second replaces the first and only "second" may
  // turn up in the report for trace-2.
  for (const query_text of ['first', 'second']) {
    await snapshot.cacheLastSearchRequestArguments({ query_text });
    await snapshot.cacheLastSearchRequestId(`id of ${query_text}`);
  }
  await snapshot.saveRelevanceSnapshot('trace-2');

  const search = { search_request_id: 'id of second', search_arguments: { query_text: 'second' } };
  expect(callApiV2.mock.calls).toEqual([
    ['nzqSaveRelevanceSnapshot', { trace_id: 'trace-1' }],
    ['nzqSaveRelevanceSnapshot', { trace_id: 'trace-2', ...search }],
  ]);
  // The service doesn't catch a failed call, so whoever reports hears of it.
  callApiV2.mockRejectedValueOnce(new Error('offline'));
  await expect(snapshot.saveRelevanceSnapshot('trace-3')).rejects.toThrow('offline');
});
