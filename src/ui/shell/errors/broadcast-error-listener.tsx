/*
 * Receives error reports through the page's bridge and puts them on screen. Each report goes to
 * the list of recent errors and to showErrorReport. What is drawn comes from two atoms, a modal
 * for the fatal report and a snackbar for the other, and ignoring the one or dismissing the other
 * sets its atom to undefined.
 */
import { useAtom } from 'jotai';
import { useCallback, useEffect } from 'react';
import { useTranslation } from '#i18n/use-translation.ts';
import { deserialize } from '#mesh/errors.ts';
import {
  currentFatalReport,
  currentNonFatalReport,
  showErrorReport,
} from '#runtime/errors/current-reports.ts';
import type { ErrorReport } from '#runtime/errors/error-report.ts';
import { addRecentError } from '#runtime/errors/recent-errors.ts';
import { exitApp } from '../exit/exit-clients.ts';
import { ErrorSnackbar } from './error-snackbar.tsx';
import { FatalErrorModal } from './fatal-error-modal.tsx';

declare global {
  /** From the page's bridge; missing in a page without one. */
  var onBroadcastError: ((listener: (report: ErrorReport) => void) => () => void) | undefined;
}

/** Shows what has gone wrong in any process. Each window has one. */
export function BroadcastErrorListener() {
  const { t } = useTranslation();
  const [fatal, setFatal] = useAtom(currentFatalReport);
  const [nonFatal, setNonFatal] = useAtom(currentNonFatalReport);
  // A new function would start the notice's time anew.
  const dismiss = useCallback(() => setNonFatal(undefined), [setNonFatal]);
  // The call returns the function that unsubscribes, which React runs as clean-up. Without the
  // bridge it yields undefined and there is nothing to undo.
  useEffect(
    () =>
      globalThis.onBroadcastError?.((report) => {
        addRecentError(report);
        showErrorReport(report);
      }),
    [],
  );

  // The errors inside the reports are serialized and are turned back for display. The timestamp as
  // key mounts a new snackbar for a later report, so details opened for the last one don't carry
  // over.
  return (
    <>
      {fatal && (
        <FatalErrorModal
          open
          error={deserialize(fatal.error)}
          description={fatal.message || undefined}
          restartLabel={t('restart')}
          onRestart={() => void exitApp('restart')}
          onIgnore={() => setFatal(undefined)}
        />
      )}
      {nonFatal && (
        <ErrorSnackbar
          key={nonFatal.timestamp}
          open
          error={deserialize(nonFatal.error)}
          message={nonFatal.message}
          onDismiss={dismiss}
        />
      )}
    </>
  );
}
