/*
 * Keeps a failure inside the omnibox from taking the page with it. WrappedErrorBoundary catches
 * the error and draws the fallback, while the handler given here logs the error and sends a crash
 * report.
 */
import type { ReactNode } from 'react';
import { useTranslation } from '#i18n/use-translation.ts';
import { crashReporterClient } from '#runtime/errors/crash-reporter.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { Button } from '#ui/design/button/button.tsx';
import { Skeleton } from '#ui/design/skeleton/skeleton.tsx';
import * as styles from './errors.css.ts';
import { WrappedErrorBoundary } from './wrapped-error-boundary.tsx';

const log = tagged('OmniboxErrorBoundary');

/** Around every omnibox. */
export function OmniboxErrorBoundary({ children }: { children: ReactNode }) {
  return (
    <WrappedErrorBoundary
      errorBoundaryName="OmniboxErrorBoundary"
      fallback={<OmniboxErrorFallback />}
      onError={(error) => {
        // Not reached when a part couldn't be fetched on the web, as the boundary then deals with
        // that itself. Because a handler is given, the boundary doesn't send its own report of the
        // error.
        log.errorRemoteNoPii('Error in Omnibox component', error);
        crashReporterClient.captureMessage(
          '[OmniboxErrorBound] Error thrown from omnibox',
          'error',
        );
      }}
    >
      {children}
    </WrappedErrorBoundary>
  );
}

/**
 * The button reloads the whole page, since the boundary never resets its failed state and would go
 * on showing this.
 */
function OmniboxErrorFallback() {
  const { t } = useTranslation();
  return (
    <div className={styles.fallback} role="alert">
      <Skeleton.Box height={30} />
      <div className={styles.message}>
        {t('omnibox_error')}
        <Button variant="primary" size="small" onClick={() => location.reload()}>
          {t('try_again')}
        </Button>
      </div>
    </div>
  );
}
