import { tagged } from '#runtime/logging/logger.ts';
import type { ErrorReport } from './error-report.ts';

/** The ways of error reports to the windows. */
export const errorChannels = {
  /** Type of the message that a worker posts to the main process: a `WorkerErrorMessage`. */
  WORKER_ERROR: 'error:worker-to-main',
  /** Channel from the main process to each window's page. Its only value is the report. */
  BROADCAST_ERROR: 'error:main-to-renderer',
} as const;

export interface WorkerErrorMessage {
  type: typeof errorChannels.WORKER_ERROR;
  workerName: string;
  error: ErrorReport;
}

/** What the main process needs of the host to reach every window. */
export interface OpenWindows {
  all(): readonly {
    isDestroyed(): boolean;
    readonly page?: { send(channel: string, ...values: unknown[]): void };
  }[];
}

const log = tagged('error-broadcaster');

export function broadcastErrorToWindows(windows: OpenWindows, report: ErrorReport): void {
  for (const window of windows.all()) {
    if (window.isDestroyed()) continue;
    try {
      window.page?.send(errorChannels.BROADCAST_ERROR, report);
    } catch (error) {
      log.errorRemoteNoPii('Failed to send error to renderer', error);
    }
  }
}
