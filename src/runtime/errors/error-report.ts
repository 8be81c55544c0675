import type { SerializedError } from '#mesh/errors.ts';

/**
 * How bad a failure is. "fatal": the application can't go on as usual. "nonFatal": it does with
 * less. "logOnly": nobody but developers needs to know.
 */
export type ErrorSeverity = 'fatal' | 'nonFatal' | 'logOnly';

/** The desktop application, its browser extension, or the web page of the same interface. */
export type AppTag = 'pelloc' | 'orlet' | 'web' | 'unknown';

export type ProcessKind =
  'main' | 'renderer' | 'renderer-launcher' | 'worker' | 'background' | 'popup' | 'web' | 'unknown';

/** Where a failure happened, as its report says it. */
export interface ErrorOrigin {
  app: AppTag;
  process: ProcessKind;
  /** Name of the worker, in workers. */
  workerName?: string;
  /** In pages: the pattern of the route, such as "/stacks/:shareId". */
  path?: string;
  [field: string]: unknown;
}

/** A failure on its way to the windows. Survives a structured copy. */
export interface ErrorReport {
  severity: ErrorSeverity;
  error: SerializedError;
  /** Text for the user, in their language. */
  message?: string;
  context: ErrorOrigin;
  /** Milliseconds since 1970. */
  timestamp: number;
}
