/*
 * Shows a dismissible banner that invites the user to connect apps, with a row of sample app icons
 * above its title. It holds no state: the parent decides when it appears and what accepting or
 * dismissing does. One showing is reported after the banner mounts, and each press of a button is
 * reported with the same properties plus the name of the button.
 */
import { useEffect, useEffectEvent } from 'react';
import { useAnalytics } from '#analytics/events/analytics-context.ts';
import { upsellSelectEvent, upsellShownEvent } from '#analytics/events/upsell-events.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { ConnectorIcon } from '#ui/features/results/entry.ts';
import * as styles from './invitation.css.ts';
import { Invitation } from './invitation.tsx';

export interface AddAppsUpsellBannerProps {
  onOpenAddApps: () => void;
  onDismiss: () => void;
  /** The place of the banner, for analytics. */
  actionSurface: string;
  actionElement: string;
}

/** Apps that most people know, to show what is meant. */
const examples = ['googledrive', 'slack', 'gmail', 'notion'];

/** Invites the user to connect apps: without them the assistant finds little. */
export function AddAppsUpsellBanner({
  onOpenAddApps,
  onDismiss,
  actionSurface,
  actionElement,
}: AddAppsUpsellBannerProps) {
  const { t } = useTranslation();
  const { reportQepEvent } = useAnalytics();
  const properties = {
    upsellFeature: 'vesk_connectors',
    upsellFormat: 'banner',
    actionSurface,
    actionElement,
  };
  // The effect event reads the props of the latest render without being a dependency. So the
  // effect can keep an empty list and run on mount alone; a later change of actionSurface doesn't
  // count as a second showing.
  const tellShown = useEffectEvent(() => reportQepEvent(upsellShownEvent(properties)));
  useEffect(() => tellShown(), []);
  const tell = (ctaName: string) => reportQepEvent(upsellSelectEvent({ ...properties, ctaName }));
  return (
    <Invitation
      title={t('add_apps_upsell_banner_title')}
      text={t('add_apps_upsell_banner_subtitle_vesk')}
      above={
        <span className={styles.apps}>
          {examples.map((name) => (
            <ConnectorIcon key={name} connectorName={name} size={16} />
          ))}
        </span>
      }
      actionLabel={t('add_apps')}
      onAccept={() => {
        // The parent's callback runs before the report, so if it throws, no select event is sent.
        onOpenAddApps();
        tell('add_vesk_connectors');
      }}
      onDismiss={() => {
        onDismiss();
        tell('close');
      }}
    />
  );
}
