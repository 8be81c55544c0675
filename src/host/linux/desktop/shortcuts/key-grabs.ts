import { isDeepStrictEqual } from 'node:util';
import type { ShortcutResult } from '../../../host.ts';
import {
  type X11Connection,
  X11Error,
  type X11Event,
  x11ErrorCodes,
} from '../../x11/connection.ts';
import { type Accelerator, acceleratorLabel } from '../keyboard/accelerator.ts';
import { type KeyboardMap, type KeyPlace, readKeyboardMap } from '../keyboard/keyboard-map.ts';

export interface KeyGrabs {
  take(accelerator: Accelerator): Promise<ShortcutResult>;
  /** By their labels, which are the same for all spellings of a combination. */
  giveBack(labels: readonly string[]): void;
}

interface Grab {
  accelerator: Accelerator;
  /** What we took from the display; absent while the keyboard has no such key. */
  place?: KeyPlace;
}

/** A held key repeats as a release and a press at once; no finger is that fast. */
const repeatPauseMs = 5;
const allModifierBits = 0xff;
const now = 0;
/**
 * No other program gets a key while the keyboard is held. So it goes on when nobody has shown for a while that the
 * shortcut's work is still being done, as when the application hangs, and in any case after the second time: right
 * after the start on a busy machine, a window may take that long to come.
 */
const holdTimes = { silenceMs: 2000, totalMs: 6000 } as const;
/** What `AllowEvents` does with a keyboard that stands still: up to the next key, or that key for its window. */
const keyboardModes = { next: 4, replay: 5 } as const;

/**
 * Takes keys from all windows. With each of them the display stops the keyboard, and keeps what is typed
 * until we let it go on: a window that was called up gets the letters that came too early. Runs where nothing
 * else can keep it waiting, or the whole desktop would wait, too.
 *
 * @param pressed gets the label of a combination, and what to call now and then while its work is being done. The
 * keyboard goes on when its answer has settled.
 */
export function createKeyGrabs(
  connection: X11Connection,
  pressed: (label: string, isWorking: () => void) => Promise<void>,
): KeyGrabs {
  const { root } = connection;
  const grabs = new Map<string, Grab>();
  let keyboard: KeyboardMap | undefined;
  let lastWork: Promise<unknown> = Promise.resolve();

  /** Keys are taken and given back in the order of the calls. */
  function inTurn<Result>(task: () => Result | Promise<Result>): Promise<Result> {
    const result = lastWork.then(task);
    lastWork = result.catch(() => undefined);
    return result;
  }

  async function grabKeys(grab: Grab, map: KeyboardMap): Promise<ShortcutResult> {
    const place = map.locate(grab.accelerator);
    if (!place) return 'not on this keyboard';
    const { keycode, modifiers, locks } = place;
    grab.place = place;
    const results = await Promise.allSettled(
      locks.map((lock) => connection.call('GrabKey', root, 0, modifiers | lock, keycode, 1, 0)),
    );
    const failure = results.find((result) => result.status === 'rejected');
    if (!failure) return 'registered';
    release(grab);
    const isTaken =
      failure.reason instanceof X11Error && failure.reason.code === x11ErrorCodes.access;
    return isTaken ? 'taken' : 'not available';
  }

  function release(grab: Grab | undefined) {
    if (!grab?.place) return;
    const { keycode, modifiers, locks } = grab.place;
    delete grab.place;
    for (const lock of locks) connection.send('UngrabKey', root, keycode, modifiers | lock);
  }

  function drop(label: string) {
    release(grabs.get(label));
    grabs.delete(label);
  }

  /** Those whose keys these are. */
  function findLabels(keycode: number, state: number): string[] {
    return [...grabs].flatMap(([label, { place }]) => {
      if (place?.keycode !== keycode) return [];
      const locks = place.locks.reduce((all, lock) => all | lock, 0);
      return (state & allModifierBits & ~locks) === place.modifiers ? [label] : [];
    });
  }

  const goOn = (mode: number) => connection.send('AllowEvents', mode, now);
  const letGo = () => connection.send('UngrabKeyboard', now);
  const releasedAt = new Map<number, number>();
  let isWorking = false;
  /** The key of the last shortcut, while a finger is on it. */
  let keyDown: number | undefined;
  /** Pressed before the shortcut was let go: quick fingers type on. */
  let early: X11Event | undefined;

  function press(event: X11Event) {
    const keycode = Number(event.keycode);
    const labels = findLabels(keycode, Number(event.buttons));
    const pauseMs = Number(event.time) - (releasedAt.get(keycode) ?? Number.NEGATIVE_INFINITY);
    if (labels.length > 0 && pauseMs < repeatPauseMs) {
      keyDown = keycode;
      goOn(keyboardModes.next);
    } else if (isWorking) early = event;
    else if (labels.length === 0) {
      keyDown = undefined;
      goOn(keyboardModes.replay);
    } else {
      keyDown = keycode;
      void work(labels);
    }
  }

  async function work(labels: readonly string[]) {
    isWorking = true;
    // The keyboard has to stand still after the key was let go, not before: the display would miss that, and
    // type the key for ever. But what a pressed key has taken ends with it, so we take the whole keyboard.
    connection.call('GrabKeyboard', root, 0, now, 1, 0).catch(() => undefined);
    goOn(keyboardModes.next);
    const hold = limitHold();
    const done = Promise.allSettled(labels.map((label) => pressed(label, hold.prolong)));
    await Promise.race([done, hold.over]);
    isWorking = false;
    const next = early;
    early = undefined;
    if (next) press(next);
    else if (keyDown === undefined) letGo();
  }

  connection.listen(root, 0, (event) => {
    if (event.name === 'KeyPress') press(event);
    if (event.name !== 'KeyRelease') return;
    const keycode = Number(event.keycode);
    releasedAt.set(keycode, Number(event.time));
    if (keycode !== keyDown) return goOn(keyboardModes.next);
    keyDown = undefined;
    if (!isWorking) letGo();
  });

  // Changes of the keyboard's layout concern no window; one change comes as many events.
  let isChangeAwaited = false;
  connection.listen(0, 0, (event) => {
    if (event.name !== 'MappingNotify' || isChangeAwaited) return;
    isChangeAwaited = true;
    void inTurn(async () => {
      isChangeAwaited = false;
      const map = await readKeyboardMap(connection);
      keyboard = map;
      // Switching between two keyboards is such a change too. Keys that stay where they are must not
      // be let go even for a moment, or the press that came with it would be lost.
      const moved = [...grabs.values()].filter(
        (grab) => !isDeepStrictEqual(grab.place, map.locate(grab.accelerator)),
      );
      for (const grab of moved) release(grab);
      for (const grab of moved) await grabKeys(grab, map);
    }).catch(() => undefined);
  });

  return {
    take: (accelerator) =>
      inTurn(async () => {
        const label = acceleratorLabel(accelerator);
        drop(label);
        keyboard ??= await readKeyboardMap(connection);
        const grab: Grab = { accelerator };
        const result = await grabKeys(grab, keyboard);
        // Keys that the keyboard doesn't have may come with its next layout.
        if (result === 'registered' || result === 'not on this keyboard') grabs.set(label, grab);
        return result;
      }),
    giveBack: (labels) => void inTurn(() => labels.forEach(drop)),
  };
}

function limitHold(): { over: Promise<void>; prolong(): void } {
  const { promise: over, resolve } = Promise.withResolvers<void>();
  const end = performance.now() + holdTimes.totalMs;
  let timer: NodeJS.Timeout | undefined;
  const prolong = () => {
    clearTimeout(timer);
    const leftMs = Math.max(0, end - performance.now());
    timer = setTimeout(resolve, Math.min(holdTimes.silenceMs, leftMs)).unref();
  };
  prolong();
  return { over, prolong };
}
