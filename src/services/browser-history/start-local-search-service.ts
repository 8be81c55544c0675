import { get, provide } from '#mesh/services.ts';
import { isFeatureOn } from '#runtime/flags/registry.ts';
import { followStream } from '#runtime/follow-stream.ts';
import { loadOnce } from '#runtime/load-once.ts';
import { tagged } from '#runtime/logging/logger.ts';
import type { DatabaseNamespace } from '#runtime/storage/node/kv-database.ts';
import { createWharlCheck, wharlFlag } from '../wharl/wharl-check.ts';
import { createLocalSearchIndex, type LocalSearchIndex } from './local-search-index.ts';

const storageKey = 'cachedIndex';

const log = tagged('local-search');

export function startLocalSearchService(storage: DatabaseNamespace) {
  let isOpen = false;
  const openIndex = loadOnce(() => {
    isOpen = true;
    return loadIndex(storage);
  });

  const isWharlInUse = createWharlCheck();
  const openIndexIfNeeded = async () => ((await isWharlInUse()) ? undefined : openIndex());

  followStream(() => get('experimentation').listenForFeatureValue(wharlFlag)).subscribe({
    next(value) {
      if (isFeatureOn(value)) return;
      openIndex().catch((error: unknown) =>
        log.errorRemoteNoPii('The index of visited pages could not be opened', error),
      );
    },
    error: (error: unknown) => log.warnRemoteNoPii('The flag of Wharl is lost', error),
  });

  return provide(
    'pelloc-local-search',
    {
      searchLocalIndex: async (query, options = {}) =>
        (await openIndexIfNeeded())?.search(query, options) ?? [],
      addToLocalIndexBatch: async (documents) =>
        (await openIndexIfNeeded())?.addDocumentsBatch(documents),
      // Also while it isn't asked: it may be asked again, and the user has taken back what is in it.
      async clearLocalIndex() {
        if (isOpen) await (await openIndex()).clearIndex();
        else await storage.clear();
        await storage.eraseDeleted();
      },
    },
    { dependencies: ['experimentation'] },
  );
}

async function loadIndex(storage: DatabaseNamespace): Promise<LocalSearchIndex> {
  const text = await storage.get(storageKey);
  return createLocalSearchIndex({
    cachedIndex: typeof text === 'string' ? text : undefined,
    updateIndexCache: (changed) => storage.set(storageKey, changed),
  });
}
