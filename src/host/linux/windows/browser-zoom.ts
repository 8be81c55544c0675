import type { X11Connection } from '../x11/connection.ts';

/** Symbols of the number pad, which nearly every keyboard layout has. */
const keySymbols = { in: 0xffab, out: 0xffad } as const;
const control = 4;

/** The browser zooms only by its keys, and takes them also from us. */
export async function pressZoomKey(
  connection: X11Connection,
  window: number,
  step: keyof typeof keySymbols,
): Promise<void> {
  const { first, last } = connection.keycodes;
  const symbols = await connection.call('GetKeyboardMapping', first, last - first + 1);
  const row = symbols.findIndex((symbolsOfKey) => symbolsOfKey.includes(keySymbols[step]));
  if (row < 0) return;
  for (const name of ['KeyPress', 'KeyRelease']) {
    connection.send('SendEvent', window, 0, 0, {
      name,
      keycode: first + row,
      time: 0,
      root: connection.root,
      wid: window,
      child: 0,
      rootx: 0,
      rooty: 0,
      x: 0,
      y: 0,
      buttons: control,
      sameScreen: 1,
    });
  }
}
