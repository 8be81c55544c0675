import { runtime } from '#mesh/services.ts';
import { isDevelopmentRun } from '#runtime/environment.ts';
import { tagged } from '#runtime/logging/logger.ts';
import type { MetricTags } from '#runtime/metrics/metric-record.ts';
import { createMetrics } from '#runtime/metrics/metrics.ts';
import { recordCrash } from './crash-free-rate.ts';
import { crashReporterClient } from './crash-reporter.ts';
import { emitErrorReport } from './emit-error-report.ts';
import { ensureErrorObject } from './ensure-error-object.ts';
import {
  type ErrorHandlingContext,
  extendErrorHandlingContext,
  getErrorHandlingContext,
  withoutChannels,
} from './error-handling-context.ts';
import type { ErrorOrigin, ErrorSeverity } from './error-report.ts';

export { ensureErrorObject } from './ensure-error-object.ts';
export type { ErrorHandlingContext } from './error-handling-context.ts';
export { getAppTag, getProcessKind } from './process-identity.ts';

/**
 * Reports a failure: counts and logs it, hands it to the crash reporter and shows it in the windows.
 * `message` is for the user. Neither it nor the tags may hold personal data.
 */
export type ReportError = (error: Error, message?: string, tags?: MetricTags) => void;

/** The application can't go on as usual: the windows offer to restart it. */
export const reportFatalError = createReport('fatal');

/** The application goes on with less: the windows show a short notice. */
export const reportNonFatalError = createReport('nonFatal');

/** The error is only worth recording: it is shown in development alone. */
export const reportLogOnlyError = createReport('logOnly');

/** Like a non-fatal error, but shown nowhere. For pages. */
export const reportNonFatalErrorSilently = createReport('nonFatal', { isSilent: true });

/** Adds to what the reports of this process say. Pages call it again with each new `path`. */
export function setupErrorHandlingContext(fields: Partial<ErrorHandlingContext>): void {
  extendErrorHandlingContext(fields);
  runtime.attachErrorReporters(reportFatalError, reportNonFatalError, reportLogOnlyError);
  const { discoveryInstance } = runtime;
  const hooks = discoveryInstance.getHooks();
  if (hooks.invalidMessageLogger !== logInvalidMessage) {
    discoveryInstance.setHooks({ ...hooks, invalidMessageLogger: logInvalidMessage });
  }
}

const log = tagged('error-handling');
const discoveryLog = tagged('discovery');
const metrics = createMetrics('error_handling');

const severities = {
  fatal: { name: 'fatal', logText: 'Fatal error' },
  nonFatal: { name: 'non_fatal', logText: 'Non-fatal error' },
  logOnly: { name: 'log_only', logText: 'LogOnly error' },
};

function logInvalidMessage(text: string): void {
  discoveryLog.warnRemoteNoPii(text);
}

function createReport(severity: ErrorSeverity, { isSilent = false } = {}): ReportError {
  return (error, message, tags) => {
    const filledTags = withoutEmptyTags(tags);
    const context = getErrorHandlingContext();
    record(severity, error, { ...withoutChannels(context), message, tags: filledTags });
    if (!isSilent) emitErrorReport(severity, error, context, message);
  };
}

interface FailureDetails extends ErrorOrigin {
  message?: string;
  tags?: MetricTags;
}

function record(severity: ErrorSeverity, error: Error, details: FailureDetails): void {
  const { name, logText } = severities[severity];
  const { app, process, workerName, path, tags } = details;
  metrics.recordCountRemote(name, 1, { app, process, ...tags });
  if (severity === 'fatal') {
    recordCrash(app, process, error, { workerName, path, neverIgnore: true });
  }
  log.errorRemoteNoPii(logText, error, details);
  try {
    crashReporterClient.withScope((scope) => {
      scope.setTag('error_handling_severity', name);
      scope.setTag('error_handling_source', 'error-handling');
      for (const [key, value] of Object.entries(tags ?? {})) scope.setTag(key, value);
      scope.setContext('error_handling_context', details);
      crashReporterClient.captureException(error);
    });
  } catch (failure) {
    const text = 'Failed to report an error to the crash reporter';
    log.errorRemoteNoPii(text, ensureErrorObject(failure));
  }
}

/** An empty tag is a mistake of the caller: developers learn of it at once, users never. */
function withoutEmptyTags(tags: MetricTags | undefined): MetricTags | undefined {
  const isEmpty = (value: unknown) => value == null || value === '';
  const entries = Object.entries(tags ?? {});
  const empty = entries.find(([, value]) => isEmpty(value));
  if (empty && isDevelopmentRun()) {
    throw new Error(`Invalid empty tag provided to error handling: ${empty[0]}`);
  }
  const filled = entries.filter(([, value]) => !isEmpty(value));
  return filled.length > 0 ? Object.fromEntries(filled) : undefined;
}
