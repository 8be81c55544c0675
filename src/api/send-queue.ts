import { buildSettings } from '#runtime/build-settings.ts';
import { coalesceRuns } from '#runtime/coalesce-runs.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { Backoff } from '#runtime/retry-with-backoff.ts';
import { isApiResponseError } from './api-response-error.ts';

const log = tagged('send-queue');

/**
 * Brings changes to the cloud. Whoever changes something names it, and `send` brings its present state
 * there: one call at a time for each thing, so many quick changes cost two. What fails is sent again until
 * the cloud takes it. The changes themselves are the owner's, who keeps them on the disk until then.
 */
export class SendQueue {
  readonly #send: (key: string) => Promise<void>;
  readonly #runs = new Map<string, () => Promise<void>>();
  /** What the cloud doesn't have yet. Each change has an entry of its own. */
  readonly #unsent = new Map<string, { status: 'due' | 'failed' | 'refused' }>();
  #backoff = createBackoff();
  #retry: ReturnType<typeof setTimeout> | undefined;

  constructor(send: (key: string) => Promise<void>) {
    this.#send = send;
  }

  /** Has it sent, whatever becomes of it. */
  add(key: string): void {
    this.send(key).catch(() => {});
  }

  /**
   * Settles as the call does that begins now or next. After a failure it is sent again all the same. What
   * the cloud has refused waits for the next change, or for `sendAll`.
   */
  send(key: string): Promise<void> {
    this.#unsent.set(key, { status: 'due' });
    const run = this.#runs.get(key) ?? coalesceRuns(() => this.#run(key));
    this.#runs.set(key, run);
    return run();
  }

  /** Tries everything at once, and tells what the cloud hasn't taken. */
  async sendAll(): Promise<string[]> {
    await Promise.allSettled([...this.#unsent.keys()].map((key) => this.send(key)));
    return [...this.#unsent.keys()];
  }

  /** The cloud has answered somebody else: what waits for it is sent at once. */
  noteCloudIsBack(): void {
    this.#backoff.reset();
    if (this.#retry) this.#sendAgain();
  }

  /** Forgets everything. What is under way runs to its end. */
  clear(): void {
    clearTimeout(this.#retry);
    this.#retry = undefined;
    this.#backoff.reset();
    this.#unsent.clear();
    this.#runs.clear();
  }

  async #run(key: string): Promise<void> {
    const change = this.#unsent.get(key);
    try {
      await this.#send(key);
      if (this.#unsent.get(key) === change) this.#unsent.delete(key);
      this.noteCloudIsBack();
    } catch (error) {
      log.warnRemoteNoPii('The cloud has not taken a change', error);
      if (change && this.#unsent.has(key)) {
        change.status = isRefusal(error) ? 'refused' : 'failed';
        if (change.status === 'failed') this.#sendLater();
      }
      throw error;
    }
  }

  #sendLater(): void {
    this.#retry ??= setTimeout(() => {
      this.#backoff.stepUp();
      this.#sendAgain();
    }, this.#backoff.millis);
  }

  #sendAgain(): void {
    clearTimeout(this.#retry);
    this.#retry = undefined;
    for (const [key, { status }] of this.#unsent) if (status === 'failed') this.add(key);
  }
}

const createBackoff = () =>
  new Backoff(buildSettings.resendDelayMs, buildSettings.longestResendDelayMs);

/** Statuses that pass by themselves: signed out, too slow, too much at once. */
const passingStatuses: readonly number[] = [401, 408, 429];

/** The cloud has understood what it was asked for, and will say the same again. */
export function isRefusal(error: unknown): boolean {
  return (
    isApiResponseError(error) &&
    error.status >= 400 &&
    error.status < 500 &&
    !passingStatuses.includes(error.status)
  );
}
