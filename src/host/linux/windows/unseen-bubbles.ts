import { type X11Connection, type X11Event, x11EventMasks } from '../x11/connection.ts';
import type { WindowFocus } from './window-focus.ts';

/**
 * Closes what the browser wants to tell at its toolbar, such as that the disk is full. Our windows have none, so
 * it would stand beside the screen, with the keyboard taken from whatever program the user is typing in: the next
 * space would press its button, which opens the browser's own settings. Returns what ends it.
 *
 * @param isFromBrowser tells the browser's windows from those of all other programs.
 */
export async function closeUnseenBubbles(
  connection: X11Connection,
  focus: WindowFocus,
  isFromBrowser: (window: number) => boolean,
): Promise<() => void> {
  const { root } = connection;
  const atoms = await connection.atoms(['WM_PROTOCOLS', 'WM_DELETE_WINDOW']);
  // Never on the screen: a window inside can't get the keyboard.
  const holder = connection.allocateId();
  connection.send('CreateWindow', holder, root, -10, -10, 1, 1, 0, 0, 0, 0, {
    overrideRedirect: 1,
  });
  const endListening = connection.listen(root, x11EventMasks.substructureNotify, (event) => {
    const bubble = findUnseen(event);
    if (bubble === undefined || !isFromBrowser(bubble)) return;
    // It gets its place just before it is shown, so nothing may be asked before.
    connection.send('ReparentWindow', bubble, holder, 0, 0);
    connection.send('SendEvent', bubble, 0, 0, {
      name: 'ClientMessage',
      format: 32,
      wid: bubble,
      message_type: atoms.WM_PROTOCOLS,
      data: [atoms.WM_DELETE_WINDOW, 0, 0, 0, 0],
    });
    // On a busy machine it has been quicker.
    focus.returnLost().catch(() => undefined);
  });
  return () => {
    endListening();
    connection.send('DestroyWindow', holder);
  };
}

/** The number of a window without a window manager that was just placed left of the screen. */
function findUnseen({ name, overrideRedirect, ...place }: X11Event): number | undefined {
  if (name !== 'ConfigureNotify' || !overrideRedirect) return undefined;
  const [left, width] = [Number(place.x), Number(place.width)];
  // The browser also makes tiny helper windows.
  return width > 10 && left + width <= 0 ? Number(place.wid1) : undefined;
}
