import type { LogRecord } from '#runtime/logging/log-record.ts';
import { withoutPlaces } from '#runtime/logging/without-places.ts';
import { SerialQueue } from '#runtime/storage/serial-queue.ts';
import type { LogSink } from './log-sink.ts';
import { toLogJson } from './record-text.ts';

export interface RemoteLogTransportOptions {
  send: (messages: string[]) => Promise<unknown>;
  /** The name under which the cloud keeps these lines. */
  logStream: string;
  environment: string;
  /** What the lines say of the user and the application; read anew for each line. */
  context: Readonly<Record<string, unknown>>;
}

/** Lines in one request. */
const CHUNK_SIZE = 200;
/** While the cloud can't be reached or nobody is signed in, only the newest lines are kept. */
const LINE_LIMIT = 5000;

/** Sends log lines to the cloud whenever it is flushed. */
export class RemoteLogTransport implements LogSink {
  private readonly options: RemoteLogTransportOptions;
  private readonly queue = new SerialQueue();
  /** Oldest first. */
  private lines: string[] = [];

  constructor(options: RemoteLogTransportOptions) {
    this.options = options;
  }

  log(records: readonly LogRecord[]): void {
    this.keep([...this.lines, ...records.map((record) => this.format(record))]);
  }

  /** Never fails: what can't be sent waits for the next time, or until somebody has signed in. */
  flush(): Promise<void> {
    return this.queue.add(async () => {
      // Only users may send lines, and each attempt without one would log that there is none.
      if (!this.options.context.account_id) return;
      const taken = this.lines;
      this.lines = [];
      while (taken.length > 0) {
        const messages = taken.slice(0, CHUNK_SIZE);
        try {
          await this.options.send(messages);
        } catch {
          // To log this would make the next lines that can't be sent.
          this.keep([...taken, ...this.lines]);
          return;
        }
        taken.splice(0, messages.length);
      }
    });
  }

  private keep(lines: string[]): void {
    this.lines = lines.slice(-LINE_LIMIT);
  }

  private format({ date, level, label, message, extra }: LogRecord): string {
    const { environment, logStream, context } = this.options;
    const { version, platform, account_id, team_id, sessionId } = context;
    const env = environment;
    const service = logStream;
    const tags = { env, service, version, platform, account_id, team_id, sessionId };
    return [
      // Some processes are linked by JSON, in which a date is a text.
      `[${new Date(date).toJSON()}]`,
      `[${level}]`,
      ...(label ? [`[${label}]`] : []),
      ...[message === undefined ? '' : message, ...extra]
        .map((value) => withoutPlaces(typeof value === 'string' ? value : toLogJson(value)))
        .filter(Boolean),
      ...Object.entries(tags).flatMap(([name, value]) => (value ? [`[${name}:${value}]`] : [])),
    ].join(' ');
  }
}
