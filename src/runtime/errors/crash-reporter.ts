import type { MetricTags } from '#runtime/metrics/metric-record.ts';

type TagValue = MetricTags[string];

/** Goes with what is captured while it is open. */
export interface CrashScope {
  setTag(key: string, value: TagValue): void;
  /** A named record. */
  setContext(name: string, context: Readonly<Record<string, unknown>>): void;
  setExtra(name: string, value: unknown): void;
}

export interface CaptureDetails {
  tags?: Readonly<MetricTags>;
  extra?: Readonly<Record<string, unknown>>;
}

export type CrashLevel = 'error' | 'warning' | 'info';

/** A client that tells the makers of failures. */
export interface CrashReporterClient {
  /** Opens a scope while the function runs; it may not be asynchronous. */
  withScope<Result>(run: (scope: CrashScope) => Result): Result;
  /** Goes with all reports from now on. */
  setTag(key: string, value: TagValue): void;
  /** The client that captures; absent when it has ended. */
  getClient(): CrashCapture | undefined;
}

export interface CrashCapture {
  captureException(error: Error, details?: CaptureDetails): void;
  captureMessage(message: string, level?: CrashLevel, details?: CaptureDetails): void;
  setUser(user: Readonly<Record<string, string | undefined>> | undefined): void;
}

let client: CrashReporterClient | undefined;

/** Each process calls it at its start. */
export function setCrashReporterClient(newClient: CrashReporterClient): void {
  client = newClient;
}

export function hasCrashReporterClient(): boolean {
  return client !== undefined;
}

/** The crash reporter of this process. Every call fails as long as none was set. */
export const crashReporterClient: Omit<CrashReporterClient, 'getClient'> & CrashCapture = {
  withScope: (run) => front().withScope(run),
  setTag: (key, value) => front().setTag(key, value),
  captureException: (error, details) => capture().captureException(error, details),
  captureMessage: (message, level, details) => capture().captureMessage(message, level, details),
  setUser: (user) => capture().setUser(user),
};

function front(): CrashReporterClient {
  if (!client) throw new Error('The crash reporter of this process must be provided first');
  return client;
}

function capture(): CrashCapture {
  const active = front().getClient();
  if (!active) throw new Error('The crash reporter of this process has no valid client');
  return active;
}
