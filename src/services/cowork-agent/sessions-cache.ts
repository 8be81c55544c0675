/*
 * Shares one promise of the list among all callers until it is invalidated. A version number tells
 * a finished request whether it is still current; an overtaken one drops its result or error and
 * follows the newer request.
 */
import type { CodingSessionRecord } from '#api/records/cowork.ts';
import { tagged } from '#runtime/logging/logger.ts';

const log = tagged('cowork-agent');

/** The cloud's list of sessions. Nobody gets one that is older than the last `invalidate` before the call. */
export class SessionsCache {
  readonly #fetch: () => Promise<CodingSessionRecord[]>;
  #cached: Promise<CodingSessionRecord[]> | undefined;
  #version = 0;
  /** Undefined while a list is on its way. */
  #fetchedAt: number | undefined;

  constructor(fetch: () => Promise<CodingSessionRecord[]>) {
    this.#fetch = fetch;
  }

  isOlderThan(milliseconds: number): boolean {
    // False while no time is known, so a list on its way isn't thrown away as too old.
    return this.#fetchedAt !== undefined && performance.now() - this.#fetchedAt > milliseconds;
  }

  get(): Promise<CodingSessionRecord[]> {
    this.#cached ??= this.#load();
    return this.#cached;
  }

  /**
   * Doesn't stop a running request, but makes it outdated.
   */
  invalidate(): void {
    this.#version += 1;
    this.#cached = undefined;
    log.debug(`Cache invalidated (version=${this.#version})`);
  }

  async #load(): Promise<CodingSessionRecord[]> {
    const version = this.#version;
    this.#fetchedAt = undefined;
    log.debug(`Fetching sessions (version=${version})`);
    try {
      const sessions = await this.#fetch();
      if (version === this.#version) {
        this.#fetchedAt = performance.now();
        return sessions;
      }
    } catch (error) {
      if (version === this.#version) {
        // A failure isn't kept: the next `get` tries again.
        this.#cached = undefined;
        throw error;
      }
    }
    const versions = `old=${version}, current=${this.#version}`;
    log.debug(`Discarding stale fetch (version=${versions}), re-fetching`);
    return this.get();
  }
}
