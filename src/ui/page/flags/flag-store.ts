import { type Atom, atom, useAtomValue } from 'jotai';
import { catchError, concat, defer, map, of } from 'rxjs';
import { getAllCachedOrFetchFeatureFlags, listenForFeatures } from '#runtime/flags/client.ts';
import { type FeatureName, featuresList } from '#runtime/flags/registry.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { requireValue } from '#runtime/present-values.ts';
import type { FeatureFlagRecord, FeatureValue } from '#services/experimentation/contract.ts';
import { followed } from '../followed.ts';
import { isSameData } from '../is-same-data.ts';

const log = tagged('feature-flags');

interface FlagState {
  /** Flags of the registry, by name. Off until they have been loaded. */
  flags: Readonly<Record<string, FeatureFlagRecord>>;
  /** The flags have been loaded, or that has failed. */
  areLoaded: boolean;
}

/** The service's first answer waits for the cloud, the stream behind it doesn't. */
const stateAtom = followed(
  () =>
    concat(
      defer(getAllCachedOrFetchFeatureFlags).pipe(
        catchError((error: unknown) => {
          log.errorRemoteNoPii('Failed to load the feature flags', error);
          return of([]);
        }),
      ),
      listenForFeatures(featuresList.map(({ featureName }) => featureName)).pipe(
        map((changes) => changes.map(({ featureName, flag }) => ({ ...flag, featureName }))),
      ),
    ),
  {
    flags: Object.fromEntries(featuresList.map((entry) => [entry.featureName, entry])),
    areLoaded: false,
  },
  withFlags,
);

function withFlags({ flags, areLoaded }: FlagState, news: readonly FeatureFlagRecord[]): FlagState {
  const changed = news.filter((flag) => {
    const known = flags[flag.featureName];
    // A flag may be stored from before an update that took it out.
    return known && !isSameData(known, flag);
  });
  if (areLoaded && changed.length === 0) return { flags, areLoaded };
  const changes = changed.map((flag) => [flag.featureName, flag]);
  return { flags: { ...flags, ...Object.fromEntries(changes) }, areLoaded: true };
}

const flagsAtom = atom((get) => get(stateAtom).flags);
const areLoadedAtom = atom((get) => get(stateAtom).areLoaded);

/** One for each flag, so that a component depends only on those it reads. */
const flagAtoms: ReadonlyMap<string, Atom<FeatureFlagRecord>> = new Map(
  featuresList.map((entry) => [
    entry.featureName,
    atom((get) => get(flagsAtom)[entry.featureName] ?? entry),
  ]),
);

/** Whether the flags have been loaded or that has failed. */
export function useFeatureFlagsLoaded(): boolean {
  return useAtomValue(areLoadedAtom);
}

export function useAllFeatureFlags(): Readonly<Record<string, FeatureFlagRecord>> {
  return useAtomValue(flagsAtom);
}

export function useFeatureFlag(featureName: FeatureName): FeatureFlagRecord {
  return useAtomValue(requireValue(flagAtoms.get(featureName), featureName));
}

/** Set by hand, else as served. */
export function effectiveFlagValue({ overrideValue, value }: FeatureFlagRecord): FeatureValue {
  return overrideValue ?? value;
}
