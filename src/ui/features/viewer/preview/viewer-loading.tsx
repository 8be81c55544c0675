/*
 * Shows a spinner in the middle of the room, with a translated text for screen readers; late
 * renderers use it too.
 */
import { useTranslation } from '#i18n/use-translation.ts';
import { Spinner } from '#ui/design/progress/spinner.tsx';
import * as styles from './preview.css.ts';

/** Stands where a preview will be. */
export function ViewerLoading() {
  const { t } = useTranslation();
  return (
    <div className={styles.centred}>
      <Spinner size="medium" aria-valuetext={t('loading')} />
    </div>
  );
}
