/*
 * Keeps one stored flag, whether public links are allowed, together with the time of the last
 * answer from the cloud. A refresh asks the cloud, stores what it says and signals listeners, who
 * then read the flag from the store again. Refreshes come from a direct call, from a listener who
 * wants one, or from a periodic job that first looks at the age of the last answer. Signing out
 * puts both values back to their defaults.
 */
import { concatMap, defer, Subject, startWith } from 'rxjs';
import { provide } from '#mesh/services.ts';
import { buildSettings } from '#runtime/build-settings.ts';
import { registerPeriodicJob, unregisterPeriodicJob } from '#runtime/jobs/periodic-jobs.ts';
import { tagged } from '#runtime/logging/logger.ts';
import type { KvNamespace } from '#runtime/storage/kv-namespace.ts';
import { StorageWithDefaults } from '#runtime/storage/with-defaults.ts';
import type { ApiClient } from '#services/hvk-api/contract.ts';
import { registerLogoutCallback } from '#services/logout/client.ts';
import type { StackAdminSettingsService } from './contract.ts';

const log = tagged('stack-admin-settings');
const jobName = 'stack-admin-settings';

export function startStackAdminSettingsService(
  records: KvNamespace,
  api: Pick<ApiClient, 'callApiV2'>,
): Readonly<StackAdminSettingsService> {
  const settings = new StorageWithDefaults(records, {
    isPublicSharingAllowed: true,
    /** Milliseconds since the epoch. */
    lastRefresh: 0,
  });
  const updates$ = new Subject<void>();
  /** Counts sign-outs: an answer for the last user comes too late. */
  let signOuts = 0;

  const refreshPublicSharingStatus = async () => {
    const signOutsBefore = signOuts;
    const status = await fetchStatus(api);
    if (status === undefined || signOuts !== signOutsBefore) return;
    const before = await settings.get('isPublicSharingAllowed');
    // The time moves only with an answer. After a failed request the old one stays, so the next
    // run of the job asks again.
    await settings.assign({ lastRefresh: Date.now(), isPublicSharingAllowed: status });
    if (status !== before) updates$.next();
  };
  // The next user may belong to another team.
  registerLogoutCallback(jobName, async () => {
    // Raised before the clearing is awaited, so that an answer which arrives in the meantime is
    // already dropped.
    signOuts += 1;
    await settings.clear();
    updates$.next();
  });

  return provide(
    'stack-admin-settings',
    {
      isPublicSharingAllowed(refresh = false) {
        const read = () => settings.get('isPublicSharingAllowed');
        // The refresh belongs to each subscription, not to the call that made the observable.
        return defer(() => {
          if (refresh) {
            refreshPublicSharingStatus().catch((error: unknown) => {
              log.errorRemoteNoPii('The public sharing status could not be kept', error);
            });
          }
          // The signal carries no value. Each one leads to a read, and the reads run one after the
          // other, so an older value can't overtake a newer one.
          return updates$.pipe(startWith(undefined), concatMap(read));
        });
      },
      refreshPublicSharingStatus,
      startUpdateStackAdminSettings() {
        registerPeriodicJob(jobName, buildSettings.stackPolicyCheckIntervalMs, true, async () => {
          // With the default of 0 the age is all the time since 1970, so the first run after a
          // sign-out asks.
          const age = Date.now() - (await settings.get('lastRefresh'));
          if (age > buildSettings.stackPolicyLifetimeMs) await refreshPublicSharingStatus();
        });
      },
      cancelUpdateStackAdminSettings: () => unregisterPeriodicJob(jobName),
    },
    { dependencies: ['hvk-api'] },
  );
}

/** Undefined when the cloud doesn't say. */
async function fetchStatus(api: Pick<ApiClient, 'callApiV2'>): Promise<boolean | undefined> {
  try {
    const { status } = await api.callApiV2('stacksGetPublicSharingStatus', {});
    return status;
  } catch (error) {
    log.warnRemoteNoPii('Failed to fetch the public sharing status', error);
    return undefined;
  }
}
