/*
 * Works out on each render whether the hint about connecting apps is open, from the address, the
 * tours, the user's connections and the remembered dismissal. No state of its own says that it's
 * open: closing it stores the dismissal, and the condition then fails. Along the way it reports
 * when the hint is first shown and when it is dismissed.
 */
import { useAtomValue } from 'jotai';
import { type RefObject, useEffect, useEffectEvent, useRef } from 'react';
import { useLocation } from 'react-router';
import { useAnalytics } from '#analytics/events/analytics-context.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { IconButton } from '#ui/design/button/icon-button.tsx';
import { Close } from '#ui/design/icons/component-glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { Tooltip } from '#ui/design/tooltip/tooltip.tsx';
import { nuxIntroStateAtom, smartChipsTourEligibleAtom } from '#ui/page/onboarding/tour-state.ts';
import { useDismissableModule } from '#ui/page/onboarding/use-dismissable-module.ts';
import { isConnectedApp } from '../model/connection-states.ts';
import { useConnectors } from '../model/use-connectors.ts';
import * as styles from './add-apps-tooltip.css.ts';

/**
 * Shows people who have connected nothing yet where they can, once they have been shown the start page. They see
 * it until they close it.
 */
export function AddAppsTooltip({ triggerRef }: { triggerRef: RefObject<HTMLElement | null> }) {
  const { t } = useTranslation();
  const { reportQepEvent } = useAnalytics();
  const { pathname } = useLocation();
  const { connections, hasFinishedInitialFetch } = useConnectors();
  const isIntroOver = useAtomValue(nuxIntroStateAtom) === 'idle';
  // The hint waits for both tours: the intro has to be idle, and the one about the chips no longer
  // due.
  const isTourToCome = useAtomValue(smartChipsTourEligibleAtom) || !isIntroOver;
  const { dismissed, setDismissed } = useDismissableModule('dismissedAppsSyncingTooltip');
  const hasApps = connections.some(isConnectedApp);
  // Until the first fetch is over the list of connections is empty, so without that check people
  // who do have apps would see the hint for a moment.
  const isOpen =
    pathname === '/' && !isTourToCome && hasFinishedInitialFetch && !hasApps && !dismissed;

  // The navigation link reports its sync tooltip as the same object; `isAddAppsTooltip` tells the
  // two apart.
  const tell = (action: 'shown' | 'dismiss') =>
    reportQepEvent({
      class: 'vesk',
      action,
      object: 'add_apps_tooltip',
      properties: { featureLine: 'onboarding', isAddAppsTooltip: true },
    });
  // Kept in a ref, since a change to it needn't render anything. It lasts as long as the component
  // is mounted.
  const hasTold = useRef(false);
  // An effect event sees the latest `reportQepEvent` without being a dependency, so the effect
  // runs again for `isOpen` alone.
  const tellShown = useEffectEvent(() => tell('shown'));
  useEffect(() => {
    // The tooltip comes back with each way to the start page.
    if (!isOpen || hasTold.current) return;
    hasTold.current = true;
    tellShown();
  }, [isOpen]);
  return (
    <Tooltip.Control
      open={isOpen}
      triggerRef={triggerRef}
      variant="rich"
      placement="right"
      maxWidth={300}
      isPortaled
    >
      <div className={styles.head}>
        <Tooltip.Title size="small" weightVariant="emphasized">
          {t('add_apps_tooltip_title')}
        </Tooltip.Title>
        <IconButton
          variant="borderless"
          size="small"
          aria-label={t('close')}
          onClick={() => {
            tell('dismiss');
            // Not waited for; the tooltip closes when `dismissed` turns true.
            void setDismissed(true);
          }}
        >
          <UIIcon src={Close} size="small" />
        </IconButton>
      </div>
      <Tooltip.Text withMargin={false} size="small">
        {t('add_apps_tooltip_subtitle')}
      </Tooltip.Text>
    </Tooltip.Control>
  );
}
