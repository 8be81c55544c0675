/*
 * Keeps the user's feature ring in a cache and renews it from the cloud. Reads go through
 * getFeatureRingSettings(), which takes the cache if it is complete, fetches otherwise, and
 * publishes the result to listeners. Changes go to the cloud first and to the cache after it.
 * While someone is signed in, a periodic job forces a refresh; logging out stops the job and
 * empties the cache.
 */
import { BehaviorSubject } from 'rxjs';
import { isRecord } from '#mesh/is-record.ts';
import { getp, provide } from '#mesh/services.ts';
import { buildSettings } from '#runtime/build-settings.ts';
import { registerPeriodicJob, unregisterPeriodicJob } from '#runtime/jobs/periodic-jobs.ts';
import { tagged } from '#runtime/logging/logger.ts';
import type { KvNamespace } from '#runtime/storage/kv-namespace.ts';
import { registerLogoutCallback } from '#services/logout/client.ts';
import { whileSignedIn } from '#services/vesk-auth/while-signed-in.ts';
import type { FeatureRing, FeatureRingSettings, FeatureRingSettingsService } from './contract.ts';
import { fetchRingSettings, sendRingOverride } from './ring-client.ts';

const logger = tagged('feature-rings');
const jobName = 'feature-ring-settings';

/** How early the user gets new features. Kept on this machine, renewed while someone is signed in. */
export function startFeatureRingSettingsService(cache: KvNamespace) {
  const api = getp('hvk-api');
  const settings$ = new BehaviorSubject<FeatureRingSettings | undefined>(undefined);

  // The methods call each other through `service` and not `this`, so they can be handed on bare,
  // as is done with tearDown below.
  const service: FeatureRingSettingsService = {
    async getFeatureRingSettings(forceRefresh) {
      // The age of the cached settings is not considered: they serve until a forced refresh
      // replaces them.
      const cached = forceRefresh ? undefined : toRingSettings(await cache.getAll());
      if (cached) logger.debug('Using cached ring settings', cached);
      const settings = cached ?? (await fetchAndSave());
      settings$.next(settings);
      return settings;
    },
    // If the cloud refuses, this rejects before the cache is touched, and both still agree on the
    // old ring.
    async setOverride(ring) {
      await sendRingOverride(api, ring.id);
      await cache.set('override', ring);
      // An incomplete cache makes this read fetch, and that answer need not contain the new ring
      // yet, so it is put on top.
      return { ...(await service.getFeatureRingSettings(false)), override: ring };
    },
    async clearOverride() {
      await sendRingOverride(api, undefined);
      await cache.set('override');
      // Taken out here as well, since a fetch on the way could still bring the old override.
      const { override: _, ...settings } = await service.getFeatureRingSettings(false);
      return settings;
    },
    // Doesn't reject. Settings without a usable id are fetched once more, as the cache may be to
    // blame; if the first read throws, there is no second attempt. Both ways out give undefined.
    async getCurrentFeatureRing() {
      try {
        const ringId = currentRingId(await service.getFeatureRingSettings(false));
        if (ringId) return ringId;
      } catch {
        logger.warnRemoteNoPii('Failed to read feature ring settings, defaulting to no ring');
        return undefined;
      }
      logger.warnRemoteNoPii('Feature ring ID is undefined, forcing refresh from network...');
      try {
        const ringId = currentRingId(await service.getFeatureRingSettings(true));
        if (ringId) return ringId;
        logger.warnRemoteNoPii(
          'Feature ring ID is undefined even after network refresh, defaulting to no ring',
        );
      } catch {
        logger.errorRemoteNoPii('Failed to refresh feature ring settings from network');
      }
      return undefined;
    },
    startSyncFeatureRingSettings() {
      registerPeriodicJob(jobName, buildSettings.featureRingIntervalMs, true, () =>
        service.getFeatureRingSettings(true),
      );
    },
    cancelSyncFeatureRingSettings: () => unregisterPeriodicJob(jobName),
    // Reads the cache alone and publishes nothing, so logging causes no requests.
    getFeatureRingFromCacheForLogging: async () =>
      currentRingId(toRingSettings(await cache.getAll())),
    listenForFeatureRingSettings: () => settings$,
    async tearDown() {
      // Stopped before the cache is emptied, so that no later run of the job fills it again.
      service.cancelSyncFeatureRingSettings();
      await cache.clear();
      settings$.next(undefined);
    },
  };

  async function fetchAndSave(): Promise<FeatureRingSettings> {
    logger.infoRemoteNoPii('Fetching ring settings from network...');
    const settings = await fetchRingSettings(api);
    // The override is written even when undefined, so that an old one doesn't outlive its removal
    // in the cloud. lastFetchedMs comes last: if a first save breaks off, it is missing, and
    // toRingSettings() rejects the record.
    for (const key of ['rings', 'default', 'override', 'lastFetchedMs'] as const) {
      await cache.set(key, settings[key]);
    }
    logger.debug('Fetched and saved ring settings:', settings);
    return settings;
  }

  whileSignedIn({
    start: service.startSyncFeatureRingSettings,
    stop: service.cancelSyncFeatureRingSettings,
  });
  registerLogoutCallback('feature-rings', service.tearDown);
  return provide('feature-ring-settings', service, { dependencies: [] });
}

function currentRingId(settings: FeatureRingSettings | undefined): string | undefined {
  // The override goes before the default, and an empty id counts as no ring.
  return (settings?.override ?? settings?.default)?.id || undefined;
}

/** The settings; undefined for a record that is only partly written. */
function toRingSettings(entries: Readonly<Record<string, unknown>> | undefined) {
  const { rings, default: ring, override, lastFetchedMs } = entries ?? {};
  // Undefined makes getFeatureRingSettings() fetch. Smaller damage is tolerated: an invalid
  // override or an invalid ring in the list is just left out below.
  if (!Array.isArray(rings) || !isRing(ring) || typeof lastFetchedMs !== 'number') return undefined;
  const settings: FeatureRingSettings = {
    default: ring,
    ...(isRing(override) && { override }),
    rings: rings.filter(isRing),
    lastFetchedMs,
  };
  return settings;
}

function isRing(value: unknown): value is FeatureRing {
  return isRecord(value) && typeof value.id === 'string' && typeof value.displayName === 'string';
}
