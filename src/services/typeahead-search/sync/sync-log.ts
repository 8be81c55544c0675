/*
 * Decides whether a sync is due and gives the sync jobs a common way to log and count how they
 * went. Each job makes its log once with the name of its subcache, which then tags its metrics and
 * words its messages.
 */
import { tagged } from '#runtime/logging/logger.ts';
import { createMetrics } from '#runtime/metrics/metrics.ts';
import type { SubcacheName } from '../contract.ts';

const log = tagged('typeahead/sync-recommendations');
export const syncMetrics = createMetrics('typeahead');
/** Jobs run a little early at times. */
const marginMs = 1000;

/** Whether it is time to fetch something again. */
export function isSyncDue(
  lastSyncMs: number | undefined,
  name: SubcacheName,
  intervalMs: number,
): boolean {
  // A time of 0 counts as no time, too.
  if (!lastSyncMs) {
    log.debug(`No last sync timestamp found, syncing ${name} recommendations`);
    return true;
  }
  const elapsedMs = Date.now() - lastSyncMs;
  // After the clock has been set back, waiting would last until it had caught up with the saved
  // time.
  if (elapsedMs < 0) {
    const text = `Last sync timestamp is in the future, syncing ${name} recommendations`;
    log.warnRemoteNoPii(text);
    return true;
  }
  // With an interval of 30,000 ms a sync is due from 29,000 ms on.
  if (elapsedMs >= intervalMs - marginMs) return true;
  log.debug(`Skipping ${name} sync, last sync was only ${elapsedMs}ms ago`);
  return false;
}

/** How the sync of one part of the cache has done. */
export function createSyncLog(name: SubcacheName) {
  const syncLog = tagged(`typeahead/sync-${name}`);
  const words = name.replaceAll('-', ' ');
  const tags = { namespace: name };
  // All outcomes go to one metric and differ by their `status` tag.
  const countStatus = (status: string) =>
    syncMetrics.recordCountRemote('sync/status', 1, { ...tags, status });
  return {
    count(count: number, extraTags: Record<string, string> = {}) {
      // The extra tags come last, so they win over a `namespace` of the same name.
      syncMetrics.recordStatRemote('sync/count', count, { ...tags, ...extraTags });
    },
    succeed: () => countStatus('success'),
    finish(itemsCount: number) {
      syncLog.infoRemoteNoPii(`Success syncing ${words}`, { itemsCount });
    },
    skip(status: string, reason: string) {
      syncLog.infoRemoteNoPii(`Skipping sync — ${reason}`);
      countStatus(status);
    },
    fail(error: unknown) {
      syncLog.errorRemoteNoPii(`Error syncing ${words}`, error);
      countStatus('error');
    },
    info: (text: string) => syncLog.infoRemoteNoPii(text),
    error: (text: string, error: unknown) => syncLog.errorRemoteNoPii(text, error),
  };
}
