import { useEffect, useReducer } from 'react';
import type { Player } from './player.ts';

export type PlayerHandlers = Readonly<Record<string, (event: unknown) => void>>;

/** Gives what takes all of them away again. */
export function bindPlayerEvents(
  player: Player,
  handlers: PlayerHandlers,
  once = false,
): () => void {
  const entries = Object.entries(handlers);
  for (const [name, handler] of entries) {
    if (once) player.one(name, handler);
    else player.on(name, handler);
  }
  return () => {
    if (player.isDisposed()) return;
    for (const [name, handler] of entries) player.off(name, handler);
  };
}

/** Reads something of the player, again with each of the events. Keep the list of them the same. */
export function usePlayerValue<Value>(
  player: Player,
  events: readonly string[],
  read: (player: Player) => Value,
): Value {
  const [, drawAgain] = useReducer((count: number) => count + 1, 0);
  useEffect(() => {
    const handlers = Object.fromEntries(events.map((name) => [name, drawAgain]));
    return bindPlayerEvents(player, handlers);
  }, [player, events]);
  return read(player);
}

const lengthEvents = ['loadedmetadata', 'durationchange'];

/** A recording that is loaded again, as after a lost connection, is as long as before. */
const lastLengths = new WeakMap<Player, number>();

/** Seconds; undefined until it's known. */
export function useMediaDuration(player: Player): number | undefined {
  return usePlayerValue(player, lengthEvents, () => {
    const duration = player.readyState() > 0 ? player.duration() : undefined;
    if (duration && Number.isFinite(duration)) lastLengths.set(player, duration);
    return lastLengths.get(player);
  });
}

/** Browsers that record leave the length out, and without one nobody can go to a place. The cloud has measured it. */
export function useMeasuredLength(player: Player, seconds: number | undefined): void {
  useEffect(() => {
    if (!seconds) return;
    const tell = () => {
      if (player.duration() === Number.POSITIVE_INFINITY) player.duration(seconds);
    };
    tell();
    return bindPlayerEvents(player, { loadedmetadata: tell, durationchange: tell });
  }, [player, seconds]);
}
