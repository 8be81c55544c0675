import { useTranslation } from '#i18n/use-translation.ts';
import { Badge } from '#ui/design/badge/badge.tsx';
import { Search } from '#ui/design/icons/component-glyphs.ts';
import { Edit, Message } from '#ui/design/icons/glyphs.ts';
import { GoogleCalendarLogo, GoogleDriveLogo } from '#ui/icons/connector-logos/mark-logos.ts';
import { GmailLogo } from '#ui/icons/connector-logos/outline-logos.ts';
import { BenefitList } from '../dialogs/benefit-list.tsx';
import * as styles from './scenes.css.ts';

/**
 * Mail, calendar and files as one card, and what can be done with them together. It is recommended where it can
 * be left out.
 */
export function SuiteScene({ isRecommended }: { isRecommended: boolean }) {
  const { t } = useTranslation();
  return (
    <div className={styles.card}>
      <div className={styles.logos} role="img" aria-label={t('onboarding_app_suite_asset_alt')}>
        {[GmailLogo, GoogleCalendarLogo, GoogleDriveLogo].map((Logo, place) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: they never move
          <span key={place} className={styles.logo}>
            <Logo size={28} />
          </span>
        ))}
      </div>
      <b className={styles.cardTitle}>
        {t('onboarding_app_suite_card_title')}
        {isRecommended && <Badge tone="subtle">{t('recommended')}</Badge>}
      </b>
      <BenefitList
        benefits={[
          [Search, t('onboarding_app_suite_feature_search')],
          [Message, t('onboarding_app_suite_feature_chat')],
          [Edit, t('onboarding_app_suite_feature_write')],
        ]}
      />
    </div>
  );
}
