import { isDeepStrictEqual } from 'node:util';
import type { ShortcutResult } from '../../../host.ts';
import { type X11Connection, X11Error, x11ErrorCodes } from '../../x11/connection.ts';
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
/** No other program gets a key while the keyboard is held, so what takes longer goes on without it. */
const longestHoldMs = 2000;
/**
 * The limit for keys that were pressed while the keyboard was held already, and how soon after that they come.
 * Here the display misses that a key has been let go: from its usual pause before repeating on, it would type
 * that key for ever.
 */
const queuedHold = { longestMs: 150, arrivesWithinMs: 100 } as const;
/** What `AllowEvents` does with a keyboard that stands still: up to the next key, or that key for its window. */
const keyboardModes = { next: 4, replay: 5 } as const;

/**
 * Takes keys from all windows. With each of them the display stops the keyboard, and keeps what is typed
 * until we let it go on: a window that was called up gets the letters that came too early. Runs where nothing
 * else can keep it waiting, or the whole desktop would wait, too.
 *
 * @param pressed gets the label of a combination. The keyboard goes on when its answer has settled.
 */
export function createKeyGrabs(
  connection: X11Connection,
  pressed: (label: string) => Promise<void>,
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
    if (!place) return 'invalid';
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

  let heldUntil = Number.NEGATIVE_INFINITY;
  /** Resolves when the work is done, or has taken too long. */
  async function hold(work: Promise<unknown>) {
    const wasQueued = performance.now() - heldUntil < queuedHold.arrivesWithinMs;
    const limitMs = wasQueued ? queuedHold.longestMs : longestHoldMs;
    await Promise.race([work, new Promise((resolve) => setTimeout(resolve, limitMs).unref())]);
    heldUntil = performance.now();
  }

  const releasedAt = new Map<number, number>();
  /** Answers what is under way, or undefined when the keys are none of ours. */
  function press(keycode: number, state: number, time: number): Promise<unknown> | undefined {
    const labels = [...grabs].flatMap(([label, { place }]) => {
      if (place?.keycode !== keycode) return [];
      const locks = place.locks.reduce((all, lock) => all | lock, 0);
      return (state & allModifierBits & ~locks) === place.modifiers ? [label] : [];
    });
    if (labels.length === 0) return undefined;
    const isRepeated = time - (releasedAt.get(keycode) ?? Number.NEGATIVE_INFINITY) < repeatPauseMs;
    return Promise.allSettled(isRepeated ? [] : labels.map(pressed));
  }

  connection.listen(root, 0, (event) => {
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
    else void hold(work).then(() => goOn(keyboardModes.next));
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
        if (result === 'registered') grabs.set(label, grab);
        return result;
      }),
    giveBack: (labels) => void inTurn(() => labels.forEach(drop)),
  };
}
