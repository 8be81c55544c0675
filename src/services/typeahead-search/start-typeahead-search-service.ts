/*
 * Sets up the typeahead search and provides it as `typeahead-search`. One cache is shared by all
 * parts: it is filled from storage first, then the followers and syncs are built on it, and each
 * search gets it. The background work runs while somebody is signed in and is also ended at
 * logout. Most provided methods pass a call on to the cache or a sync, and some also flush
 * `recentAnswers`, which is shared with the source of search results.
 */
import { provide } from '#mesh/services.ts';
import { tagged } from '#runtime/logging/logger.ts';
import type { KvNamespace } from '#runtime/storage/kv-namespace.ts';
import { registerLogoutCallback } from '#services/logout/client.ts';
import { whileSignedIn } from '#services/vesk-auth/while-signed-in.ts';
import { TypeaheadCacheStore } from './cache/typeahead-cache-store.ts';
import { AppsFollower } from './forget-apps.ts';
import { forgetStacks } from './forget-stacks.ts';
import { runSearch } from './search/run-search.ts';
import { prepareDocuments } from './sources/recommendations.ts';
import { recentAnswers } from './sources/search-results.ts';
import type { TypeaheadSource } from './sources/source.ts';
import { typeaheadSources } from './sources/source-table.ts';
import { StacksFollower } from './stacks-snapshot.ts';
import { syncPeople } from './sync/sync-people.ts';
import { createSyncs } from './sync/syncs.ts';

const log = tagged('service-typeahead-search');

/** @param extraSources Run after those that every machine has. */
export async function startTypeaheadSearchService(
  namespace: KvNamespace,
  extraSources: readonly TypeaheadSource[] = [],
) {
  const cache = new TypeaheadCacheStore(namespace);
  // Awaited before anything reads the cache; otherwise `prepareDocuments` and the first searches
  // could find it unfilled.
  await cache.hydrateFromStorage();
  // The follower awaits this promise before it loads missing links, and logs a rejection itself.
  const stacks = new StacksFollower((gone) => forgetStacks(gone, cache));
  const apps = new AppsFollower(cache);
  const sources = [...typeaheadSources, ...extraSources];
  const syncs = createSyncs(cache);
  // Start and cancel both go through this list, so a sync that is added here gets both.
  const allSyncs = [syncs.weights, syncs.documents, syncs.people, syncs.channels];

  const startSyncs = () => {
    stacks.start();
    apps.start();
    for (const sync of allSyncs) sync.start();
  };
  // May run at sign-out and again at logout, so each step has to bear a second call.
  // `stacks.stop()` does, and it also makes a rebuild that is still under way drop its result.
  const cancelSyncs = () => {
    stacks.stop();
    apps.stop();
    for (const sync of allSyncs) sync.cancel();
  };
  // The main window, which might see to it, may never be opened.
  whileSignedIn({ start: startSyncs, stop: cancelSyncs });

  registerLogoutCallback('typeahead-search', async () => {
    log.debug('Handling logout in typeahead search service');
    // Only until somebody signs in again, which may be in this run.
    cancelSyncs();
    // The background work has to be stopped by now, since a sync that went on could fill the cache
    // again after `clearAll`.
    recentAnswers.flush();
    await cache.clearAll();
    await cache.tearDown();
    log.debug('Done handling logout in typeahead search service');
  });

  // Takes a moment that no key should wait for.
  prepareDocuments(cache.all('omnibox-recommendations'));

  return provide(
    'typeahead-search',
    {
      // The snapshot is read anew at each call and is undefined until the first rebuild. A search
      // keeps the one it was given, even if a rebuild replaces it meanwhile.
      search: (query, mode, filters, config) =>
        runSearch(query, mode, filters, config, {
          cache,
          sources,
          stacksSnapshot: stacks.snapshot,
        }),

      registerHit: (uuid) => cache.registerHit(uuid),
      async trackSectionInteraction(sectionId, interaction) {
        recentAnswers.flush();
        await cache.trackSectionInteraction(sectionId, interaction);
      },
      addURLShortcutToCache: (shortcut) => cache.addURLShortcutToCache(shortcut),

      cacheRecentQueries: (queries) => cache.cacheRecentQueries(queries),
      // The copy gives callers an array of their own, which they can sort or cut without touching
      // the cache's list.
      getRecentQueries: async () => [...cache.all('recent-queries')],
      async remove({ uuid }) {
        await cache.removeItem('recent-queries', uuid);
        // Flushed after the removal, so that an answer kept while the row was being removed goes
        // as well.
        recentAnswers.flush();
      },

      getChannelRecommendations: async () => [...cache.all('channel-recommendations')],
      getPeopleRecommendations: async () => [...cache.all('people-recommendations')],

      clear: async (name) => cache.clear(name),
      async clearOmniboxCache() {
        recentAnswers.flush();
        await cache.clearAll();
      },
      tearDown: () => cache.tearDown(),

      startSyncPeopleRecommendations: async () => syncs.people.start(),
      cancelSyncPeopleRecommendations: async () => syncs.people.cancel(),
      // Calls `syncPeople` directly, so it doesn't depend on `syncs.people` having been started.
      syncPeopleRecommendations: () => syncPeople(cache, true),
      getLastPeopleRecommendationsSyncMs: async () =>
        cache.metadata.lastPeopleRecommendationsSyncMs,
      startSyncChannelRecommendations: async () => syncs.channels.start(),
      cancelSyncChannelRecommendations: async () => syncs.channels.cancel(),
      async startSyncOmniboxRecommendations() {
        // The reset has to come before the start; the other syncs are started without one.
        syncs.documents.reset();
        syncs.documents.start();
      },
      cancelSyncOmniboxRecommendations: async () => syncs.documents.cancel(),
      manualSyncOmniboxRecommendations: () => syncs.documents.runNow(),
      startSyncWeights: async () => syncs.weights.start(),
      cancelSyncWeights: async () => syncs.weights.cancel(),
    },
    { dependencies: ['hvk-api', 'experimentation'] },
  );
}
