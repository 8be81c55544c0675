/*
 * Fetches the recommended channels once the saved time of the last sync is old enough, and swaps
 * them into the cache. Errors are logged and thrown on to the caller.
 */
import { getp } from '#mesh/services.ts';
import type { TypeaheadCacheStore } from '../cache/typeahead-cache-store.ts';
import { createSyncLog, isSyncDue } from './sync-log.ts';

export const channelSyncIntervalMs = 6 * 60 * 60_000;

const log = createSyncLog('channel-recommendations');

/** Chat channels that the user is likely to look into. */
export async function syncChannels(cache: TypeaheadCacheStore): Promise<void> {
  const { lastChannelRecommendationsSyncMs: last } = cache.metadata;
  if (!isSyncDue(last, 'channel-recommendations', channelSyncIntervalMs)) return;
  try {
    const channels = await getp('hvk-api').fetchChannelRecommendations();
    log.count(channels.length);
    log.succeed();
    await cache.replace('channel-recommendations', channels);
    // Saved after the list is replaced: if an earlier step fails, the old time stays and the next
    // run tries again.
    await cache.saveMetadata({ lastChannelRecommendationsSyncMs: Date.now() });
    log.finish(channels.length);
  } catch (error) {
    log.fail(error);
    throw error;
  }
}
