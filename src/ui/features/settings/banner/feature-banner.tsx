/*
 * Draws a banner with a title, a description, the caller's buttons and a dismiss button of its
 * own, and reports its showing and its dismissal to analytics. Both reports go through tell, so
 * they carry the same properties and differ in the action alone. The component keeps no state:
 * after a dismissal it stays until the caller stops rendering it.
 */
import { type ReactNode, useEffect, useEffectEvent } from 'react';
import { useAnalytics } from '#analytics/events/analytics-context.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { Button } from '#ui/design/button/button.tsx';
import { Text } from '#ui/design/text/text.tsx';
import * as styles from './feature-banner.css.ts';

export interface FeatureBannerProps {
  /**
   * Also the accessible name of the section, so it has to be plain text.
   */
  title: string;
  description: string;
  /** Names the banner in analytics, and the next one its page. */
  featureBannerType: string;
  veskActionSurface: string;
  /** A picture, which is left out where there is no room. */
  primaryAsset: ReactNode;
  actions: ReactNode;
  onDismiss: () => void;
}

/** Shows users what else there is for them. */
export function FeatureBanner({
  title,
  description,
  featureBannerType,
  veskActionSurface,
  primaryAsset,
  actions,
  onDismiss,
}: FeatureBannerProps) {
  const { t } = useTranslation();
  const { reportQepEvent } = useAnalytics();
  const tell = (action: 'shown' | 'dismiss') =>
    reportQepEvent({
      class: 'vesk',
      action,
      object: 'feature_banner',
      properties: { featureLine: 'onboarding', featureBannerType, veskActionSurface },
    });
  // An effect event reads the latest props without being a dependency. So the effect below can run
  // on mount alone, and a changed prop doesn't report another showing.
  const tellShown = useEffectEvent(() => tell('shown'));
  useEffect(() => tellShown(), []);
  return (
    <section aria-label={title} className={styles.banner}>
      <div className={styles.asset}>{primaryAsset}</div>
      <div className={styles.texts}>
        <Text isBold>{title}</Text>
        <Text size="small" color="subtle">
          {description}
        </Text>
        <div className={styles.actions}>
          {actions}
          <Button
            variant="borderless"
            size="small"
            onClick={() => {
              // Reported first, since onDismiss may take the banner away.
              tell('dismiss');
              onDismiss();
            }}
          >
            {t('dismiss')}
          </Button>
        </div>
      </div>
    </section>
  );
}
