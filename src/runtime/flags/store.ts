import { deepEqual } from 'fast-equals';
import { type Atom, atom, getDefaultStore, type PrimitiveAtom, useAtomValue } from 'jotai';
import { followStream } from '#runtime/follow-stream.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { requireValue } from '#runtime/present-values.ts';
import type { FeatureFlagRecord } from '#services/experimentation/contract.ts';
import { getAllCachedOrFetchFeatureFlags, listenForFeatures } from './client.ts';
import { type FeatureName, featuresList } from './registry.ts';

const log = tagged('useInitFeatureFlags');

/** One cell for each flag, so that a component depends only on those it reads. Unloaded ones are off. */
const flagAtoms: ReadonlyMap<string, PrimitiveAtom<FeatureFlagRecord>> = new Map(
  featuresList.map((entry) => [entry.featureName, atom<FeatureFlagRecord>(entry)]),
);

const featureFlagsLoadedAtom = atom(false);

const allFeatureFlagsAtom: Atom<Readonly<Record<string, FeatureFlagRecord>>> = atom((get) =>
  Object.fromEntries(Array.from(flagAtoms, ([name, flagAtom]) => [name, get(flagAtom)])),
);

/** Loads every flag and follows it while the page lasts. Called once in each page. */
export async function initFeatureFlags(): Promise<void> {
  try {
    for (const flag of await getAllCachedOrFetchFeatureFlags()) store(flag);
  } catch (error) {
    void log.errorRemoteNoPii('Failed to initialize feature flags:', error);
  }
  getDefaultStore().set(featureFlagsLoadedAtom, true);
  const names = featuresList.map(({ featureName }) => featureName);
  followStream(() => listenForFeatures(names)).subscribe((changes) => {
    for (const { featureName, flag } of changes) store({ ...flag, featureName });
  });
}

/** Whether the flags have been loaded or that has failed. */
export function useFeatureFlagsLoaded(): boolean {
  return useAtomValue(featureFlagsLoadedAtom);
}

export function useAllFeatureFlags(): Readonly<Record<string, FeatureFlagRecord>> {
  return useAtomValue(allFeatureFlagsAtom);
}

export function useFeatureFlag(featureName: FeatureName): FeatureFlagRecord {
  return useAtomValue(requireValue(flagAtoms.get(featureName), featureName));
}

function store(flag: FeatureFlagRecord): void {
  const flagAtom = flagAtoms.get(flag.featureName);
  // A flag may be stored from before an update that took it out.
  if (!flagAtom) return;
  const { get, set } = getDefaultStore();
  // Most changes concern few flags, and each that is written draws its components again.
  if (!deepEqual(get(flagAtom), flag)) set(flagAtom, flag);
}
