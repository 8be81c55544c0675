import type { CodingSessionRecord } from '#api/records/cowork.ts';
import { tagged } from '#runtime/logging/logger.ts';

const log = tagged('cowork-agent');

/** The cloud's list of sessions. Nobody gets one that is older than the last `invalidate` before the call. */
export class SessionsCache {
  readonly #fetch: () => Promise<CodingSessionRecord[]>;
  #cached: Promise<CodingSessionRecord[]> | undefined;
  #version = 0;
  #fetchedAt = Number.NEGATIVE_INFINITY;

  constructor(fetch: () => Promise<CodingSessionRecord[]>) {
    this.#fetch = fetch;
  }

  /** Milliseconds since the list was read. */
  get age(): number {
    return performance.now() - this.#fetchedAt;
  }

  get(): Promise<CodingSessionRecord[]> {
    this.#cached ??= this.#load();
    return this.#cached;
  }

  invalidate(): void {
    this.#version += 1;
    this.#cached = undefined;
    void log.debug(`Cache invalidated (version=${this.#version})`);
  }

  async #load(): Promise<CodingSessionRecord[]> {
    const version = this.#version;
    void log.debug(`Fetching sessions (version=${version})`);
    try {
      const sessions = await this.#fetch();
      if (version === this.#version) {
        this.#fetchedAt = performance.now();
        return sessions;
      }
    } catch (error) {
      if (version === this.#version) {
        this.#cached = undefined;
        throw error;
      }
    }
    const versions = `old=${version}, current=${this.#version}`;
    void log.debug(`Discarding stale fetch (version=${versions}), re-fetching`);
    return this.get();
  }
}
