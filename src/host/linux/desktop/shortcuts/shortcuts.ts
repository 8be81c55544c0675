import { extname, join } from 'node:path';
import { Worker } from 'node:worker_threads';
import type { HostShortcuts, ShortcutResult } from '../../../host.ts';
import { type Accelerator, acceleratorLabel, parseAccelerator } from '../keyboard/accelerator.ts';
import type { ShortcutNews, ShortcutOrder } from './shortcut-thread.ts';

interface Shortcut {
  accelerator: Accelerator;
  pressed: () => void | Promise<void>;
  /** What the keys have set off and what isn't done yet. */
  work?: Promise<void> | undefined;
}

/** A build has it beside its entries. */
const threadScript = join(import.meta.dirname, `shortcut-thread${extname(import.meta.filename)}`);
/** How often the thread hears that a shortcut's work is still being done. */
const workingIntervalMs = 250;
const memoryLimits = { maxYoungGenerationSizeMb: 1, maxOldGenerationSizeMb: 32 };

/**
 * Keys that reach us whichever window has the focus. While they do their work the keyboard of the whole
 * desktop stands still. So a thread of its own holds them, which lets the keyboard go on in time even when
 * this one hangs. It is there from the first shortcut on.
 *
 * @param display such as ":0".
 */
export function createShortcuts(display: string): HostShortcuts & { close(): void } {
  /** By their labels, which are the same for all spellings of a combination. */
  const shortcuts = new Map<string, Shortcut>();
  const answers = new Map<number, (result: ShortcutResult) => void>();
  let lastId = 0;
  let thread: Worker | undefined;

  const order = (message: ShortcutOrder) => thread?.postMessage(message);

  function take(accelerator: Accelerator): Promise<ShortcutResult> {
    thread ??= startThread();
    lastId += 1;
    const { promise, resolve } = Promise.withResolvers<ShortcutResult>();
    answers.set(lastId, resolve);
    order({ type: 'take', id: lastId, accelerator });
    return promise;
  }

  function startThread(): Worker {
    const started = new Worker(threadScript, {
      workerData: display,
      resourceLimits: memoryLimits,
    });
    let hasWorked = false;
    started.on('message', (news: ShortcutNews) => {
      if (news.type === 'pressed') {
        const { id, label } = news;
        const tell = () => order({ type: 'working', id });
        const working = setInterval(tell, workingIntervalMs).unref();
        void press(label).then(() => {
          clearInterval(working);
          order({ type: 'answered', id });
        });
        return;
      }
      hasWorked = true;
      answers.get(news.id)?.(news.result);
      answers.delete(news.id);
    });
    started.on('error', (error) => console.error('The shortcuts have failed:', error));
    started.on('exit', () => {
      if (thread !== started) return;
      thread = undefined;
      for (const answer of answers.values()) answer('not available');
      answers.clear();
      // One that can't even start would do so for ever.
      if (hasWorked) for (const { accelerator } of shortcuts.values()) void take(accelerator);
    });
    // The thread doesn't keep the application from ending. Listeners would take this back.
    started.unref();
    return started;
  }

  async function press(label: string): Promise<void> {
    const shortcut = shortcuts.get(label);
    if (!shortcut) return;
    // Who presses again because nothing has come up yet doesn't want it put away.
    shortcut.work ??= (async () => shortcut.pressed())()
      .catch(() => undefined)
      .finally(() => {
        shortcut.work = undefined;
      });
    await shortcut.work;
  }

  function giveBack(labels: readonly string[]) {
    for (const label of labels) shortcuts.delete(label);
    order({ type: 'give back', labels });
  }

  return {
    async register(text, pressed) {
      const accelerator = parseAccelerator(text);
      if (!accelerator) return 'invalid';
      const label = acceleratorLabel(accelerator);
      const shortcut: Shortcut = { accelerator, pressed };
      shortcuts.set(label, shortcut);
      const result = await take(accelerator);
      const isLeft = result === 'registered' || result === 'not on this keyboard';
      if (!isLeft && shortcuts.get(label) === shortcut) shortcuts.delete(label);
      return result;
    },
    unregister(text) {
      const accelerator = parseAccelerator(text);
      if (accelerator) giveBack([acceleratorLabel(accelerator)]);
    },
    unregisterAll: () => giveBack([...shortcuts.keys()]),
    close() {
      const last = thread;
      thread = undefined;
      // With its connection to the display its keys are free.
      void last?.terminate();
    },
  };
}
