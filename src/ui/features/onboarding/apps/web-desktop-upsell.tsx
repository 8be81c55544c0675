/*
 * Shows a full page with a picture, a title and two ways on: download the desktop application or
 * stay on the web. It keeps no state and leaves both decisions to the callbacks of its parent. On
 * mount it reports that the step was seen, under its own step name and variant.
 */
import { useEffect } from 'react';
import { reportPlainQepEvent } from '#analytics/events/report-event.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { Button } from '#ui/design/button/button.tsx';
import { Download } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import * as frameStyles from '../frame/onboarding-step-layout.css.ts';
import { useStepFocus } from '../frame/onboarding-step-layout.tsx';
import { onboardingStepViewEvent } from '../onboarding-events.ts';
import * as styles from './apps.css.ts';
import { AppsScene } from './apps-scene.tsx';

export interface WebDesktopUpsellProps {
  onDownloadDesktop: () => void;
  onKeepGoingOnWeb: () => void;
}

/**
 * A constant outside the component, so the effect that reports it depends on nothing and runs on
 * mount, not at each render.
 */
const common = { onboardingStep: 'desktop_download', veskOnboardingVariant: 'self_serve_v3' };

/** Offers the desktop application to who begins on the web. */
export function WebDesktopUpsell({ onDownloadDesktop, onKeepGoingOnWeb }: WebDesktopUpsellProps) {
  const { t } = useTranslation();
  useEffect(() => reportPlainQepEvent(onboardingStepViewEvent(common)), []);
  // The ref goes to the heading, whose tabIndex of -1 lets code focus it without making it a stop
  // for the Tab key. Without that attribute a heading can't take the focus.
  const titleRef = useStepFocus();
  return (
    <div className={frameStyles.page}>
      <div className={frameStyles.scroll}>
        <div className={frameStyles.middle}>
          <AppsScene />
          <h1 ref={titleRef} tabIndex={-1} className={frameStyles.title}>
            {t('web_onboarding_desktop_upsell_title')}
          </h1>
          <p className={frameStyles.subtitle}>{t('web_onboarding_desktop_upsell_subtitle')}</p>
          <div className={styles.upsellButtons}>
            <Button
              variant="primary"
              size="xlarge"
              fullWidth
              withIconStart={<UIIcon src={Download} />}
              onClick={onDownloadDesktop}
            >
              {t('web_onboarding_desktop_upsell_download')}
            </Button>
            <Button variant="outline" size="xlarge" fullWidth onClick={onKeepGoingOnWeb}>
              {t('web_onboarding_desktop_upsell_keep_going')}
            </Button>
          </div>
        </div>
      </div>
    </div>
  );
}
