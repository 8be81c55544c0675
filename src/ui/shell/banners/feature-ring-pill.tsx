/*
 * Shows the feature ring in force on the start page and lets the user pick another from a menu.
 * The settings come from a hook, which the pill asks for the current ring once it is mounted;
 * until they are there it draws nothing. The ring's id selects both the tooltip's text and the
 * tone of the border. On the web the pill can also switch to another environment.
 */
import { useEffect, useState } from 'react';
import { useLocation } from 'react-router';
import { useTranslation } from '#i18n/use-translation.ts';
import { useEnvironmentContext } from '#runtime/environment-provider.tsx';
import { ensureErrorObject, reportLogOnlyError } from '#runtime/errors/report.ts';
import { refreshAllFeatureValues } from '#runtime/flags/client.ts';
import { Button } from '#ui/design/button/button.tsx';
import { IconButton } from '#ui/design/button/icon-button.tsx';
import { Close } from '#ui/design/icons/component-glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { DropdownMenu } from '#ui/design/menu/dropdown-menu.tsx';
import { Text } from '#ui/design/text/text.tsx';
import { Tooltip } from '#ui/design/tooltip/tooltip.tsx';
import { useFeatureRingSettings } from '#ui/page/flags/use-feature-ring-settings.ts';
import { switchWebEnvironment } from '../web-environment/switch-web-environment.ts';
import {
  currentWebEnvironment,
  webEnvironmentNames,
  webOriginOf,
} from '../web-environment/web-environments.ts';
import { featureRingDescription } from './feature-ring-description.ts';
import * as styles from './global-banners.css.ts';

/** For the maker's own people: how early this window gets new features, and which build it is. */
export function FeatureRingPill() {
  const { t } = useTranslation();
  const { pathname } = useLocation();
  const { version, surface, buildChannel } = useEnvironmentContext();
  const {
    featureRingSettings: settings,
    getCurrentFeatureRing,
    setOveride,
  } = useFeatureRingSettings();
  // Kept only in this component's state, so the pill is back once the component is mounted anew.
  const [isClosed, setIsClosed] = useState(false);
  // Follows the menu's open state, so that the tooltip is disabled while the user picks a ring.
  const [isChoosing, setIsChoosing] = useState(false);
  useEffect(() => {
    getCurrentFeatureRing().catch((error: unknown) =>
      reportLogOnlyError(ensureErrorObject(error), 'Failed to get current feature ring in pill'),
    );
  }, [getCurrentFeatureRing]);
  if (!settings || isClosed || pathname !== '/') return null;

  // An override wins over the default ring. With an id such as 'internal_team' the key is
  // 'feature_ring_team', which gives the pill its alert tone.
  const ring = settings.override ?? settings.default;
  const descriptionKey = featureRingDescription(ring.id);
  const isExperimental = descriptionKey === 'feature_ring_team';
  const environment = currentWebEnvironment();
  // From 'prod' the switch leads to 'staging', and from anything else back to 'prod'.
  const other = environment === 'prod' ? 'staging' : 'prod';
  // Governs both the environment's name and the button, so the two appear or are left out
  // together.
  const canSwitch = surface === 'web' && webOriginOf(other) !== '';
  const choose = async (next: typeof ring) => {
    try {
      // The override is stored before the flag values are fetched, so the refresh can take the new
      // ring into account. When storing fails, the refresh is skipped and the failure is only
      // logged.
      await setOveride(next);
      await refreshAllFeatureValues();
    } catch (error) {
      reportLogOnlyError(ensureErrorObject(error), 'Failed to change feature ring from pill');
    }
  };
  return (
    <Tooltip title={t(descriptionKey)} openHoverDelay={300} isDisabled={isChoosing}>
      <div className={styles.pill} data-tone={isExperimental ? 'alert' : 'stable'}>
        <b>Feature Ring:</b>
        {canSwitch && <span>Env: {webEnvironmentNames[environment]}</span>}
        <DropdownMenu
          placement="bottom-start"
          onToggle={setIsChoosing}
          anchor={
            <Button variant="opacity" size="small" withDropdownIcon>
              {ring.displayName}
            </Button>
          }
          config={{
            sections: [
              settings.rings.map((option) => ({
                key: option.id,
                title: option.displayName,
                selected: option.id === ring.id,
                // choose catches its own failures, so the dropped promise leaves no unhandled
                // rejection.
                onClick: () => void choose(option),
              })),
            ],
          }}
        />
        {canSwitch && (
          <Button variant="outline" size="small" onClick={() => void switchWebEnvironment(other)}>
            Switch
          </Button>
        )}
        <Text size="xsmall" color="subtle">
          v{version} · {surface} · {buildChannel}
        </Text>
        <IconButton
          variant="borderless"
          size="small"
          aria-label="Dismiss feature ring pill"
          onClick={() => setIsClosed(true)}
        >
          <UIIcon src={Close} size="small" />
        </IconButton>
      </div>
    </Tooltip>
  );
}
