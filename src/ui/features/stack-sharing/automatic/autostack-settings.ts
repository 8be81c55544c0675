import { queryOptions, useQuery } from '@tanstack/react-query';
import { getp } from '#mesh/services.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { getUserMetadataObject } from '#runtime/service-clients/user-metadata.ts';
import { sleep } from '#runtime/sleep.ts';
import { queryClient } from '#ui/page/queries/query-client.ts';
import {
  type AutostackType,
  autostacks,
  autostackTypes,
  isAutostackRefreshDue,
} from './autostack-types.ts';

const log = tagged('useAutostackSettings');

/** What is known of the one stack of its kind. */
export interface AutostackSettings {
  sharingId: string | null;
  /** Milliseconds since the epoch, also of a refresh that has only begun; 0 for never. */
  lastRefresh: number;
  /** Counts the writes, which tells whose write was the last. */
  version: number;
}

type SettingsByType = Partial<Record<AutostackType, AutostackSettings>>;

/** Milliseconds in which others may claim the same refresh. */
const claimMs = 10_000;
const readTimeoutMs = 5000;
const logPauseMs = 5 * 60_000;
/** A refresh that has failed is due again after this time. */
const retryMs = 60_000;

/** For the user alone: other devices write as well. */
async function readSettings(types: readonly AutostackType[]): Promise<SettingsByType> {
  const keys = types.map((type) => autostacks[type].metadataKey);
  const timeout = new Promise<never>((_, reject) => {
    const message = `UserMetadata read timed out after ${readTimeoutMs}ms`;
    setTimeout(() => reject(new Error(message)), readTimeoutMs);
  });
  const stored = await Promise.race([getp('user-metadata').getUserMetadata(keys), timeout]);
  return Object.fromEntries(
    types.map((type) => {
      const key = autostacks[type].metadataKey;
      const { sharingId, lastRefresh, version } = getUserMetadataObject(key, stored[key]) ?? {};
      const settings: AutostackSettings = {
        sharingId: typeof sharingId === 'string' ? sharingId : null,
        lastRefresh: Number(lastRefresh) || 0,
        version: Number(version) || 0,
      };
      return [type, settings];
    }),
  );
}

let lastLoggedMs = Number.NEGATIVE_INFINITY;

/** Pages ask again and again while the cloud is away. */
function logFailedRead(error: unknown): void {
  if (performance.now() - lastLoggedMs < logPauseMs) return;
  lastLoggedMs = performance.now();
  log.errorRemoteNoPii('Failed to read live stack sharing IDs from server', error);
}

const settingsQuery = queryOptions({
  queryKey: ['autostackSettings'],
  queryFn: () =>
    readSettings(autostackTypes).catch((error: unknown) => {
      logFailedRead(error);
      throw error;
    }),
  retry: false,
});

export function useAllAutostackSettings() {
  const { data = {}, isLoading, isError } = useQuery(settingsQuery);
  return { data, isLoading, isError };
}

/** False for the one stack whose description tells what the cloud has put into it. */
export function useIsNotNewToYouDocumentsStack(sharingId: string | undefined): boolean {
  const { data } = useAllAutostackSettings();
  return !sharingId || data.NEW_TO_YOU_DOCUMENTS?.sharingId !== sharingId;
}

/** Changes what is stored of a kind, and answers what that is now. */
async function changeSettings(
  type: AutostackType,
  change: (settings: AutostackSettings) => Omit<AutostackSettings, 'version'>,
): Promise<AutostackSettings> {
  const before = await readOne(type);
  const after = { ...change(before), version: before.version + 1 };
  // As all objects in the metadata: the text of a text.
  const value = JSON.stringify(JSON.stringify(after));
  await getp('user-metadata').setUserMetadata({ [autostacks[type].metadataKey]: value });
  queryClient.setQueryData(settingsQuery.queryKey, (all) => ({ ...all, [type]: after }));
  return after;
}

async function readOne(type: AutostackType): Promise<AutostackSettings> {
  const { [type]: settings } = await readSettings([type]);
  return settings ?? { sharingId: null, lastRefresh: 0, version: 0 };
}

export function setSharingId(type: AutostackType, sharingId: string) {
  return changeSettings(type, ({ lastRefresh }) => ({
    sharingId,
    lastRefresh: lastRefresh || Date.now(),
  }));
}

export function clearSharingId(type: AutostackType) {
  return changeSettings(type, () => ({ sharingId: null, lastRefresh: 0 }));
}

export function setRefreshLock(type: AutostackType, lastRefresh: number) {
  return changeSettings(type, ({ sharingId }) => ({ sharingId, lastRefresh }));
}

/**
 * Claims the next refresh of a kind. Takes some seconds: of several windows and devices that claim it
 * at the same time, only the last one gets it.
 */
export async function requestRefreshLock(type: AutostackType): Promise<boolean> {
  const before = await readOne(type);
  const isDue = isAutostackRefreshDue(autostacks[type].schedule, before.lastRefresh);
  const claim = isDue && (await setRefreshLock(type, Date.now()));
  if (claim) {
    await sleep(claimMs);
    const { version, lastRefresh } = await readOne(type);
    if (version === claim.version && lastRefresh === claim.lastRefresh) return true;
  }
  // Another window or machine has written there.
  void queryClient.invalidateQueries({ queryKey: settingsQuery.queryKey });
  return false;
}

/** After a refresh that has failed: it is due again a minute later. */
export function rollbackRefreshLock(type: AutostackType, intervalMs: number) {
  return setRefreshLock(type, Date.now() - (intervalMs - retryMs));
}
