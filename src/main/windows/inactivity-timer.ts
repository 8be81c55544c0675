import type { HostWindow } from '#host/host.ts';

/** Milliseconds without the focus after which a window counts as left. */
export const inactivityTimeMs = 300_000;

/** Tells once that the user has left a window for long. */
export class InactivityTimer {
  readonly #window: HostWindow;
  readonly #onInactivity: () => void;
  #timer: NodeJS.Timeout | undefined;
  /** Monotonic milliseconds. */
  #lastActiveTime: number | undefined;

  constructor(window: HostWindow, onInactivity: () => void) {
    this.#window = window;
    this.#onInactivity = onInactivity;
  }

  /** The user left the window just now. */
  start(): void {
    this.stop();
    this.#lastActiveTime = performance.now();
    this.#timer = setTimeout(() => {
      if (this.#window.isDestroyed()) this.stop();
      else if (!this.#window.isFocused()) this.#onInactivity();
    }, inactivityTimeMs);
  }

  stop(): void {
    clearTimeout(this.#timer);
    this.#timer = undefined;
    this.#lastActiveTime = undefined;
  }

  /** 0 while the user is there. */
  getTimeSinceActiveMs(): number {
    return this.#lastActiveTime === undefined ? 0 : performance.now() - this.#lastActiveTime;
  }
}
