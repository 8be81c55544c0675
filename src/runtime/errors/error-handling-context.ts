import type { OpenWindows } from './broadcast.ts';
import type { ErrorOrigin, ErrorReport } from './error-report.ts';
import { getAppTag, getProcessKind } from './process-identity.ts';

/** What this process is, and how its error reports reach the windows. */
export interface ErrorHandlingContext extends ErrorOrigin {
  /** In workers: the link to the main process. */
  parentPort?: { postMessage(message: unknown): void };
  /** In the main process: the windows that hear of errors. */
  openWindows?: OpenWindows;
  /** In the browser extension's background: tells its pages. */
  broadcastErrorToViews?: (report: ErrorReport) => void;
}

let known: Partial<ErrorHandlingContext> = {};

/** Adds to what is known; the rest stays. */
export function extendErrorHandlingContext(fields: Partial<ErrorHandlingContext>): void {
  known = { ...known, ...fields };
}

/** What nobody has told is found out at each time, because the environment is known only later. */
export function getErrorHandlingContext(): ErrorHandlingContext {
  const { app = getAppTag(), process = getProcessKind() } = known;
  return { ...known, app, process };
}

/** The part that can leave the process. */
export function withoutChannels(context: ErrorHandlingContext): ErrorOrigin {
  const { parentPort: _, openWindows: __, broadcastErrorToViews: ___, ...origin } = context;
  return origin;
}
