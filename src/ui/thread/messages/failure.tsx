import { useTranslation } from '#i18n/use-translation.ts';
import { Button } from '#ui/design/button/button.tsx';
import { Warning } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import * as styles from './messages.css.ts';

export interface FailureProps {
  text: string;
  /** Asks again. Absent once something has been said after the failure. */
  onRetry?: (() => void) | undefined;
}

/** Stands where the answer would. */
export function Failure({ text, onRetry }: FailureProps) {
  return (
    <div className={styles.failure} role="alert">
      <UIIcon src={Warning} size="small" className={styles.failureIcon} />
      <span className={styles.failureText}>{text}</span>
      {onRetry && <RetryButton onRetry={onRetry} />}
    </div>
  );
}

/** Below a question that has no answer: the assistant was stopped, or cut off by the end of the application. */
export function Unanswered({ onRetry }: { onRetry: () => void }) {
  return (
    <div className={styles.unanswered}>
      <RetryButton onRetry={onRetry} />
    </div>
  );
}

function RetryButton({ onRetry }: { onRetry: () => void }) {
  const { t } = useTranslation();
  return (
    <Button variant="opacity" size="small" onClick={onRetry}>
      {t('retry')}
    </Button>
  );
}
