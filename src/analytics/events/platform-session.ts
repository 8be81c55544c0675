import { UUID } from './uuid.ts';

/** After so long without an event the next one begins a new session. */
const idleLimitMs = 30 * 60_000;

/** Groups the events of a page that follow each other, whatever they are about. */
export class PlatformSession {
  #id = UUID.v4();
  #lastEventAt = Date.now();

  /** The session that an event of this moment belongs to. */
  extend(now: number): string {
    if (now - this.#lastEventAt > idleLimitMs) this.#id = UUID.v4();
    this.#lastEventAt = now;
    return this.#id;
  }

  peek(): { id: string; lastEventAt: number } {
    return { id: this.#id, lastEventAt: this.#lastEventAt };
  }
}
