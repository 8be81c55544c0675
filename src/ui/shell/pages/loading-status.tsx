import { useState } from 'react';
import { useTranslation } from '#i18n/use-translation.ts';
import { visuallyHidden } from '#ui/design/element/visually-hidden.css.ts';
import { useSpinnerWatchdog } from '../errors/use-spinner-watchdog.ts';
import { GenericErrorPage } from './generic-error-page.tsx';

/**
 * While a page loads, which takes a moment only: screen readers learn of it, and nothing flashes up. One
 * that never comes gives way to a page that says so.
 */
export function LoadingStatus() {
  const { t } = useTranslation();
  const [isStuck, setIsStuck] = useState(false);
  useSpinnerWatchdog('page', () => setIsStuck(true));
  if (isStuck) return <GenericErrorPage />;
  return (
    <div role="status" aria-live="polite" className={visuallyHidden}>
      {t('loading')}
    </div>
  );
}
