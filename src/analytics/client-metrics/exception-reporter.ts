import type { Severity } from '#analytics/events/report-exception.ts';

/** Learns of failures in here, which callers never feel. */
export interface ExceptionReporter {
  reportException(report: { err: unknown; tags: readonly string[]; severity: Severity }): void;
  reportStack(
    message: string,
    options: {
      tags: readonly string[];
      exc_extra?: { severity?: Severity; cacheDataAge?: number };
    },
  ): void;
}

/** Goes with every report. */
export const exceptionTag = 'js:web:zeph-sink';

export function makeNopExceptionReporter(): ExceptionReporter {
  return { reportException() {}, reportStack() {} };
}
