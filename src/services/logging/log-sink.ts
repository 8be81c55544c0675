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
  /** True for a sink that gets only lines which may leave the machine. */
  isRemote: boolean;
}
