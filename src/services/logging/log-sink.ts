import type { LogRecord } from '#runtime/logging/log-record.ts';

/** Somewhere that log lines go. */
export interface LogSink {
  log(records: readonly LogRecord[]): void;
  /** Sends the lines that it still holds. */
  flush?(): Promise<void>;
  /** Lets the user save what it has. */
  exportLogs?(): Promise<void>;
}

export interface LogSinkEntry {
  sink: LogSink;
  /** Number of the least urgent level that it gets. */
  level: number;
  /** It gets only lines that may leave the machine. */
  isRemote: boolean;
}
