/*
 * Shows a short note with a lock, and a tooltip below it that gives the longer explanation; it
 * takes no props and both texts come from the translations.
 */
import { useTranslation } from '#i18n/use-translation.ts';
import { Lock } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { Tooltip } from '#ui/design/tooltip/tooltip.tsx';
import * as styles from './steps.css.ts';

/** Who sees what is chosen above it. */
export function OnlyYouBadge() {
  const { t } = useTranslation();
  return (
    <Tooltip title={t('onboarding_your_content_for_you')} placement="bottom">
      <div className={styles.note}>
        <UIIcon src={Lock} width={14} height={14} />
        {t('onboarding_only_you')}
      </div>
    </Tooltip>
  );
}
