/*
 * Shows a banner that offers the browser extension and reports to analytics when it appears, is
 * accepted or is closed. Accepting opens the extension's store page; closing is passed on to the
 * parent, which has to remove the banner.
 */
import { useEffect, useEffectEvent } from 'react';
import { useAnalytics } from '#analytics/events/analytics-context.ts';
import { upsellSelectEvent, upsellShownEvent } from '#analytics/events/upsell-events.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import {
  type BrowserExtensionOffer,
  openBrowserExtensionStore,
} from '#ui/features/connectors/entry.ts';
import { Invitation } from '#ui/features/sources/entry.ts';

export interface ExtensionUpsellBannerProps {
  extensionInfo: Pick<BrowserExtensionOffer, 'iconLarge'>;
  onDismiss: () => void;
  isEmbedded?: boolean;
  maxWidth?: string;
}

/**
 * Shared by the events below, so that showing and choosing can be matched.
 */
const properties = {
  upsellFeature: 'vesk_extension',
  upsellFormat: 'banner',
  actionSurface: 'chat',
};

/** Invites the user to have the assistant in the browser, too. */
export function ExtensionUpsellBanner({
  extensionInfo,
  onDismiss,
  isEmbedded = false,
  maxWidth = '760px',
}: ExtensionUpsellBannerProps) {
  const { t } = useTranslation();
  const { reportQepEvent } = useAnalytics();
  // Sends two events per action: a general one, then the one for upsells. For "add" the second
  // carries `add_extension`, for "close" `close`; for "shown" the name isn't used.
  const tell = (action: 'shown' | 'add' | 'close') => {
    reportQepEvent({ class: 'vesk', action, object: 'extension_banner', properties });
    const ctaName = action === 'add' ? 'add_extension' : 'close';
    reportQepEvent(
      action === 'shown'
        ? upsellShownEvent(properties)
        : upsellSelectEvent({ ...properties, ctaName }),
    );
  };
  // The effect event always calls the latest `tell`, so the effect can leave its dependencies
  // empty and doesn't report again on a later render.
  const tellShown = useEffectEvent(() => tell('shown'));
  useEffect(() => tellShown(), []);
  return (
    <Invitation
      title={t('extension_upsell_banner_title')}
      text={t('extension_upsell_banner_description')}
      icon={extensionInfo.iconLarge}
      isEmbedded={isEmbedded}
      maxWidth={maxWidth}
      isQuiet
      actionLabel={t('add_extension')}
      onAccept={() => {
        tell('add');
        openBrowserExtensionStore();
      }}
      onDismiss={() => {
        // Reported first, as `onDismiss` may take the banner away.
        tell('close');
        onDismiss();
      }}
    />
  );
}
