import type { MetricTags } from '#runtime/metrics/metric-record.ts';

/**
 * Reports a failure: counts and logs it, hands it to the crash reporter and shows it in the windows.
 * `message` is for the user. Neither it nor the tags may hold personal data.
 */
export type ReportError = (error: Error, message?: string, tags?: MetricTags) => void;

/** The application can't go on as usual: the windows offer to restart it. */
export const reportFatalError: ReportError = () => {};
/** The application goes on with less: the windows show a short notice. */
export const reportNonFatalError: ReportError = () => {};
/** Only worth recording: shown in development alone. */
export const reportLogOnlyError: ReportError = () => {};
/** Like a non-fatal error, but shown nowhere. For pages. */
export const reportNonFatalErrorSilently: ReportError = () => {};

export { ensureErrorObject } from './ensure-error-object.ts';
export {
  getAppTag,
  getProcessKind,
  setupErrorHandlingContext,
} from './error-handling-context.ts';
