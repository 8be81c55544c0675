import { currentRoutePath, normalizeRouteForLogging } from '#analytics/events/normalize-route.ts';
import { isHarmlessFailure } from '#analytics/events/report-exception.ts';
import { recordCrash } from '#runtime/errors/crash-free-rate.ts';
import { crashReporterClient, hasCrashReporterClient } from '#runtime/errors/crash-reporter.ts';
import { ensureErrorObject } from '#runtime/errors/report.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { createMetrics } from '#runtime/metrics/metrics.ts';
import { processName } from './window-kind.ts';

const log = tagged('renderer-index');
const metrics = createMetrics('unhandled');

/** Failures that nobody has handled. */
export function handleUnhandledRejection({ reason }: PromiseRejectionEvent): void {
  const error = ensureErrorObject(reason);
  log.errorRemoteNoPii('Unhandled rejection', error);
  capture(error, 'unhandledRejection', { reason });
  metrics.recordCountRemote('rejection', 1, { process: 'renderer' });
}

/** Returns nothing, so that the browser reports the error as well. */
export function handleWindowError(
  message: string | Event,
  source?: string,
  lineNo?: number,
  colNo?: number,
  thrown?: Error,
): void {
  const text = typeof message === 'string' ? message : '';
  // A browser's way to say that a layout took two frames.
  if (text.includes('ResizeObserver loop')) return;
  const error = thrown ?? new Error(text || 'Unknown renderer error');
  log.errorRemoteNoPii('window onerror', { message: text, source, lineNo, colNo, error });
  capture(error, 'uncaughtException', { message: text, source, lineNo, colNo });
  metrics.recordCountRemote('error', 1, { process: processName });
  // Analytics reports its own failures in this way: the user doesn't notice them.
  if (isHarmlessFailure(error)) return;
  const path = normalizeRouteForLogging(currentRoutePath());
  recordCrash('pelloc', processName, error, { path });
}

function capture(error: Error, errorType: string, extra: Record<string, unknown>): void {
  if (!hasCrashReporterClient()) return;
  crashReporterClient.captureException(error, {
    tags: { errorType },
    extra: { ...extra, process: 'renderer' },
  });
}
