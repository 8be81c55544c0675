import { openX11Connection, type X11Connection, x11EventMasks } from '../x11/connection.ts';

/** By this the next start learns which window is only a picture. */
const variable = 'VESK_WINDOW_PICTURE';
/** Window numbers are given out again, and whoever had this one next would be ended in its place. */
const mark = '_VESK_WINDOW_PICTURE';
/** What the window manager goes by. Nobody answers it any more, so nothing that would let it ask. */
const looks = [
  'WM_CLASS',
  'WM_NAME',
  'WM_NORMAL_HINTS',
  '_MOTIF_WM_HINTS',
  '_NET_WM_ICON',
  '_NET_WM_NAME',
  '_NET_WM_STATE',
  '_NET_WM_WINDOW_TYPE',
] as const;
/** How long we wait for the window manager to show the picture. */
const showingTimeMs = 500;

/**
 * Puts a picture of a window in its place, which stays on the screen when this process and the browser
 * have ended, and until another start calls `dropWindowPicture`.
 */
export async function leaveWindowPicture(display: string, window: number): Promise<void> {
  // The server keeps either all that a connection has made or nothing: so this one has its own.
  const connection = await openX11Connection(display);
  try {
    const { root } = connection;
    const atoms = await connection.atoms([...looks, mark, 'CARDINAL', '_NET_FRAME_EXTENTS']);
    const [{ depth, width, height }, { visual, colormap }, origin, [left = 0, , top = 0]] =
      await Promise.all([
        connection.call('GetGeometry', window),
        connection.call('GetWindowAttributes', window),
        connection.call('TranslateCoordinates', window, root, 0, 0),
        connection.getNumbers(window, atoms._NET_FRAME_EXTENTS),
      ]);

    const pixels = connection.allocateId();
    const context = connection.allocateId();
    connection.send('CreatePixmap', pixels, window, depth, width, height);
    // The browser may draw into a window of its own inside this one.
    connection.send('CreateGC', context, pixels, { subwindowMode: 1, graphicsExposures: 0 });
    connection.send('CopyArea', window, pixels, context, 0, 0, 0, 0, width, height);

    const picture = connection.allocateId();
    const [x, y] = [origin.destX - left, origin.destY - top];
    connection.send('CreateWindow', picture, root, x, y, width, height, 0, depth, 1, visual, {
      backgroundPixmap: pixels,
      borderPixel: 0,
      colormap,
    });
    for (const name of looks) await copyProperty(connection, window, picture, atoms[name]);
    connection.setNumbers(picture, atoms[mark], atoms.CARDINAL, [1]);
    connection.send('SetCloseDownMode', retainTemporary);
    await show(connection, picture);
    process.env[variable] = String(picture);
  } finally {
    connection.close();
  }
}

/** The picture that the process before this one has left. To be asked for once. */
export function takeFormerPicture(): number | undefined {
  const picture = Number(process.env[variable]);
  delete process.env[variable];
  return picture || undefined;
}

export async function dropWindowPicture(connection: X11Connection, picture: number): Promise<void> {
  const atoms = await connection.atoms([mark]);
  // The user may have closed it, or we have.
  const marks = await connection.getNumbers(picture, atoms[mark]).catch(() => []);
  if (marks.length > 0) connection.send('KillClient', picture);
}

const retainTemporary = 2;

async function copyProperty(
  connection: X11Connection,
  from: number,
  to: number,
  property: number,
): Promise<void> {
  const value = await connection.getProperty(from, property);
  if (value?.format === 8) connection.setBytes(to, property, value.type, value.data);
  else if (value?.format === 32) {
    connection.setNumbers(to, property, value.type, await connection.getNumbers(from, property));
  }
}

async function show(connection: X11Connection, window: number): Promise<void> {
  const { promise: shown, resolve } = Promise.withResolvers<void>();
  const limit = setTimeout(resolve, showingTimeMs);
  connection.listen(window, x11EventMasks.structureNotify, ({ name }) => {
    if (name === 'MapNotify') resolve();
  });
  connection.send('MapWindow', window);
  await shown;
  clearTimeout(limit);
}
