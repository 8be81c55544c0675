import { type X11Connection, type X11Event, x11EventMasks } from '../x11/connection.ts';

/**
 * Catches the next window of a process before it can be seen.
 *
 * The browser shows a new window some 40 ms after making it. In between we put it into a window of
 * ours that is never on screen. There the browser may show it; then we take it back, hidden. What it doesn't
 * show is none for the user: the first key in a text field makes one for input methods.
 */
export async function catchNextWindow(
  connection: X11Connection,
  processId: number,
  open: () => Promise<void>,
): Promise<number> {
  const { root } = connection;
  const isFromProcess = await recognizeWindows(connection, processId);
  const holder = connection.allocateId();
  connection.send('CreateWindow', holder, root, -10, -10, 1, 1, 0, 0, 0, 0, {
    overrideRedirect: 1,
  });

  const { promise: caught, resolve, reject } = Promise.withResolvers<number>();
  /** With what ends waiting for them to be shown. */
  const held = new Map<number, () => void>();
  const endListening = connection.listen(root, x11EventMasks.substructureNotify, (event) => {
    if (!isApplicationWindow(event) || !isFromProcess(event.wid)) return;
    const { wid: window } = event;
    const endWaiting = connection.listen(window, x11EventMasks.structureNotify, ({ name }) => {
      if (name === 'MapNotify') resolve(window);
    });
    held.set(window, endWaiting);
    // At once: on a busy machine a question to the server takes longer than there is time.
    connection.send('ReparentWindow', window, holder, 0, 0);
  });

  let taken: number | undefined;
  const timeLimit = setTimeout(
    () => reject(new Error('The browser made no window in time')),
    openingTimeMs,
  );
  try {
    // Waits until the server has taken in that we listen.
    await connection.call('GetInputFocus');
    open().catch(reject);
    taken = await caught;
    connection.send('UnmapWindow', taken);
    await connection.call('ReparentWindow', taken, root, 0, 0);
    return taken;
  } finally {
    clearTimeout(timeLimit);
    endListening();
    for (const [window, endWaiting] of held) {
      endWaiting();
      // It would go with the holder, and the browser with it.
      if (window !== taken) connection.send('ReparentWindow', window, root, 0, 0);
    }
    connection.send('DestroyWindow', holder);
  }
}

/** Answers for each window whether the process has made it. */
export async function recognizeWindows(
  connection: X11Connection,
  processId: number,
): Promise<(window: number) => boolean> {
  const resources = await connection.extension('res');
  const all = { client: 0, mask: processIds };
  const [clients, owners] = await Promise.all([
    resources.call('QueryClients'),
    resources.call('QueryClientIds', [all]),
  ]);
  const own = new Set(owners.filter(({ value }) => value[0] === processId).map((id) => id.client));
  // Whatever a client makes has its number in the upper bits.
  const ranges = clients.filter(({ resourceBase }) => own.has(resourceBase));
  return (window) =>
    ranges.some(({ resourceBase, resourceMask }) => (window & ~resourceMask) === resourceBase);
}

const processIds = 2;

/** Generous: the machine may be busy with everything else that starts with it. */
const openingTimeMs = 30_000;

/** The browser also makes tiny helper windows, and menus that no window manager touches. */
function isApplicationWindow(event: X11Event): event is X11Event & { wid: number } {
  const { name, wid, overrideRedirect, width } = event;
  return name === 'CreateNotify' && wid !== undefined && !overrideRedirect && Number(width) > 10;
}
