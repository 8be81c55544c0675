/*
 * Shows a spinner, then a message of success, and then calls onComplete. One effect runs both
 * periods: its first timer sets isFinished, which runs the effect again for the second. With the
 * default times onComplete comes about 2500 ms after mounting.
 */
import { useEffect, useEffectEvent, useState } from 'react';
import { useTranslation } from '#i18n/use-translation.ts';
import { Spinner } from '#ui/design/progress/spinner.tsx';
import * as styles from './checklist.css.ts';

export interface ChecklistSuccessOverlayProps {
  onComplete: () => void;
  spinnerDurationMs?: number;
  successDurationMs?: number;
}

/** Celebrates over the finished list. */
export function ChecklistSuccessOverlay({
  onComplete,
  spinnerDurationMs = 1000,
  successDurationMs = 1500,
}: ChecklistSuccessOverlayProps) {
  const { t } = useTranslation();
  const [isFinished, setIsFinished] = useState(false);
  // Calls the latest onComplete without being a dependency. The parent passes a new function at
  // each render, which would otherwise start the wait again.
  const complete = useEffectEvent(onComplete);
  useEffect(() => {
    const timer = isFinished
      ? setTimeout(() => complete(), successDurationMs)
      : setTimeout(() => setIsFinished(true), spinnerDurationMs);
    // Also runs on unmounting, so onComplete isn't called for an overlay that has gone.
    return () => clearTimeout(timer);
  }, [isFinished, spinnerDurationMs, successDurationMs]);
  return (
    <div role="status" aria-atomic="true" className={styles.success}>
      {isFinished ? (
        <>
          <span role="img" aria-label={t('party_popper')} className={styles.popper}>
            🎉
          </span>
          <strong className={styles.successTitle}>{t('setup_checklist_success_title')}</strong>
          <span className={styles.subtitle}>{t('setup_checklist_success_subtitle')}</span>
        </>
      ) : (
        <Spinner aria-valuetext={t('finishing_setup')} />
      )}
    </div>
  );
}
