import { useTranslation } from '#i18n/use-translation.ts';
import { ProgressBar } from '#ui/design/progress/progress-bar.tsx';
import * as styles from './page-to-come.css.ts';
import { useIsPageComing } from './use-is-page-coming.ts';

/** Says that a page has been opened which is still to come: until then the last one stays. */
export function PageToCome() {
  const { t } = useTranslation();
  if (!useIsPageComing()) return null;
  return <ProgressBar isIndeterminate aria-valuetext={t('loading')} className={styles.sign} />;
}
