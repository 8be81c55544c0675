import { isApiResponseError } from '#api/api-response-error.ts';
import { loadOnce } from '#runtime/load-once.ts';
import { Backoff } from '#runtime/retry-with-backoff.ts';
import { getTagFromErrorMessage } from './caller-id.ts';
import { createQEPEventEntries, type PersistentFields } from './event-entries.ts';
import { EventOutbox } from './event-outbox.ts';
import { type AnalyticsEvent, hasValidEventName, toPlainEvent } from './event-record.ts';
import type { QepPipelineMetrics } from './pipeline-metrics.ts';
import { PlatformSession } from './platform-session.ts';
import { reportException, reportStack, SEVERITY } from './report-exception.ts';
import { addEvents, type Transport } from './transport.ts';
import { UUID } from './uuid.ts';

export interface LogOptions {
  /** Takes along what waits, without further delay. */
  flush?: boolean | undefined;
  /** Called after each attempt that failed; the last time with false. Not after a reload. */
  onFailedToSendEvent?: ((willBeRetried: boolean) => void) | undefined;
}

export interface LoggerConfigs {
  /** Events that travel together. */
  maxBatchLength: number;
  /** Milliseconds that an event waits for others. */
  intervalMs: number;
  /** Events that wait at most. The oldest make room. */
  maxQueueLength: number;
}

export interface LoggerParameters {
  transport: Transport;
  metricsReporter: QepPipelineMetrics;
  /** Of the queue on disk. Pages that are open at the same time need different ones. */
  queueName: string;
}

/** Milliseconds between attempts while the cloud can't be reached. */
const retryFloorMs = 5000;
const retryCeilingMs = 5 * 60_000;

/** Brings events to the cloud, each of them once, however long that takes. */
export class Logger {
  readonly #transport: Transport;
  readonly #metrics: QepPipelineMetrics;
  readonly #queueName: string;
  readonly #session = new PlatformSession();
  readonly #backoff = new Backoff(retryFloorMs, retryCeilingMs);
  readonly #onFailed = new Map<number, (willBeRetried: boolean) => void>();
  #configs: LoggerConfigs = { maxBatchLength: 100, intervalMs: 5000, maxQueueLength: 5000 };
  readonly #openOutbox = loadOnce(() => EventOutbox.open(this.#queueName));
  #timer: ReturnType<typeof setTimeout> | undefined;
  #isSending = false;

  constructor({ transport, metricsReporter, queueName }: LoggerParameters) {
    this.#transport = transport;
    this.#metrics = metricsReporter;
    this.#queueName = queueName;
    // What the page before this one left behind.
    this.#sendAfter(this.#configs.intervalMs);
  }

  updateConfigs(configs: Partial<LoggerConfigs>): void {
    this.#configs = { ...this.#configs, ...configs };
  }

  /** The session of the latest event; looking at it doesn't extend it. */
  peekSession(): ReturnType<PlatformSession['peek']> {
    return this.#session.peek();
  }

  /** Resolves when the event is on disk. Never fails. */
  async add(
    event: AnalyticsEvent,
    { flush, onFailedToSendEvent }: LogOptions,
    fields: PersistentFields,
  ): Promise<void> {
    const ts = Date.now();
    const sessionId = this.#session.extend(ts);
    if (!hasValidEventName(event)) {
      reportStack('Event without a class, action or object');
      this.#metrics.recordEventsDropped(1, { reason: 'invalid' });
      onFailedToSendEvent?.(false);
      return;
    }
    try {
      const outbox = await this.#openOutbox();
      const queued = { payload: toPlainEvent(event), ts, sessionId };
      const { id, length } = await outbox.add({ event: queued, fields });
      if (onFailedToSendEvent) this.#onFailed.set(id, onFailedToSendEvent);
      this.#metrics.recordQueueSize(length);
      await this.#dropExcess(outbox, length - this.#configs.maxQueueLength);
    } catch (err) {
      reportException({ err, severity: SEVERITY.OPERATIONAL });
      this.#metrics.recordEventsDropped(1, { reason: 'storage' });
      onFailedToSendEvent?.(false);
    }
    if (flush) void this.#send();
    else this.#sendAfter(this.#configs.intervalMs);
  }

  async #dropExcess(outbox: EventOutbox, excess: number): Promise<void> {
    if (excess <= 0) return;
    const ids = await outbox.dropOldest(excess);
    this.#metrics.recordEventsDropped(ids.length, { reason: 'full' });
    this.#tellFailure(ids, false);
  }

  #sendAfter(delayMs: number): void {
    this.#timer ??= setTimeout(() => {
      // Else a timer that fires during a long request would be taken for one that is still to come.
      this.#timer = undefined;
      void this.#send();
    }, delayMs);
  }

  #stopTimer(): void {
    clearTimeout(this.#timer);
    this.#timer = undefined;
  }

  async #send(): Promise<void> {
    if (this.#isSending) return this.#sendAfter(this.#configs.intervalMs);
    this.#isSending = true;
    this.#stopTimer();
    try {
      // After a reload the former page may still be at it.
      await navigator.locks.request(this.#queueName, () => this.#sendAll());
      this.#backoff.reset();
    } catch {
      // Counted where it happened. An endpoint that is down is nothing to report each time, and what
      // the user does meanwhile doesn't hurry it.
      this.#stopTimer();
      this.#sendAfter(this.#backoff.millis);
      this.#backoff.stepUp();
    } finally {
      this.#isSending = false;
    }
  }

  /** Fails when the rest has to wait. */
  async #sendAll(): Promise<void> {
    const outbox = await this.#openOutbox();
    for (;;) {
      const batch = await outbox.nextBatch(this.#configs.maxBatchLength, (events, fields) =>
        createQEPEventEntries(events, fields, { requestId: UUID.v4() }, window),
      );
      if (!batch) return;
      const { entry, ids, key } = batch;
      this.#metrics.recordRequestsAttempts(1);
      this.#metrics.recordRequestsEvents(ids.length);
      const timer = this.#metrics.createSendEventsTimer();
      try {
        await addEvents([entry], this.#transport);
        this.#metrics.recordRequestsSuccess(1);
        this.#metrics.recordEventsSent(ids.length);
      } catch (error) {
        const message = error instanceof Error ? error.message : String(error);
        this.#metrics.recordRequestsFailed(1, { error: getTagFromErrorMessage(message) });
        const willBeRetried = !isRefusedForGood(error);
        this.#tellFailure(ids, willBeRetried);
        if (willBeRetried) throw error;
        this.#metrics.recordEventsDropped(ids.length, { reason: 'refused' });
      } finally {
        timer.record();
      }
      await outbox.removeBatch(key);
      for (const id of ids) this.#onFailed.delete(id);
    }
  }

  #tellFailure(ids: readonly number[], willBeRetried: boolean): void {
    for (const id of ids) {
      this.#onFailed.get(id)?.(willBeRetried);
      if (!willBeRetried) this.#onFailed.delete(id);
    }
  }
}

/** Whether the cloud would refuse the same batch again, whenever it comes. */
function isRefusedForGood(error: unknown): boolean {
  if (!isApiResponseError(error)) return false;
  const { status } = error;
  // Nobody signed in, too slow, too many requests: all of that passes.
  return status >= 400 && status < 500 && ![401, 403, 408, 429].includes(status);
}
