/*
 * Lets a component read, override and clear the user's ring. Each action takes the settings that
 * the ring service answers with, keeps them in the component's state and then announces the ring's
 * id as an experimentation attribute. Overriding and clearing also mark the ring as changed for
 * the whole window, once the announcement has succeeded.
 */
import { atom, useSetAtom } from 'jotai';
import { useMemo, useState } from 'react';
import { getp } from '#mesh/services.ts';
import { setExperimentationAttributes } from '#runtime/flags/client.ts';
import { tagged } from '#runtime/logging/logger.ts';
import type { FeatureRing, FeatureRingSettings } from '#services/feature-rings/contract.ts';
import { getFeatureRingFromCacheForLogging } from './feature-ring-for-logging.ts';

const log = tagged('useFeatureRingSettings');

/** Whether the ring was changed in this window: some of it shows only after a restart. */
export const hasRingChangedAtom = atom(false);

/** For developers: which ring the user is in, and another one to try. */
export function useFeatureRingSettings() {
  const [featureRingSettings, keep] = useState<FeatureRingSettings>();
  const setHasRingChanged = useSetAtom(hasRingChangedAtom);
  // The setter of an atom stays the same, so the actions do too, and effects that depend on them
  // don't run again after each change of the settings.
  const actions = useMemo(() => {
    const rings = getp('feature-ring-settings');
    const announce = (ringId: string) =>
      setExperimentationAttributes({ feature_rollout_ring: ringId });
    return {
      async getCurrentFeatureRing(): Promise<string> {
        const settings = await rings.getFeatureRingSettings(false);
        keep(settings);
        const { id } = settings.override ?? settings.default;
        log.info('Setting feature_rollout_ring attribute to', id);
        await announce(id);
        return id;
      },
      async setOveride(ring: FeatureRing): Promise<void> {
        // A refusal throws here, before anything is kept, announced or marked, so the earlier ring
        // stays in force.
        keep(await rings.setOverride(ring));
        await announce(ring.id);
        setHasRingChanged(true);
      },
      async clearOverride(): Promise<void> {
        const settings = await rings.clearOverride();
        keep(settings);
        // With the override gone the default counts, and its id is known only from the answer.
        await announce(settings.default.id);
        setHasRingChanged(true);
      },
      getFeatureRingFromCacheForLogging,
    };
  }, [setHasRingChanged]);
  // Compares ids, not mere presence: with default stable, an override with stable gives false and
  // one with early gives true. Also false before any settings have been kept.
  const isOveridden = () =>
    Boolean(
      featureRingSettings?.override &&
        featureRingSettings.override.id !== featureRingSettings.default.id,
    );
  return { featureRingSettings, isOveridden, ...actions };
}
