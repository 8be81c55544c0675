/** One log line on its way to the logging service. Every value survives a structured copy. */
export interface LogRecord {
  message?: unknown;
  /** Object arguments of the call in order; errors in their serialized form. */
  extra: unknown[];
  date: Date;
  /** Name of the log type, such as "info". */
  level: string;
  /** Tag of the logger. */
  label: string;
  /** True: may leave the machine. Such lines carry no personal data. */
  remote?: boolean;
}
