/** How bad a failure of analytics is. */
export const SEVERITY = {
  CRITICAL: 'critical',
  FATAL: 'fatal',
  NONCRITICAL: 'non-critical',
  USER_ERROR: 'user-error',
  UNCAUGHT: 'uncaught',
  OPERATIONAL: 'operational',
} as const;

export type Severity = (typeof SEVERITY)[keyof typeof SEVERITY];

export interface ExtendedError extends Error {
  tags?: string[];
  severity?: Severity;
  force?: boolean;
}

export interface ExceptionReport {
  /** Whatever was thrown. */
  err: unknown;
  tags?: readonly string[] | undefined;
  severity?: Severity | undefined;
  force?: boolean | undefined;
}

const defaultTags = ['qep_web'];

/** Hands a failure to the page's error handling, so that no caller of analytics ever feels it. */
export function reportException({
  err,
  tags = defaultTags,
  severity,
  force,
}: ExceptionReport): void {
  const error = conformErrorToExtendedError(err);
  error.tags = [...(error.tags ?? []), ...tags];
  if (severity) error.severity = severity;
  if (force !== undefined) error.force = force;
  window.dispatchEvent(new ErrorEvent('error', { message: error.message, error }));
}

/** Reports a state that should not be, with the way that led to it. */
export function reportStack(
  message: string,
  { severity = SEVERITY.NONCRITICAL, tags = defaultTags }: Omit<ExceptionReport, 'err'> = {},
): void {
  reportException({ err: new Error(message), tags, severity, force: true });
}

/** `reportException` and `reportStack` as the library of client metrics takes them. */
export function makeExceptionReporter() {
  return {
    reportException,
    reportStack(
      message: string,
      options: { tags?: readonly string[]; exc_extra?: { severity?: Severity } } = {},
    ): void {
      reportStack(message, { tags: options.tags ?? [], severity: options.exc_extra?.severity });
    },
  };
}

/** Whether analytics has reported a failure that doesn't disturb the application. */
export function isHarmlessFailure(error: ExtendedError): boolean {
  return error.severity === SEVERITY.NONCRITICAL || error.severity === SEVERITY.OPERATIONAL;
}

export function conformErrorToExtendedError(thrown: unknown): ExtendedError {
  if (thrown instanceof Error) return thrown;
  if (thrown instanceof Event) return new Error(describeEvent(thrown));
  try {
    return new Error(JSON.stringify(thrown));
  } catch (error) {
    const reason = error instanceof Error ? error.message : String(error);
    return new Error(
      `failed to create actual error due to error type conversion failure: ${reason}`,
    );
  }
}

function describeEvent(event: Event): string {
  const pieces = [`[${event.constructor.name}]`, `type=${event.type}`];
  if (event instanceof ErrorEvent) {
    if (event.message) pieces.push(`message=${event.message}`);
    if (event.error) pieces.push(`error=${event.error}`);
  }
  const status: unknown = event.target && Reflect.get(event.target, 'status');
  if (status) pieces.push(`status=${status}`);
  return pieces.join(' ');
}
