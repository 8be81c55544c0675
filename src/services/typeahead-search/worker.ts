import { startService } from '#runtime/service-starter.ts';
import { openKvStorage } from '#runtime/storage/node/kv-database.ts';
import { desktopSources } from './sources/desktop.ts';
import { startTypeaheadSearchService } from './start-typeahead-search-service.ts';

export interface TypeaheadWorkerParameters {
  /** Path of the local database. */
  sqlitedb: string;
}

/** Main function of the worker that answers the omnibox. */
export default async function startTypeaheadWorker({
  sqlitedb,
}: TypeaheadWorkerParameters): Promise<void> {
  const storage = await openKvStorage(sqlitedb);
  const start = () =>
    startTypeaheadSearchService(storage('typeahead-search-cache'), desktopSources);
  await startService('typeahead-search', start, 'nonFatal');
}
