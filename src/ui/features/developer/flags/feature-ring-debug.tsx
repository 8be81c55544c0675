/*
 * Lets a developer choose the feature ring of this machine and see whether the choice has taken
 * effect. Opening it asks for the current ring, and nothing is drawn until the ring settings are
 * there. A choice changes the override first and then refreshes the flag values, from which the
 * test flags in the tooltip are read. Once the ring has changed, a button to restart appears as
 * well.
 */
import { useAtomValue } from 'jotai';
import { useEffect } from 'react';
import { useTranslation } from '#i18n/use-translation.ts';
import { refreshAllFeatureValues } from '#runtime/flags/client.ts';
import type { FeatureName } from '#runtime/flags/registry.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { Button } from '#ui/design/button/button.tsx';
import { IconButton } from '#ui/design/button/icon-button.tsx';
import { Info } from '#ui/design/icons/component-glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { Radio } from '#ui/design/radio/radio.tsx';
import { Select } from '#ui/design/select/select.tsx';
import { Text } from '#ui/design/text/text.tsx';
import { Tooltip } from '#ui/design/tooltip/tooltip.tsx';
import { effectiveFlagValue, useAllFeatureFlags } from '#ui/page/flags/flag-store.ts';
import {
  hasRingChangedAtom,
  useFeatureRingSettings,
} from '#ui/page/flags/use-feature-ring-settings.ts';
import { exitApp } from '#ui/shell/exit/exit-clients.ts';
import * as styles from '../developer.css.ts';

const log = tagged('feature-ring');

/**
 * The tooltip lists them in this order and looks up each by its name among all flags.
 */
const testFlags: readonly FeatureName[] = [
  'test_feature_ring_internal_team',
  'test_feature_ring_internal_vesk',
  'test_feature_ring_internal_hvk',
  'test_feature_ring_external_beta',
  'test_feature_ring_lts',
];

/** How early this machine gets new features. */
export function FeatureRingDebug() {
  const { t } = useTranslation();
  const flags = useAllFeatureFlags();
  const rings = useFeatureRingSettings();
  const hasChanged = useAtomValue(hasRingChangedAtom);
  // Taken out of the object so that the effect below can depend on this function alone.
  const { featureRingSettings: settings, getCurrentFeatureRing } = rings;
  // Runs at the start and again if the function becomes another one. The result of the call is not
  // used, since what is drawn comes from the ring settings. A failure is only logged.
  useEffect(() => {
    getCurrentFeatureRing().catch((error: unknown) =>
      log.errorRemoteNoPii('The feature rings are not known', error),
    );
  }, [getCurrentFeatureRing]);
  // Stands below all hooks, because React needs the same hooks to run in each render.
  if (!settings) return null;

  const choose = async (id: string) => {
    // The select hands back only an id, while an override takes the whole ring. An id that is not
    // in the list changes nothing.
    const ring = settings.rings.find((each) => each.id === id);
    if (!ring) return;
    // Choosing the default removes the override instead of storing one that equals it. With A as
    // the default, choosing A clears and choosing B sets B. If this fails, the refresh is skipped
    // and the handler of the select logs the error.
    await (id === settings.default.id ? rings.clearOverride() : rings.setOveride(ring));
    // Must wait for the step above, or the values could be asked for while the ring is still
    // changing.
    await refreshAllFeatureValues();
  };
  // The select shows the override if there is one, else the default. The text below it names the
  // default in either case.
  return (
    <div className={styles.block}>
      <div className={styles.line}>
        <div className={styles.grow}>
          <Select
            id="feature-ring"
            aria-label={t('feature_ring')}
            value={(settings.override ?? settings.default).id}
            onChange={(id) =>
              void choose(id).catch((error: unknown) =>
                log.errorRemoteNoPii('The feature ring was not changed', error),
              )
            }
          >
            {settings.rings.map((ring) => (
              <Select.Option key={ring.id} value={ring.id}>
                {ring.displayName}
              </Select.Option>
            ))}
          </Select>
        </div>
        <Tooltip
          openHoverDelay={0}
          ariaDescription=""
          title={
            <>
              <b>Feature ring test flags</b>
              <p>
                They tell whether the experiment kit knows the ring. At least one of them should be
                on.
              </p>
              {testFlags.map((name) => {
                // There may be no record of this name, and then the radio is not checked.
                const flag = flags[name];
                // Only the value true checks the radio, so a text such as 'ON' does not. As this
                // is the effective value, a local override counts too.
                return (
                  <div key={name} className={styles.line}>
                    <Radio readOnly checked={flag && effectiveFlagValue(flag) === true} />
                    {name}
                  </div>
                );
              })}
            </>
          }
        >
          <IconButton variant="borderless" size="small" aria-label="Feature ring test flags">
            <UIIcon src={Info} size="small" />
          </IconButton>
        </Tooltip>
      </div>
      <Text size="small" color="subtle">
        Your default feature ring is <b>{settings.default.displayName}</b>.
      </Text>
      {hasChanged && (
        <div className={styles.line}>
          <Text size="small" className={styles.grow}>
            Some features change only after a restart.
          </Text>
          <Button variant="opacity" size="small" onClick={() => void exitApp('restart')}>
            Restart
          </Button>
        </div>
      )}
    </div>
  );
}
