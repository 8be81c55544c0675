/*
 * Reads the monitors and their free areas from the X server and answers with displays in scaled
 * units. Monitors come from the RandR extension; when it fails or lists none, the whole root
 * window stands in as one display. Free areas are worked out in pixels, and the division by the
 * scale factor comes last, because the window manager and the panels tell pixels too.
 */
import type { Display, Rectangle } from '../../../host.ts';
import type { X11Connection } from '../../x11/connection.ts';
import { intersection } from './rectangles.ts';
import { type ReservedEdges, withoutReservedEdges } from './work-area.ts';

type Displays = readonly [Display, ...Display[]];

/** The displays that show something at present; a mirrored one counts once. */
export async function readDisplays(
  connection: X11Connection,
  scaleFactor: number,
): Promise<Displays> {
  const { width, height } = await connection.call('GetGeometry', connection.root);
  const whole = { x: 0, y: 0, width, height };
  const monitors = await readMonitors(connection).catch(() => []);
  // The default steps in only for an empty list, so the result has at least one display, as its
  // type promises.
  const [first = { id: 'screen', bounds: whole, isPrimary: true }, ...others] = monitors;
  const hasPrimary = monitors.some(({ isPrimary }) => isPrimary);
  const areaOf = await readWorkAreas(connection, whole, monitors.length > 1);

  const display = (monitor: Monitor): Display => ({
    id: monitor.id,
    bounds: scaled(monitor.bounds, scaleFactor),
    workArea: scaled(areaOf(monitor.bounds), scaleFactor),
    scaleFactor,
    // Many users choose none.
    isPrimary: hasPrimary ? monitor.isPrimary : monitor === first,
  });
  return [display(first), ...others.map(display)];
}

interface Monitor {
  id: string;
  bounds: Rectangle;
  isPrimary: boolean;
}

async function readMonitors(connection: X11Connection): Promise<Monitor[]> {
  const extension = await connection.extension('randr');
  const { root } = connection;
  const resources = await extension.call('GetScreenResourcesCurrent', root);
  const primary = await extension.call('GetOutputPrimary', root);
  const monitors = new Map<number, Monitor>();
  for (const output of resources.outputs) {
    const { crtc, name } = await extension.call(
      'GetOutputInfo',
      output,
      resources.config_timestamp,
    );
    // An output without a crtc shows nothing.
    if (crtc === 0) continue;
    const isPrimary = output === primary;
    // Mirrored outputs share a crtc. The first one found gives its name, unless a later one is the
    // primary: that one replaces the entry, so the primary flag isn't lost.
    if (monitors.has(crtc) && !isPrimary) continue;
    const info = await extension.call('GetCrtcInfo', crtc, resources.config_timestamp);
    const { x, y, width, height } = info;
    if (width > 0) monitors.set(crtc, { id: name, bounds: { x, y, width, height }, isPrimary });
  }
  return [...monitors.values()];
}

/** Answers with the part of a monitor that panels and docks leave free. */
async function readWorkAreas(
  connection: X11Connection,
  whole: Rectangle,
  hasSeveral: boolean,
): Promise<(bounds: Rectangle) => Rectangle> {
  const { root } = connection;
  const atoms = await connection.atoms([
    '_NET_WORKAREA',
    '_NET_CURRENT_DESKTOP',
    '_NET_CLIENT_LIST',
    '_NET_WM_STRUT_PARTIAL',
  ]);
  if (!hasSeveral) {
    const [desktop = 0] = await connection.getNumbers(root, atoms._NET_CURRENT_DESKTOP);
    const numbers = await connection.getNumbers(root, atoms._NET_WORKAREA);
    // Each desktop has four numbers in the list, so those of desktop 2 start at index 8. Missing
    // numbers become 0, an empty area that intersects nothing, and the monitor's full bounds are
    // the answer.
    const [x = 0, y = 0, width = 0, height = 0] = numbers.slice(desktop * 4);
    return (bounds) => intersection(bounds, { x, y, width, height }) ?? bounds;
  }
  // The window manager tells one area for all monitors together, which is none of theirs. What
  // panels ask for says more.
  const windows = await connection.getNumbers(root, atoms._NET_CLIENT_LIST);
  const reserved: ReservedEdges[] = [];
  for (const window of windows) {
    // A window may close after the list was read; it then reserves nothing.
    const edges = await connection.getNumbers(window, atoms._NET_WM_STRUT_PARTIAL).catch(() => []);
    if (edges.length === 12) reserved.push(edges);
  }
  return (bounds) => withoutReservedEdges(bounds, whole, reserved);
}

function scaled({ x, y, width, height }: Rectangle, scaleFactor: number): Rectangle {
  return {
    x: Math.round(x / scaleFactor),
    y: Math.round(y / scaleFactor),
    width: Math.round(width / scaleFactor),
    height: Math.round(height / scaleFactor),
  };
}
