/*
 * Binds each sync to a periodic job that can be started and cancelled by its name. The job for
 * documents ticks more often than it fetches, because `DocumentSync` decides by itself whether it
 * is time.
 */
import { registerPeriodicJob, unregisterPeriodicJob } from '#runtime/jobs/periodic-jobs.ts';
import type { TypeaheadCacheStore } from '../cache/typeahead-cache-store.ts';
import { prepareDocuments } from '../sources/recommendations.ts';
import { channelSyncIntervalMs, syncChannels } from './sync-channels.ts';
import { DocumentSync, documentSyncTickMs } from './sync-documents.ts';
import { peopleSyncIntervalMs, syncPeople } from './sync-people.ts';
import { syncWeights, weightSyncIntervalMs } from './sync-weights.ts';

/** Keeps fresh what the typeahead knows by itself. */
export function createSyncs(cache: TypeaheadCacheStore) {
  // One instance serves the job, `reset` and `runNow`, so that they share the same streaks of
  // failures and empty answers.
  const documents = new DocumentSync(cache, prepareDocuments);
  const job = (name: string, intervalMs: number, run: () => Promise<unknown>) => ({
    start: () => registerPeriodicJob(name, intervalMs, true, run),
    // Must be the name used in `start`, since nothing else identifies the job.
    cancel: () => unregisterPeriodicJob(name),
  });
  return {
    documents: {
      ...job('omnibox-recommendations-sync', documentSyncTickMs, () => documents.run()),
      reset: () => documents.reset(),
      runNow: () => documents.run(true),
    },
    people: job('people-recommendations-sync', peopleSyncIntervalMs, () => syncPeople(cache)),
    channels: job('channel-recommendations-sync', channelSyncIntervalMs, () => syncChannels(cache)),
    weights: job('service-typeahead-search/sync-weights', weightSyncIntervalMs, syncWeights),
  };
}
