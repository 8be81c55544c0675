/*
 * Announces, behind a feature flag, that the product is moving, with links to its successor.
 * Whether the user has put the banner away is read on mount and then held in component state,
 * while the two callback props decide where that is kept between mounts.
 */
import { useState } from 'react';
import { TranslatedText } from '#i18n/translated-text.tsx';
import { useTranslation } from '#i18n/use-translation.ts';
import { buildSettings } from '#runtime/build-settings.ts';
import { openExternalUrl } from '#runtime/service-clients/open-external-url.ts';
import { SystemBanner } from '#ui/design/banner/system-banner.tsx';
import { Button } from '#ui/design/button/button.tsx';
import { StylelessButton } from '#ui/design/button/styleless-button.tsx';
import { useFeatureEnabled } from '#ui/page/flags/use-feature.ts';
import { dismissBanner, getDismissedBanners } from './dismissed-banners.ts';
import * as styles from './global-banners.css.ts';

const id = 'deprecation';

export interface DeprecationBannerProps {
  /** Where it is kept that the user has put it away; in this browser when absent. */
  getDismissed?: () => boolean;
  /**
   * The banner only passes true; nothing here takes a dismissal back.
   */
  persistDismissal?: (isDismissed: boolean) => void;
  /** The user can't put the banner away. */
  alwaysShow?: boolean;
}

/** The product moves into another one of the maker. */
export function DeprecationBanner({
  getDismissed = () => getDismissedBanners().includes(id),
  persistDismissal = () => dismissBanner(id),
  alwaysShow = false,
}: DeprecationBannerProps) {
  const { t } = useTranslation();
  const isAnnounced = useFeatureEnabled('vesk_07_06_2026_show_decomissioning_banner');
  // Passed as a function, so React calls it for the initial state only; a different `getDismissed`
  // later is not read.
  const [isDismissed, setIsDismissed] = useState(getDismissed);
  // The flag outranks `alwaysShow`: a dismissed banner still shows with `alwaysShow`, but without
  // the flag nothing does.
  if (!isAnnounced || (isDismissed && !alwaysShow)) return null;
  const dismiss = () => {
    // The state below hides the banner at once; without this stored value it would be back on the
    // next mount.
    persistDismissal(true);
    setIsDismissed(true);
  };
  const link = (url: string) => (
    <StylelessButton className={styles.link} onClick={() => openExternalUrl(url)} />
  );
  return (
    <SystemBanner
      tone="alert"
      borderRadius="None"
      withTitle={t('deprecation_banner_title')}
      withActions={
        !alwaysShow && (
          <Button variant="outline" size="small" onClick={dismiss}>
            {t('dismiss')}
          </Button>
        )
      }
    >
      <TranslatedText
        i18nKey="deprecation_banner_text"
        components={{
          websiteLink: link(buildSettings.successorWebUrl),
          desktopLink: link(buildSettings.successorDesktopUrl),
        }}
      />
    </SystemBanner>
  );
}
