import { isDeepStrictEqual } from 'node:util';
import type { HostShortcuts, ShortcutResult } from '../../host.ts';
import { type X11Connection, X11Error, x11ErrorCodes } from '../x11/connection.ts';
import { type Accelerator, acceleratorLabel, parseAccelerator } from './keyboard/accelerator.ts';
import { type KeyboardMap, type KeyPlace, readKeyboardMap } from './keyboard/keyboard-map.ts';

interface Shortcut {
  accelerator: Accelerator;
  pressed: () => void | Promise<void>;
  /** What we took from the display; absent while the keyboard has no such key. */
  grab?: KeyPlace;
}

/** A held key repeats as a release and a press at once; no finger is that fast. */
const repeatPauseMs = 5;
const allModifierBits = 0xff;
/** No other program gets a key while the keyboard is held, so what takes longer goes on without it. */
const longestHoldMs = 2000;
/** What `AllowEvents` does with a keyboard that stands still: up to the next key, or that key for its window. */
const keyboardModes = { next: 4, replay: 5 } as const;

/**
 * Keys that reach us whichever window has the focus. With each of them the display stops the keyboard, and
 * keeps what is typed until we let it go on: a window that was called up gets the letters that came too early.
 */
export function createShortcuts(connection: X11Connection): HostShortcuts & { close(): void } {
  const { root } = connection;
  /** By their labels, which are the same for all spellings of a combination. */
  const shortcuts = new Map<string, Shortcut>();
  let keyboard: KeyboardMap | undefined;
  let lastWork: Promise<unknown> = Promise.resolve();

  /** Keys are taken and given back in the order of the calls. */
  function inTurn<Result>(task: () => Result | Promise<Result>): Promise<Result> {
    const result = lastWork.then(task);
    lastWork = result.catch(() => undefined);
    return result;
  }

  async function grab(shortcut: Shortcut, map: KeyboardMap): Promise<ShortcutResult> {
    const place = map.locate(shortcut.accelerator);
    if (!place) return 'invalid';
    const { keycode, modifiers, locks } = place;
    shortcut.grab = place;
    const results = await Promise.allSettled(
      locks.map((lock) => connection.call('GrabKey', root, 0, modifiers | lock, keycode, 1, 0)),
    );
    const failure = results.find((result) => result.status === 'rejected');
    if (!failure) return 'registered';
    release(shortcut);
    const isTaken =
      failure.reason instanceof X11Error && failure.reason.code === x11ErrorCodes.access;
    return isTaken ? 'taken' : 'not available';
  }

  function release(shortcut: Shortcut | undefined) {
    if (!shortcut?.grab) return;
    const { keycode, modifiers, locks } = shortcut.grab;
    delete shortcut.grab;
    for (const lock of locks) connection.send('UngrabKey', root, keycode, modifiers | lock);
  }

  function drop(label: string) {
    release(shortcuts.get(label));
    shortcuts.delete(label);
  }

  const releasedAt = new Map<number, number>();
  /** Answers what is under way, or undefined when the keys are none of ours. */
  function press(keycode: number, state: number, time: number): Promise<unknown> | undefined {
    const matching = [...shortcuts.values()].filter(({ grab: taken }) => {
      if (taken?.keycode !== keycode) return false;
      const locks = taken.locks.reduce((all, lock) => all | lock, 0);
      return (state & allModifierBits & ~locks) === taken.modifiers;
    });
    if (matching.length === 0) return undefined;
    const isRepeated = time - (releasedAt.get(keycode) ?? Number.NEGATIVE_INFINITY) < repeatPauseMs;
    return Promise.allSettled(isRepeated ? [] : matching.map(async ({ pressed }) => pressed()));
  }

  const stopKeys = connection.listen(root, 0, (event) => {
    if (event.name !== 'KeyPress' && event.name !== 'KeyRelease') return;
    const keycode = Number(event.keycode);
    const time = Number(event.time);
    const goOn = (mode: number) => connection.send('AllowEvents', mode, time);
    if (event.name === 'KeyRelease') {
      releasedAt.set(keycode, time);
      goOn(keyboardModes.next);
      return;
    }
    const work = press(keycode, Number(event.buttons), time);
    // Quick fingers type on before they have let go of the shortcut.
    if (!work) goOn(keyboardModes.replay);
    else {
      const limit = new Promise((resolve) => setTimeout(resolve, longestHoldMs).unref());
      void Promise.race([work, limit]).then(() => goOn(keyboardModes.next));
    }
  });

  // Changes of the keyboard's layout concern no window; one change comes as many events.
  let isChangeAwaited = false;
  const stopMapping = connection.listen(0, 0, (event) => {
    if (event.name !== 'MappingNotify' || isChangeAwaited) return;
    isChangeAwaited = true;
    void inTurn(async () => {
      isChangeAwaited = false;
      const map = await readKeyboardMap(connection);
      keyboard = map;
      // Switching between two keyboards is such a change too. Keys that stay where they are must not
      // be let go even for a moment, or the press that came with it would be lost.
      const moved = [...shortcuts.values()].filter(
        (shortcut) => !isDeepStrictEqual(shortcut.grab, map.locate(shortcut.accelerator)),
      );
      for (const shortcut of moved) release(shortcut);
      for (const shortcut of moved) await grab(shortcut, map);
    }).catch(() => undefined);
  });

  return {
    register(text, pressed) {
      const accelerator = parseAccelerator(text);
      if (!accelerator) return Promise.resolve('invalid');
      return inTurn(async () => {
        const label = acceleratorLabel(accelerator);
        drop(label);
        keyboard ??= await readKeyboardMap(connection);
        const shortcut: Shortcut = { accelerator, pressed };
        const result = await grab(shortcut, keyboard);
        if (result === 'registered') shortcuts.set(label, shortcut);
        return result;
      });
    },
    unregister(text) {
      const accelerator = parseAccelerator(text);
      if (accelerator) void inTurn(() => drop(acceleratorLabel(accelerator)));
    },
    unregisterAll() {
      void inTurn(() => {
        for (const label of [...shortcuts.keys()]) drop(label);
      });
    },
    close() {
      this.unregisterAll();
      stopKeys();
      stopMapping();
    },
  };
}
