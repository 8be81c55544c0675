import type { Point } from '../../../host.ts';
import { type X11Connection, x11EventMasks } from '../../x11/connection.ts';
import { type KeyboardMap, readKeyboardMap } from '../keyboard/keyboard-map.ts';

export interface InputListener {
  /** A key by the name that pages give it. */
  key(name: string): void;
  /** In the display's pixels. */
  pointer(action: 'move' | 'press' | 'release', at: Point): void;
  /** Turns of the wheel, downwards positive. */
  wheel(turns: number): void;
}

/** While a mouse button is down its window has the pointer; we ask again after so long. */
const retryMs = 15;
/** Pixels that a hand moves the mouse without meaning to. */
const tremble = 4;
const wheelUp = 4;
const wheelDown = 5;

/**
 * Takes keyboard and pointer from all windows, as menus do, and leaves the focus where it is.
 * Returns what gives them back.
 */
export function grabInput(connection: X11Connection, listener: InputListener): () => void {
  const { buttonPress, buttonRelease, pointerMotion } = x11EventMasks;
  // Input is taken by a window, and only by one that is on screen. This one can't be seen.
  const window = connection.allocateId();
  const inputOnly = 2;
  connection.send('CreateWindow', window, connection.root, -1, -1, 1, 1, 0, 0, inputOnly, 0, {
    overrideRedirect: 1,
  });
  connection.send('MapWindow', window);

  let keyboard: KeyboardMap | undefined;
  readKeyboardMap(connection).then(
    (map) => {
      keyboard = map;
    },
    () => undefined,
  );
  const stopListening = connection.listen(window, 0, (event) => {
    const code = Number(event.keycode);
    const at = { x: Number(event.rootx), y: Number(event.rooty) };
    if (event.name === 'KeyPress') {
      const name = keyboard?.nameOf(code, Number(event.buttons));
      if (name) listener.key(name);
    } else if (event.name === 'MotionNotify') listener.pointer('move', at);
    else if (event.name === 'ButtonPress' && (code === wheelUp || code === wheelDown)) {
      listener.wheel(code === wheelUp ? -1 : 1);
    } else if (event.name === 'ButtonPress') listener.pointer('press', at);
    else if (event.name === 'ButtonRelease' && code < wheelUp) listener.pointer('release', at);
  });

  let retry: NodeJS.Timeout | undefined;
  let isOver = false;
  const again = (task: () => Promise<void>) => {
    if (!isOver) retry = setTimeout(() => void task().catch(() => undefined), retryMs);
  };

  async function takeKeyboard() {
    const status = await connection.call('GrabKeyboard', window, 0, 0, 1, 1);
    if (status === 0) await takePointer();
    else again(takeKeyboard);
  }

  /** The button that opened the menu may still be down: where it is let go counts too. */
  let pressedAt: Point | undefined;
  async function takePointer() {
    const mask = buttonPress | buttonRelease | pointerMotion;
    const status = await connection.call('GrabPointer', window, 0, mask, 1, 1, 0, 0, 0);
    if (status === 0 && !pressedAt) return;
    const { rootX: x, rootY: y } = await connection.call('QueryPointer', connection.root);
    pressedAt ??= { x, y };
    const isDragged = Math.hypot(x - pressedAt.x, y - pressedAt.y) > tremble;
    if (isDragged) listener.pointer('move', { x, y });
    if (status !== 0) again(takePointer);
    else if (isDragged) listener.pointer('release', { x, y });
  }
  takeKeyboard().catch(() => undefined);

  return () => {
    isOver = true;
    clearTimeout(retry);
    stopListening();
    // With the window its hold on the input ends.
    connection.send('DestroyWindow', window);
  };
}
