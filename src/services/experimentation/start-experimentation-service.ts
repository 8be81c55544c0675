/*
 * Keeps the feature flags current and offers them to the other services. FlagState holds the
 * values, and two adapters fetch them, each for the records of its own source. Fetches are set off
 * by new user attributes, by changes that the kit reports, by a periodic job and by callers; their
 * results go through state.setServed() to everyone who listens. Most methods that read or override
 * flags first await `ready`, which stands for the stored state being loaded and, where nothing was
 * stored, for a first attempt to fetch.
 */
import { deepEqual } from 'fast-equals';
import {
  combineLatest,
  defer,
  distinctUntilChanged,
  firstValueFrom,
  from,
  map,
  type Observable,
  switchMap,
  throttleTime,
  timeout,
} from 'rxjs';
import { get, getp, provide } from '#mesh/services.ts';
import { buildSettings } from '#runtime/build-settings.ts';
import { coalesceRuns } from '#runtime/coalesce-runs.ts';
import type { EnvironmentContext } from '#runtime/environment-context.ts';
import { serverSideFeatureNames } from '#runtime/flags/registry.ts';
import { followStream } from '#runtime/follow-stream.ts';
import { registerPeriodicJob } from '#runtime/jobs/periodic-jobs.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { Backoff } from '#runtime/retry-with-backoff.ts';
import type { LargeKvStore } from '#runtime/storage/kv-namespace.ts';
import { registerLogoutCallback } from '#services/logout/client.ts';
import type { FeatureFlagRecord } from './contract.ts';
import { buildExperimentAttributes } from './experiment-attributes.ts';
import { type ExperimentAttributes, ExperimentKitAdapter } from './experiment-kit-adapter.ts';
import { FlagState } from './flag-state.ts';
import { QuenmarFlagAdapter } from './quenmar-flag-adapter.ts';

const logger = tagged('experimentation');

/** Milliseconds. */
const changeIntervalMs = 1000;

/** Values can be had at once where the last run left some; the cloud's newest follow. */
export function startExperimentationService(
  environment: Pick<EnvironmentContext, 'version' | 'platform' | 'buildChannel'>,
  store: LargeKvStore,
) {
  const { version, platform, buildChannel } = environment;
  const state = new FlagState(store);
  const kit = new ExperimentKitAdapter(
    buildSettings.experimentClientKey,
    { app_version: version, os_name: platform, platform: 'pelloc' },
    buildChannel === 'development' || buildChannel === 'staging',
  );
  const adapters = [kit, new QuenmarFlagAdapter(getp('hvk-api'))];

  // One adapter that rejects fails the whole run before setServed(), so the earlier values stay as
  // they were, also those of the other adapter.
  const fetchAll = coalesceRuns(async () => {
    const records = [...state.records$.value.values()];
    const results = await Promise.all(
      adapters.map((adapter) => {
        // An adapter without records of its own is not called at all.
        const own = records.filter((record) => record.source === adapter.source);
        return own.length ? adapter.fetchFeatureValues(own) : [];
      }),
    );
    await state.setServed(results.flat());
  });
  const backoff = new Backoff(buildSettings.flagRetryDelayMs, buildSettings.flagRefreshIntervalMs);
  let retry: NodeJS.Timeout | undefined;
  // Never rejects, so it can serve as a subscriber and a timer callback. A failure plans one more
  // attempt, and a success ends the waiting and resets the delay.
  const fetchInBackground = async () => {
    try {
      await fetchAll();
      backoff.reset();
      clearTimeout(retry);
    } catch (error) {
      logger.warnRemoteNoPii('The feature flags keep their values: fetching failed', error);
      // Several triggers can fail one after the other. Dropping the earlier timer keeps one retry
      // pending at most.
      clearTimeout(retry);
      retry = setTimeout(fetchInBackground, backoff.millis);
      // A pending retry must not keep the process alive.
      retry.unref();
      backoff.stepUp();
    }
  };

  const attributes$ = followAttributes(state);
  // The kit has to know the new attributes before the fetch, or it would evaluate for the previous
  // user.
  attributes$.subscribe(async (attributes) => {
    await kit.setAttributes(attributes);
    await fetchInBackground();
  });
  // A stream that switches flags without end brings no more requests than this.
  kit.changes$
    .pipe(throttleTime(changeIntervalMs, undefined, { leading: true, trailing: true }))
    .subscribe(fetchInBackground);
  // The job gets fetchAll itself, so a failure reaches the job's runner and doesn't start the
  // retry timer.
  registerPeriodicJob('feature-flags', buildSettings.flagRefreshIntervalMs, false, fetchAll);
  registerLogoutCallback('experimentation', () => state.clear());

  // start() handles its own failures, so `ready` resolves even without storage or cloud, and
  // awaiting it doesn't throw.
  const ready = start(state, kit, attributes$, fetchInBackground);
  // Nothing is emitted before `ready`. Every publish builds new records even where no value
  // changed, so the comparison has to be deep to spare listeners the repeats.
  const follow = <Value>(select: (records: ReadonlyMap<string, FeatureFlagRecord>) => Value) =>
    defer(() => from(ready)).pipe(
      switchMap(() => state.records$),
      map(select),
      distinctUntilChanged(deepEqual),
    );
  const listenForFeatures = (names: readonly string[]) =>
    follow((records) =>
      names.flatMap((featureName) => {
        // Names that the registry doesn't know are left out, so the list can be shorter than
        // `names`.
        const flag = records.get(featureName);
        return flag ? [{ featureName, flag }] : [];
      }),
    );
  // The kit switches first: if it refuses the key, the override is not stored and would not return
  // at the next start. The last step is fetchAll, not the background variant, so the caller learns
  // when the new key brings no values.
  const changeClientKey = async (clientKey: string | undefined) => {
    await ready;
    await (clientKey ? kit.setClientKey(clientKey) : kit.resetClientKey());
    await state.setOverrides({ clientKey });
    await fetchAll();
  };
  const changeUserId = async (userId: string | undefined) => {
    await ready;
    // The attributes follow, and with them the values.
    await state.setOverrides({ userId });
  };

  return provide(
    'experimentation',
    {
      setExperimentationAttributes: (attributes) => kit.setAttributes(attributes),
      refreshAllFeatureValues: fetchAll,
      async getAllCachedOrFetchFeatureFlags() {
        await ready;
        return [...state.records$.value.values()];
      },
      async getCachedOrFetchFeatureValue(featureName) {
        await ready;
        return effectiveValue(state.records$.value.get(featureName));
      },
      async setFeatureOverride(featureName, value) {
        await ready;
        const { features } = state.overrides$.value;
        // setOverrides() replaces `features` as a whole, so the other overrides must be copied
        // along.
        await state.setOverrides({ features: { ...features, [featureName]: value } });
        await fetchInBackground();
      },
      async resetAllFeatureOverrides() {
        await ready;
        await state.setOverrides({ features: {} });
        await fetchInBackground();
      },
      listenForClientKeyOverride: () => followOverride(state, 'clientKey'),
      setClientKeyOverride: changeClientKey,
      clearClientKeyOverride: () => changeClientKey(undefined),
      listenForUserIdOverride: () => followOverride(state, 'userId'),
      setUserIdOverride: changeUserId,
      clearUserIdOverride: () => changeUserId(undefined),
      async getServerSideFeatureOverrides() {
        await ready;
        // Names outside serverSideFeatureNames are overridden on this machine alone and not
        // reported here.
        return Object.entries(state.overrides$.value.features)
          .filter(([featureName]) => serverSideFeatureNames.has(featureName))
          .map(([featureName, value]) => ({ featureName, value }));
      },
      async getServerSideAttributeOverrides() {
        await ready;
        const { userId } = state.overrides$.value;
        return userId ? [{ attributeName: 'public_user_id', value: userId }] : [];
      },
      listenForFeature: (featureName) =>
        follow((records) => records.get(featureName) ?? { featureName, source: kit.source }),
      listenForFeatures,
      listenForFeatureValue: (featureName) =>
        follow((records) => effectiveValue(records.get(featureName))),
    },
    { dependencies: [] },
  );
}

/** Resolves when flags have values, or when it is clear that the cloud gives none now. */
async function start(
  state: FlagState,
  kit: ExperimentKitAdapter,
  attributes$: Observable<ExperimentAttributes>,
  fetchInBackground: () => Promise<unknown>,
): Promise<void> {
  // With unreadable storage the service goes on from the registry's values.
  await state.load().catch((error: unknown) => {
    logger.errorRemoteNoPii('The stored feature flags could not be read', error);
  });
  // The key is known only after load(), and it must be in place before the first fetch below. A
  // kit that rejects it doesn't hold up the start.
  const { clientKey } = state.overrides$.value;
  if (clientKey) await kit.setClientKey(clientKey).catch(() => {});
  // With values from an earlier run nobody has to wait for the network.
  if (state.isServed) return;
  // Values for nobody in particular would change again a moment later.
  const limitMs = buildSettings.flagIdentityTimeLimitMs;
  // When the attributes don't come within the limit, the fetch goes ahead without them. Once they
  // arrive, the subscription to attributes$ fetches again.
  await firstValueFrom(attributes$.pipe(timeout(limitMs))).catch(() => {});
  await fetchInBackground();
}

function followAttributes(state: FlagState): Observable<ExperimentAttributes> {
  const auth = getp('vesk-auth');
  // Emits once all three sources have given a value, and then whenever one of them changes.
  const attributes$ = combineLatest([
    followStream(() => get('vesk-auth').listenForAccount()),
    followStream(() => get('feature-ring-settings').listenForFeatureRingSettings()),
    followOverride(state, 'userId'),
  ]).pipe(
    switchMap(async ([account, rings, userId]) => {
      const [deviceId, sessionId] = await Promise.all([auth.getInstallId(), auth.getSessionId()]);
      // The ring that the user chose goes before the default one.
      const ringId = rings?.override?.id ?? rings?.default.id;
      const attributes = await buildExperimentAttributes(deviceId, sessionId, account, ringId);
      // Spread last, so that the override replaces the account's public_user_id.
      return userId ? { ...attributes, public_user_id: userId } : attributes;
    }),
  );
  // The sign-in may also leave while it is asked for the ids.
  return followStream(() => attributes$).pipe(distinctUntilChanged(deepEqual));
}

function followOverride(
  state: FlagState,
  key: 'clientKey' | 'userId',
): Observable<string | undefined> {
  // overrides$ emits for changes of any kind; this lets through just those of the one key.
  return state.overrides$.pipe(
    map((overrides) => overrides[key]),
    distinctUntilChanged(),
  );
}

/**
 * The override counts unless it is null or undefined: 'OFF' set by hand over a served 'ON' gives
 * 'OFF'.
 */
function effectiveValue(record: FeatureFlagRecord | undefined) {
  return record?.overrideValue ?? record?.value;
}
