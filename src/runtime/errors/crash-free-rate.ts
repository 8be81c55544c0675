import type { AppTag, ProcessKind } from './error-report.ts';

export interface CrashOptions {
  workerName?: string;
  /** Pattern of the page's route. */
  path?: string;
  /** Counts it even if it is no fault of the application. */
  neverIgnore?: boolean;
}

export function recordCrash(
  _app: AppTag,
  _process: ProcessKind,
  _error: Error | undefined,
  _options: CrashOptions = {},
): void {}

/** A process, a worker or a session of the interface begins. */
export function recordSessionStart(
  _app: AppTag,
  _process: ProcessKind,
  _workerName?: string,
): void {}

/** A session of the interface ends. */
export function recordSessionFinished(_app: AppTag, _process: ProcessKind): void {}
