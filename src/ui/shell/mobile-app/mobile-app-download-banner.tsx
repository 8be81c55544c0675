/*
 * Shows a strip that leads from the web application to the one for phones. It appears when three
 * things agree: the browser runs on a phone that needs the offer, the user hasn't dismissed it,
 * and the account's country is among those served. Opening goes to the store, on iOS after a try
 * at the application's own URL scheme. Closing hides the strip at once and records the choice in
 * the settings, so that it holds for later visits.
 */
import { useState } from 'react';
import { getBrowserConstants, is_android } from '#analytics/events/browser-detection.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { buildSettings } from '#runtime/build-settings.ts';
import { openExternalUrl } from '#runtime/service-clients/open-external-url.ts';
import { Button } from '#ui/design/button/button.tsx';
import { IconButton } from '#ui/design/button/icon-button.tsx';
import { Close } from '#ui/design/icons/component-glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { Text } from '#ui/design/text/text.tsx';
import { ProductGlyph } from '#ui/icons/product-glyph.tsx';
import { useSettings } from '#ui/page/settings/settings-store.ts';
import { useAccount } from '#ui/page/sign-in/sign-in.ts';
import * as styles from './mobile-app.css.ts';
import { isMobileAppOffered, type MobileSystem, mobileAppUrl } from './mobile-app.ts';

/** Milliseconds after which a phone hasn't opened the application, because it isn't there. */
const openTimeMs = 1500;

/** Offers the application to those who open the web one in the browser of their phone. */
export function MobileAppDownloadBanner() {
  const { t } = useTranslation();
  const account = useAccount();
  const { settings, set } = useSettings('dismissedMobileAppDownloadBanner');
  // Hides the banner at the click, without waiting for the saved setting to come back.
  const [isClosed, setIsClosed] = useState(false);
  const system = getMobileSystem();
  // Until the settings have arrived the value is undefined, which counts as dismissed. Otherwise
  // the banner would flash up for those who closed it long ago.
  const isDismissed = isClosed || settings?.dismissedMobileAppDownloadBanner !== false;
  // This return has to stay below the hooks, which must run in the same order at each rendering.
  // Without an account there is no country to match, so nothing is offered.
  if (!system || isDismissed || !isMobileAppOffered(account)) return null;
  const close = () => {
    setIsClosed(true);
    void set('dismissedMobileAppDownloadBanner', true);
  };
  const open = () => {
    const openStore = () => openExternalUrl(mobileAppUrl(system));
    // Android goes straight to the store address, without a try at the scheme.
    if (system === 'android') return openStore();
    // The web page can't ask whether a scheme has a handler, so the store follows after
    // openTimeMs.
    location.assign(`${buildSettings.urlScheme}://`);
    setTimeout(openStore, openTimeMs);
  };
  return (
    <section aria-label={t('get_app_subtitle')} className={styles.banner}>
      <IconButton
        variant="transparent"
        size="small"
        data-testid="mobile-download-banner-close-button"
        aria-label={t('close')}
        onClick={close}
      >
        <UIIcon src={Close} size="small" />
      </IconButton>
      <span className={styles.sign}>
        <ProductGlyph size={28} />
      </span>
      <span className={styles.texts}>
        <Text isBold>{t('app_name')}</Text>
        <Text size="small" color="subtle">
          {t('get_app_subtitle')}
        </Text>
      </span>
      <Button variant="primary" onClick={open}>
        {t('get_app_cta')}
      </Button>
    </section>
  );
}

/** Safari on the iPhone offers the application by itself. */
function getMobileSystem(): MobileSystem | undefined {
  const { userAgent } = navigator;
  const { iOS, safari } = getBrowserConstants(userAgent);
  // Another browser on an iPhone, such as Chrome, gives "ios". A computer falls through both
  // checks and gives undefined, which keeps the banner away.
  if (iOS) return safari ? undefined : 'ios';
  return is_android(userAgent) ? 'android' : undefined;
}
