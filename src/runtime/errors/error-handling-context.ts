import type { OpenWindows } from './broadcast.ts';
import type { AppTag, ErrorOrigin, ErrorReport, ProcessKind } from './error-report.ts';

/** What this process is, and how its error reports reach the windows. */
export interface ErrorHandlingContext extends ErrorOrigin {
  /** Of workers: the link to the main process. */
  parentPort?: { postMessage(message: unknown): void };
  /** Of the main process. */
  openWindows?: OpenWindows;
  /** Of the browser extension's background. */
  broadcastErrorToViews?: (report: ErrorReport) => void;
}

/** Adds to what the reports of this process say. Pages call it again with each new `path`. */
export function setupErrorHandlingContext(_fields: Partial<ErrorHandlingContext>): void {}

export function getAppTag(): AppTag {
  return 'unknown';
}

export function getProcessKind(): ProcessKind {
  return 'unknown';
}
