import { atom, getDefaultStore } from 'jotai/vanilla';
import { getEnvironmentContext, isDevelopmentValue } from '#runtime/environment.ts';
import type { ErrorReport } from './error-report.ts';

/** What the page shows at the moment: a question whether to restart, and a short notice. */
export const currentFatalReport = atom<ErrorReport | undefined>(undefined);
export const currentNonFatalReport = atom<ErrorReport | undefined>(undefined);

/** Shows a report in this page, its own or one that another process sent. */
export function showErrorReport(report: ErrorReport): void {
  const store = getDefaultStore();
  switch (report.severity) {
    case 'fatal':
      store.set(currentFatalReport, report);
      return;
    case 'nonFatal':
      store.set(currentNonFatalReport, report);
      return;
    case 'logOnly':
      if (isDevelopmentValue(getEnvironmentContext()?.environment)) {
        store.set(currentNonFatalReport, report);
      }
  }
}
