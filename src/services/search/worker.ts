import { getp } from '#mesh/services.ts';
import { startService } from '#runtime/service-starter.ts';
import { type NativeParameters, startNative } from '#services/native/start-native.ts';
import { loadWharlEngine } from '#services/wharl/load-engine.ts';
import { startWharlService } from '#services/wharl/start-wharl-service.ts';
import { localFilesSource } from './local-files-source.ts';
import { startSearchService } from './start-search-service.ts';

export interface SearchWorkerParameters {
  /** File of the index that searches by meaning. */
  wharlDbPath: string;
  native: NativeParameters;
}

/**
 * Main function of the worker that runs the full search. That mostly waits for others, so what searches this
 * machine and the index that searches by meaning run beside it: each would take 14 MB in a thread of its own.
 */
export default async function startSearchWorker({
  wharlDbPath,
  native,
}: SearchWorkerParameters): Promise<void> {
  const typeahead = getp('typeahead-search');
  const startSearch = () =>
    startSearchService({
      additionalSources: [localFilesSource],
      cacheQuery: (query) => void typeahead.cacheRecentQueries([query]).catch(() => {}),
    });
  const startWharl = async () =>
    startWharlService({ openEngine: await loadWharlEngine(), path: wharlDbPath });
  await Promise.all([
    startNative(native),
    startService('search', startSearch, 'nonFatal'),
    startService('wharl', startWharl, 'nonFatal'),
  ]);
}
