import { cloudHosts } from '#api/cloud-hosts.ts';
import { answerLimits, limitAnswer } from '#api/limited-answer.ts';
import { isRecord } from '#mesh/is-record.ts';
import { Backoff } from '#runtime/retry-with-backoff.ts';
import { compareZeltRevisions, type ZeltChannelId, type ZeltChannelState } from './zelt-channel.ts';

export interface ZeltSignalClientOptions {
  log: (text: string) => void;
  zeltOrigin: string;
  /** The channels themselves, not copies: their revisions and tokens advance in place. */
  signedChannelStates: readonly ZeltChannelState[];
  /** Gets the channels that have moved, outside the handling of the response. */
  updateCallback: (channels: ZeltChannelState[]) => Promise<unknown>;
  /**
   * Gets the channels that the server no longer takes. Nothing is asked until the owner has called
   * `clearAndUpdateStates`; when this fails, it is called again.
   */
  refreshCallback: (invalidChannels: ZeltChannelId[]) => Promise<unknown>;
}

/** Milliseconds. The server answers earlier, also when nothing has happened. */
const requestLimitMs = 120_000;
const smallestRetryDelayMs = 1000;
const largestRetryDelayMs = 60_000;

/**
 * Asks the notification service which channels have moved, again and again. The service holds each
 * request until one has, so there is only one at a time. Never fails to its owner.
 */
export class ZeltSignalClient {
  readonly #options: ZeltSignalClientOptions;
  readonly #address: string;
  readonly #backoff = new Backoff(smallestRetryDelayMs, largestRetryDelayMs);
  #channels = new Map<string, ZeltChannelState>();
  #isStarted = false;
  /** Set once the channels have been replaced: a response may then still name dropped ones. */
  #ignoresExtraChannels = false;
  #minimumGapMs = 5000;
  /** On a clock that nobody sets, so that no poll waits for an hour to come again. */
  #lastTrigger = Number.NEGATIVE_INFINITY;
  #timer: ReturnType<typeof setTimeout> | undefined;
  #request: AbortController | undefined;

  constructor(options: ZeltSignalClientOptions) {
    this.#options = options;
    this.#address = `${originFor(options.zeltOrigin)}/2/notify/subscribe`;
    this.updateStates(options.signedChannelStates, false);
  }

  get started(): boolean {
    return this.#isStarted;
  }

  start(): void {
    if (this.#isStarted) return;
    this.#isStarted = true;
    this.#options.log('Start listening to Zelt notifications.');
    void this.#poll();
  }

  stop(): void {
    if (!this.#isStarted) return;
    this.#isStarted = false;
    this.#options.log('Stop listening to Zelt notifications.');
    this.#cancel();
  }

  findState(id: ZeltChannelId): ZeltChannelState | undefined {
    return this.#channels.get(keyOf(id));
  }

  /** Adds channels and takes newer revisions. A new channel is asked about at once. */
  updateStates(states: readonly ZeltChannelState[], shouldRetrigger = true): void {
    let hasNew = false;
    for (const state of states) {
      const known = this.findState(state.channel_id);
      if (!known) {
        this.#channels.set(keyOf(state.channel_id), state);
        hasNew = true;
      } else if (compareZeltRevisions(state.revision, known.revision) >= 0) {
        known.revision = state.revision;
        known.token = state.token;
      }
    }
    if (!shouldRetrigger || !hasNew) return;
    this.#cancel();
    this.#trigger();
  }

  clearAndUpdateStates(states: readonly ZeltChannelState[]): void {
    this.#ignoresExtraChannels = true;
    this.#channels = new Map();
    this.updateStates(states);
  }

  /** The shortest time between two polls, from now on. */
  setSuccessMinimumDelay(seconds = 5): void {
    this.#minimumGapMs = seconds * 1000;
    this.#lastTrigger = performance.now();
  }

  async #poll(): Promise<void> {
    if (this.#request) return;
    const startedAt = performance.now();
    const request = new AbortController();
    this.#request = request;
    this.#options.log(`Calling zelt long poll to ${this.#address}`);
    const limit = setTimeout(() => request.abort(new Error('No answer in time')), requestLimitMs);
    let failure: string | undefined;
    let body: unknown;
    try {
      const response = await fetch(this.#address, {
        method: 'POST',
        headers: { 'Content-Type': 'application/json; charset=utf-8' },
        credentials: 'include',
        body: JSON.stringify({ channel_states: [...this.#channels.values()] }),
        signal: request.signal,
      });
      body = await this.#readBody(response);
      if (!response.ok) failure = `${response.statusText} (${response.status})`;
    } catch (error) {
      failure = `[thrown] [${error}]`;
    } finally {
      clearTimeout(limit);
    }
    // Cancelled: another one has taken its place, or nobody wants to know any more.
    if (this.#request !== request) return;
    this.#request = undefined;
    const elapsed = Math.round(performance.now() - startedAt).toLocaleString('en-US');
    if (failure === undefined) {
      this.#options.log(`Zelt long poll succeeded (${elapsed}ms)`);
      this.#handleSuccess(body);
    } else {
      this.#backoff.stepUp();
      const delay = `${this.#backoff.millis}ms`;
      this.#options.log(
        `Zelt long poll failed (${elapsed}ms): error=${failure}; retrying after ${delay}.`,
      );
      this.#schedule(this.#backoff.millis);
    }
  }

  async #readBody(response: Response): Promise<unknown> {
    const text = await limitAnswer(response, answerLimits.short).text();
    try {
      return JSON.parse(text);
    } catch (error) {
      this.#options.log(`Warning: failed to parse response body json: ${error}`);
      this.#options.log(`Response: ${JSON.stringify({ status: response.status })}`);
      return undefined;
    }
  }

  #handleSuccess(body: unknown): void {
    try {
      if (!isRecord(body)) throw new Error('The body is no record');
      const changed = this.#takeChanges(body.channel_states);
      if (changed.length > 0) this.#deliver(changed);
      const invalid = Array.isArray(body.invalid_channels) ? body.invalid_channels : [];
      if (invalid.length > 0) {
        this.#refresh(invalid.filter(isChannelId));
        return;
      }
    } catch (error) {
      this.#options.log(`Failed to handle poll data: ${error}`);
    }
    this.#trigger();
  }

  /** Advances the channels that have moved and gives them. */
  #takeChanges(states: unknown): ZeltChannelState[] {
    const changes = (Array.isArray(states) ? states : []).flatMap((state: unknown) => {
      if (!isChannelState(state)) throw new Error('A channel has no id, revision or token');
      const known = this.findState(state.channel_id);
      if (!known && !this.#ignoresExtraChannels) {
        throw new Error(`Unknown channel ${state.channel_id.unique_id}`);
      }
      if (!known || compareZeltRevisions(state.revision, known.revision) <= 0) return [];
      return [{ known, state }];
    });
    return changes.map(({ known, state }) => {
      known.revision = state.revision;
      known.token = state.token;
      return known;
    });
  }

  #deliver(channels: ZeltChannelState[]): void {
    setTimeout(() => {
      if (!this.#isStarted) return;
      this.#options.updateCallback(channels).catch((error: unknown) => {
        this.#options.log(`Error from zelt updateCallback ${error}`);
      });
    }, 1);
  }

  #refresh(invalid: ZeltChannelId[]): void {
    const names = invalid.map((id) => id.unique_id).join(', ');
    this.#options.log(`Refreshing zelt channels: invalid channels ${names}`);
    this.#options.refreshCallback(invalid).catch((error: unknown) => {
      this.#options.log(`Warning: Failed to refresh zelt data: ${error}`);
      // Left alone, the owner would hear of nothing for as long as the application runs.
      this.#backoff.stepUp();
      this.#schedule(this.#backoff.millis, () => this.#refresh(invalid));
    });
  }

  /** Polls again as soon as the smallest gap between two polls allows. */
  #trigger(): void {
    const now = performance.now();
    const delay = Math.max(0, this.#minimumGapMs - (now - this.#lastTrigger));
    this.#lastTrigger = now;
    this.#backoff.reset();
    this.#schedule(delay);
  }

  #schedule(delayMs: number, run: () => unknown = () => this.#poll()): void {
    clearTimeout(this.#timer);
    if (this.#isStarted) this.#timer = setTimeout(run, delayMs);
  }

  #cancel(): void {
    clearTimeout(this.#timer);
    this.#request?.abort();
    this.#request = undefined;
  }
}

/**
 * Channels carry signed tokens, so they travel encrypted, to the usual port. Only the cloud that this
 * installation is configured for may be one on this machine, without encryption.
 */
function originFor(origin: string): string {
  const { protocol, hostname, origin: exact } = new URL(origin);
  const isLocalCloud = protocol === 'http:' && exact === cloudHosts().api;
  return isLocalCloud ? exact : `https://${hostname}`;
}

function keyOf({ app_id, unique_id }: ZeltChannelId): string {
  return JSON.stringify({ app_id, unique_id });
}

function isChannelId(value: unknown): value is ZeltChannelId {
  return isRecord(value) && typeof value.app_id === 'string' && typeof value.unique_id === 'string';
}

function isChannelState(value: unknown): value is ZeltChannelState {
  return (
    isRecord(value) &&
    isChannelId(value.channel_id) &&
    typeof value.revision === 'string' &&
    typeof value.token === 'string'
  );
}
