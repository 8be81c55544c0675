import { tagged } from '#runtime/logging/logger.ts';
import { createMetrics } from '#runtime/metrics/metrics.ts';
import type { AppTag, ProcessKind } from './error-report.ts';
import { isErrorIgnored } from './ignore-patterns.ts';

export interface CrashOptions {
  workerName?: string;
  /** Pattern of the page's route. */
  path?: string;
  /** Counts it even if it is no fault of the application. */
  neverIgnore?: boolean;
}

const log = tagged('crash-free-rate');
const metrics = createMetrics('crash_free_rate');

/** Who has crashed since the last start of a session. */
const crashed = new Set<string>();

/** The cloud sets crashes against sessions: the share of those without one shows how stable we are. */
export function recordCrash(
  app: AppTag,
  process: ProcessKind,
  error: Error | undefined,
  { workerName, path, neverIgnore = false }: CrashOptions = {},
): void {
  const origin = { app, process, workerName, path };
  if (!neverIgnore && isErrorIgnored(error)) {
    log.infoRemoteNoPii('Error ignored due to matching ignore pattern', error, origin);
    return;
  }
  const key = [app, process, workerName].join(':');
  const firstCrashThisSession = !crashed.has(key);
  crashed.add(key);
  log.errorRemoteNoPii('Fatal error/Crash recorded', error, { ...origin, firstCrashThisSession });
  metrics.recordCountRemote('crash', 1, {
    app,
    firstCrashThisSession,
    process,
    path: path ?? 'none',
    ...(workerName !== undefined && { workerName }),
  });
}

/** A process, a worker or a session of the interface begins. */
export function recordSessionStart(app: AppTag, process: ProcessKind, workerName?: string): void {
  crashed.clear();
  const tags = { app, process, ...(workerName !== undefined && { workerName }) };
  metrics.recordCountRemote('session_start', 1, tags);
}

/** A session of the interface ends. */
export function recordSessionFinished(app: AppTag, process: ProcessKind): void {
  metrics.recordCountRemote('session_finished', 1, { app, process });
}
