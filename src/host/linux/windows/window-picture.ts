import { spawn } from 'node:child_process';
import { once } from 'node:events';
import type { HostApp } from '../../host.ts';
import type { OpenedDisplay } from '../open-display.ts';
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
/** Seconds after which nobody believes any more that the next start will show something. */
const longestStayS = 60;

/**
 * Pictures that stand in for a window while the application starts again. `shownWindow` is the one
 * that the user looks at.
 */
export function createWindowPicture(
  display: OpenedDisplay | undefined,
  shownWindow: () => number | undefined,
): Pick<HostApp, 'keepPicture' | 'dropPicture'> {
  let former = takeFormerPicture();
  return {
    async keepPicture() {
      const window = shownWindow();
      if (display && window) {
        process.env[variable] = String(await leavePicture(display.name, window));
      }
    },
    async dropPicture() {
      const picture = former;
      former = 0;
      // The display may be gone, and the picture with it.
      if (display && picture) await drop(display.connection, picture).catch(() => undefined);
    },
  };
}

/** For a start that fails before it has a host: its message would stand beside a window that is dead. */
export async function dropPictureOfFailedStart(display: string | undefined): Promise<void> {
  const picture = takeFormerPicture();
  if (!display || !picture) return;
  const connection = await openX11Connection(display);
  await drop(connection, picture);
  connection.close();
}

function takeFormerPicture(): number {
  const picture = Number(process.env[variable]);
  // Other programs that we start have no use for it.
  delete process.env[variable];
  return picture;
}

/** Puts a picture of the window in its place. It stays when this process and the browser have ended. */
async function leavePicture(display: string, window: number): Promise<number> {
  // What the server has made for a connection goes with it: so the picture has its own.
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
    await show(connection, picture);
    await handOver(connection);
    return picture;
  } catch (error) {
    connection.close();
    throw error;
  }
}

/**
 * Leaves the connection to a small program that holds it until the server ends it, or until there is
 * no start to wait for: the next one is the same process for the system. Without it the picture of an
 * application that fails to start would stay until the user closes it.
 */
async function handOver({ stream }: X11Connection): Promise<void> {
  const holder = `exec 3<&0
    { timeout ${longestStayS} cat <&3 &
      while kill -0 $! && kill -0 ${process.pid}; do sleep 1; done
      kill $!
    } &`;
  await once(spawn('sh', ['-c', holder], { stdio: [stream, 'ignore', 'ignore'] }), 'exit');
  // Closed in order, it would be closed for both.
  stream.destroy();
}

async function drop(connection: X11Connection, picture: number): Promise<void> {
  const atoms = await connection.atoms([mark]);
  // The user may have closed it, or it has been there for too long.
  const marks = await connection.getNumbers(picture, atoms[mark]).catch(() => []);
  if (marks.length > 0) connection.send('KillClient', picture);
}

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
