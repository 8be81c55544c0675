import { setTimeout as wait } from 'node:timers/promises';
import type { X11Connection } from '../x11/connection.ts';
import type { WindowAtoms } from './window-hints.ts';

/** Gives the focus to windows of ours and back to others. */
export interface WindowFocus {
  /** Without a window manager nobody else moves windows and the focus. One may come or go at any time. */
  isManaged(): Promise<boolean>;
  activeWindow(): Promise<number>;
  /**
   * Whether a window is active and nobody else has the keyboard. Window managers tell a little late that the user
   * has gone to another one.
   */
  isWith(window: number): Promise<boolean>;
  /** Brings a window to the front and lets it have the keyboard. */
  activate(window: number): void;
  /** A window of ours has got the focus, by us or by the user. */
  got(window: number): void;
  /**
   * Whether no other window of ours was activated since. Asking the display takes a moment, in which
   * the user may have called up another one.
   */
  isLatest(window: number): boolean;
  /**
   * Takes the focus away from everybody. The browser must see that while its window still stands
   * there, or it believes afterwards that it has the focus.
   */
  release(): void;
  /**
   * Gives the focus that we took from everybody to a window that is active. Some window managers don't: for them
   * nothing has changed.
   */
  complete(window: number): Promise<void>;
  /**
   * Activates a window again if it still stands there, else the topmost one. Resolves when it has the focus: a
   * key that came sooner would be lost.
   */
  giveBack(window: number): Promise<void>;
  /**
   * Gives the focus back to the active window when it was with one that no window manager knows, and that has gone.
   * Some window managers do so themselves.
   */
  returnLost(): Promise<void>;
  close(): void;
}

/** How long the window manager may take to activate a window. */
const activationTimeMs = 1_000;
/** How long we wait for another application to have the focus again, and how often we look. */
const returnTimeMs = 250;
const pauseMs = 4;

export function createWindowFocus(connection: X11Connection, atoms: WindowAtoms): WindowFocus {
  const { root } = connection;
  /** Holds the focus while nobody else has it. */
  const resting = connection.allocateId();
  const inputOnly = 2;
  connection.send('CreateWindow', resting, root, -20, -20, 1, 1, 0, 0, inputOnly, 0, {
    overrideRedirect: 1,
  });
  connection.send('MapWindow', resting);

  const isManaged = async () => {
    const read = async (window: number) =>
      (await connection.getNumbers(window, atoms._NET_SUPPORTING_WM_CHECK))[0];
    const witness = await read(root);
    // A manager that has ended leaves the name of its window, but not the window.
    return witness !== undefined && (await read(witness).catch(() => 0)) === witness;
  };
  const activateUnmanaged = async (window: number) => {
    if (await isManaged()) return;
    connection.send('ConfigureWindow', window, { stackMode: 0 });
    connection.send('SetInputFocus', window, 1);
  };

  let latest = 0;
  let activationTime = Number.NEGATIVE_INFINITY;
  const activate = (window: number) => {
    latest = window;
    activationTime = performance.now();
    // As from a pager: a request of the application itself might only make the task bar blink.
    const fromUser = 2;
    connection.messageToManager(window, atoms._NET_ACTIVE_WINDOW, [fromUser, 0, 0, 0, 0]);
    activateUnmanaged(window).catch(() => undefined);
  };

  const focused = async () => (await connection.call('GetInputFocus')).focus;
  const activeWindow = async () => {
    const [[active = 0], focus, managed] = await Promise.all([
      connection.getNumbers(root, atoms._NET_ACTIVE_WINDOW),
      focused(),
      isManaged(),
    ]);
    return managed ? active : focus;
  };
  const complete = async (window: number) => {
    const [active, focus] = await Promise.all([activeWindow(), focused()]);
    if (active === window && focus === resting) connection.send('SetInputFocus', window, 1);
  };

  return {
    isManaged,
    activeWindow,
    async isWith(window) {
      const [active, focus] = await Promise.all([activeWindow(), focused()]);
      return active === window && (focus === window || focus === resting);
    },
    complete,
    activate,
    got(window) {
      // The window may have been asked for before the activation of another one, and be answered now.
      if (performance.now() - activationTime > activationTimeMs) latest = window;
    },
    isLatest: (window) => latest === window,
    release: () => connection.send('SetInputFocus', resting, 0),
    async giveBack(window) {
      const windows = await connection.getNumbers(root, atoms._NET_CLIENT_LIST_STACKING);
      // The one that goes away may still be listed.
      const topmost = windows.findLast((other) => other !== latest);
      const next = windows.includes(window) || !(await isManaged()) ? window : topmost;
      if (!next) return;
      activate(next);
      const deadline = performance.now() + returnTimeMs;
      while ((await focused()) === resting) {
        if (performance.now() > deadline) return;
        await complete(next);
        await wait(pauseMs);
      }
    },
    async returnLost() {
      const [active] = await connection.getNumbers(root, atoms._NET_ACTIVE_WINDOW);
      const nobody = [0, 1, root];
      if (active && nobody.includes(await focused())) connection.send('SetInputFocus', active, 1);
    },
    close: () => connection.send('DestroyWindow', resting),
  };
}
