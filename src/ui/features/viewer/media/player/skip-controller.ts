import type { Player } from './player.ts';

export interface PlayableRange {
  /** In seconds, as is the end. */
  start: number;
  end: number;
}

export type SkipDirection = 'forward' | 'backward';

/** Seconds for each press. */
const step = 10;
/** Milliseconds in which further presses add up. */
const gatherTime = 250;

/** Jumps back or on; presses that follow each other at once make one longer jump. */
export class SkipController {
  readonly #player: Player;
  readonly #direction: SkipDirection;
  readonly #onSkip: (seconds: number) => void;
  #presses = 0;
  #timer: ReturnType<typeof setTimeout> | undefined;

  /** @param onSkip hears how far it went, in whole seconds; 0 at the edge */
  constructor(player: Player, direction: SkipDirection, onSkip: (seconds: number) => void) {
    this.#player = player;
    this.#direction = direction;
    this.#onSkip = onSkip;
  }

  skipPlayer(range?: PlayableRange): void {
    clearTimeout(this.#timer);
    this.#presses += 1;
    this.#timer = setTimeout(() => this.#skip(range), gatherTime);
  }

  dispose(): void {
    clearTimeout(this.#timer);
  }

  #skip(range: PlayableRange | undefined): void {
    const player = this.#player;
    const distance = step * this.#presses;
    this.#presses = 0;
    if (player.isDisposed()) return;
    const before = player.currentTime() ?? 0;
    const duration = player.duration() ?? 0;
    const after =
      this.#direction === 'forward'
        ? Math.min(before + distance, duration, range?.end ?? duration)
        : Math.max(before - distance, 0, range?.start ?? 0);
    player.currentTime(after);
    if (after >= duration) player.pause();
    player.trigger('timeupdate');
    this.#onSkip(Math.round(Math.abs(after - before)));
  }
}

/** Seconds from the end that count as the end. */
const edge = 0.2;

export function isNearPlaybackEdge(
  player: Player,
  direction: SkipDirection,
  range?: PlayableRange,
): boolean {
  const time = player.currentTime() ?? 0;
  if (direction === 'backward') return player.paused() && time - (range?.start ?? 0) < edge;
  return (range?.end ?? player.duration() ?? 0) - time < edge;
}
