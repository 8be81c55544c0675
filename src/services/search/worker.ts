import { getp } from '#mesh/services.ts';
import { startService } from '#runtime/service-starter.ts';
import { localFilesSource } from './local-files-source.ts';
import { startSearchService } from './start-search-service.ts';

/** Main function of the worker that runs the full search. */
export default async function startSearchWorker(): Promise<void> {
  const typeahead = getp('typeahead-search');
  const start = () =>
    startSearchService({
      additionalSources: [localFilesSource],
      cacheQuery: (query) => void typeahead.cacheRecentQueries([query]).catch(() => {}),
    });
  await startService('search', start, 'nonFatal');
}
