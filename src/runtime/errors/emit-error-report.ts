/*
 * Turns an error into a report that can leave the process, remembers it, and hands it on by the
 * kind of process in the context. Pages show it themselves, while workers, the main process and
 * the background pass it through the channel that their context must hold.
 */
import { serialize } from '#mesh/errors.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { broadcastErrorToWindows, errorChannels, type WorkerErrorMessage } from './broadcast.ts';
import { showErrorReport } from './current-reports.ts';
import { type ErrorHandlingContext, withoutChannels } from './error-handling-context.ts';
import type { ErrorReport, ErrorSeverity } from './error-report.ts';
import { addRecentError } from './recent-errors.ts';

const log = tagged('error-handling');

/** Brings a failure to where users see it: this page, or every window. */
export function emitErrorReport(
  severity: ErrorSeverity,
  error: Error,
  context: ErrorHandlingContext,
  message?: string,
): void {
  const report: ErrorReport = {
    severity,
    error: serialize(error),
    ...(message !== undefined && { message }),
    context: withoutChannels(context),
    timestamp: Date.now(),
  };
  // Comes before the channels are checked, so the report is already handed over when a missing
  // channel throws below.
  addRecentError(report);
  const { parentPort, openWindows, broadcastErrorToViews } = context;
  switch (context.process) {
    case 'renderer':
    case 'renderer-launcher':
    case 'popup':
    case 'web':
      showErrorReport(report);
      return;
    case 'worker':
      if (!parentPort) throw missing('parentPort', 'send errors from worker processes');
      parentPort.postMessage({
        type: errorChannels.WORKER_ERROR,
        workerName: context.workerName ?? 'unknown',
        error: report,
      } satisfies WorkerErrorMessage);
      return;
    case 'main':
      if (!openWindows) throw missing('openWindows', 'broadcast errors from the main process');
      broadcastErrorToWindows(openWindows, report);
      return;
    case 'background':
      if (!broadcastErrorToViews) {
        throw missing('broadcastErrorToViews', 'send errors from background');
      }
      broadcastErrorToViews(report);
      return;
    // There is no known way to a window here, so the error is logged and nothing is thrown.
    case 'unknown':
      log.errorRemoteNoPii('Error emit while process is unknown', error, report.context);
      return;
    default:
      // A new ProcessKind without its own case fails type checking here; at run time an unexpected
      // value throws.
      throw new Error('unknown process', { cause: context.process satisfies never });
  }
}

/**
 * Returns the error instead of throwing it, so that the throw at the call lets the compiler treat
 * the channel as present afterwards.
 */
function missing(channel: keyof ErrorHandlingContext, purpose: string): Error {
  return new Error(`${channel} is required in context to ${purpose}`);
}
