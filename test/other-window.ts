import { execFile } from 'node:child_process';
import { setTimeout as wait } from 'node:timers/promises';
import { promisify } from 'node:util';
import { openX11Connection, x11EventMasks } from '#host/linux/x11/connection.ts';
import type { Desktop } from './desktop.ts';

/** A window of another application, which gets the keys that nobody else takes. */
export interface OtherWindow extends Disposable {
  /**
   * Presses a shortcut until an application has it, and resolves when that has taken the keyboard. A shortcut
   * works from some moment of a start on, and pressed once too often it would put away what it has called up.
   *
   * @param keys for xdotool, with Control and Alt
   */
  callUp(keys: string): Promise<void>;
}

/**
 * Resolves when the window is there; the window manager gives it the keyboard. With the number of an owner it is a
 * dialog of that window.
 */
export async function openOtherWindow(
  desktop: Desktop,
  title: string,
  owner?: number,
): Promise<OtherWindow> {
  const connection = await openX11Connection(desktop.display);
  const atoms = await connection.atoms(['WM_NAME', 'STRING', 'WM_TRANSIENT_FOR', 'WINDOW']);
  const window = connection.allocateId();
  await connection.call('CreateWindow', window, connection.root, 0, 0, 200, 100, 0, 0, 1, 0, {});
  connection.setBytes(window, atoms.WM_NAME, atoms.STRING, Buffer.from(title));
  if (owner) connection.setNumbers(window, atoms.WM_TRANSIENT_FOR, atoms.WINDOW, [owner]);
  let note = (_: 'not taken' | 'called up') => {};
  const keyPress = 0x1;
  const bothModifiers = 0b1100;
  connection.listen(window, keyPress | x11EventMasks.focusChange, ({ name, buttons, mode }) => {
    const isShortcut = (Number(buttons) & bothModifiers) === bothModifiers;
    if (name === 'KeyPress' && isShortcut) note('not taken');
    // Taking the keys themselves is told as well, as modes 1 and 2.
    if (name === 'FocusOut' && mode !== 1 && mode !== 2) note('called up');
  });
  await connection.call('MapWindow', window);

  return {
    async callUp(keys) {
      for (;;) {
        const answer = new Promise<string>((resolve) => {
          note = resolve;
        });
        await promisify(execFile)('xdotool', ['key', keys], { env: desktop.env });
        if ((await answer) === 'called up') return;
        await wait(50);
      }
    },
    [Symbol.dispose]: () => connection.close(),
  };
}
