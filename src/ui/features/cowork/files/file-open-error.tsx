import { useTranslation } from '#i18n/use-translation.ts';
import { Button } from '#ui/design/button/button.tsx';
import * as styles from './files.css.ts';

/** In place of a file that the cloud hasn't given. */
export function FileOpenError({ onRetry }: { onRetry: () => unknown }) {
  const { t } = useTranslation();
  return (
    <div className={styles.message} role="alert">
      {t('cowork_file_open_error')}
      <Button variant="outline" size="small" onClick={() => void onRetry()}>
        {t('cowork_retry')}
      </Button>
    </div>
  );
}
