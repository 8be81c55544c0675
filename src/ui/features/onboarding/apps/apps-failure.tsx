import { useTranslation } from '#i18n/use-translation.ts';
import { Button } from '#ui/design/button/button.tsx';
import { describeFailure } from '#ui/page/queries/describe-failure.ts';
import * as styles from './apps.css.ts';

/** In the place of the apps while the cloud can't tell them. */
export function AppsFailure({ failure, onRetry }: { failure: unknown; onRetry: () => void }) {
  const { t } = useTranslation();
  return (
    <div role="alert" className={styles.failure}>
      {describeFailure(failure)}
      <Button variant="opacity" onClick={onRetry}>
        {t('try_again')}
      </Button>
    </div>
  );
}
