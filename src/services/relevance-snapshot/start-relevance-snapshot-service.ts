/*
 * Keeps the arguments and the id of the latest search in the given store and adds them to a
 * report. Each write replaces the one before, and a report only reads, so several reports can
 * carry the same search.
 */
import { getp, provide } from '#mesh/services.ts';
import type { KvNamespace } from '#runtime/storage/kv-namespace.ts';

const argumentsKey = 'lastSearchRequestArguments';
const idKey = 'lastSearchRequestId';

export function startRelevanceSnapshotService(storage: KvNamespace) {
  const cloud = getp('hvk-api');
  return provide(
    'relevance-snapshot',
    {
      cacheLastSearchRequestArguments: (searchArguments) =>
        storage.set(argumentsKey, searchArguments),
      cacheLastSearchRequestId: (searchRequestId) => storage.set(idKey, searchRequestId),
      async saveRelevanceSnapshot(traceId) {
        const [id, searchArguments] = await Promise.all([
          storage.get(idKey),
          storage.get(argumentsKey),
        ]);
        // A value that isn't stored leaves out its key: before the first search, only trace_id is
        // sent.
        await cloud.callApiV2('nzqSaveRelevanceSnapshot', {
          trace_id: traceId,
          ...(typeof id === 'string' && { search_request_id: id }),
          ...(searchArguments !== undefined && { search_arguments: searchArguments }),
        });
      },
    },
    { dependencies: ['hvk-api'] },
  );
}
