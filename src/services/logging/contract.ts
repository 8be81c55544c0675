import type { LogRecord } from '#runtime/logging/log-record.ts';

/** Takes the log lines of every process to the log files and, where allowed, to the cloud. */
export interface LoggingService {
  transport(records: LogRecord[]): void;
  /** Threshold for console output: see the level numbers of the logger. */
  getConsoleLogLevel(): number;
  /**
   * Lets the user save the log files as one archive. Resolves when that is done, was cancelled or has
   * failed, which the user is told.
   */
  exportLogs(): Promise<void>;
  /** Resolves when everything has been written or sent that was taken before. */
  flush(): Promise<void>;
}

declare module '#mesh/services.ts' {
  interface Services {
    logging: LoggingService;
  }
}
