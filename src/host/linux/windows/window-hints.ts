/*
 * Turns a window's look and state into the X11 properties that window managers read. The atoms are
 * fetched once per call of the loader and then handed to each writer, which only sends and waits
 * for no answer. The full set is written before the window is mapped; size hints and decorations
 * can also be written alone, when look or bounds change later. Sizes arrive here already in
 * pixels.
 */
import type { Rectangle, Size } from '../../host.ts';
import type { WindowLook } from '../../windows/window-frame.ts';
import type { X11Connection } from '../x11/connection.ts';

/**
 * The record type takes its keys from this list, so a name must be added here before code can use
 * its atom.
 */
const atomNames = [
  'ATOM',
  'CARDINAL',
  'STRING',
  'WM_CHANGE_STATE',
  'WM_CLASS',
  'WM_HINTS',
  'WM_NORMAL_HINTS',
  'WM_SIZE_HINTS',
  'WM_STATE',
  'WM_TRANSIENT_FOR',
  '_MOTIF_WM_HINTS',
  '_NET_ACTIVE_WINDOW',
  '_NET_CLIENT_LIST_STACKING',
  '_NET_CURRENT_DESKTOP',
  '_NET_FRAME_EXTENTS',
  '_NET_REQUEST_FRAME_EXTENTS',
  '_NET_SUPPORTING_WM_CHECK',
  '_NET_WM_DESKTOP',
  '_NET_WM_STATE',
  '_NET_WM_STATE_ABOVE',
  '_NET_WM_STATE_FULLSCREEN',
  '_NET_WM_STATE_HIDDEN',
  '_NET_WM_STATE_MAXIMIZED_HORZ',
  '_NET_WM_STATE_MAXIMIZED_VERT',
  '_NET_WM_STATE_SKIP_PAGER',
  '_NET_WM_STATE_SKIP_TASKBAR',
  '_NET_WM_STATE_STICKY',
  '_NET_WM_USER_TIME',
  '_NET_WM_WINDOW_TYPE',
  '_NET_WM_WINDOW_TYPE_DIALOG',
  '_NET_WM_WINDOW_TYPE_NORMAL',
  '_NET_WM_WINDOW_TYPE_UTILITY',
] as const;

export type WindowAtoms = Readonly<Record<(typeof atomNames)[number], number>>;

export const loadWindowAtoms = (connection: X11Connection): Promise<WindowAtoms> =>
  connection.atoms(atomNames);

/** States that a hidden window is to have when it is shown. */
export interface LastingState {
  isMaximized: boolean;
  isFullScreen: boolean;
}

/** Tells the window manager what a window wants, before it is shown. It reads this only then. */
export function writeWindowHints(
  connection: X11Connection,
  atoms: WindowAtoms,
  window: number,
  { look, bounds, state }: { look: WindowLook; bounds: Rectangle; state: LastingState },
) {
  writeSizeHints(connection, atoms, window, { look, bounds, minimum: look.minimumSize });
  writeDecorations(connection, atoms, window, look);

  // A normal window without a frame counts as a utility window, as menus do; dialogs stay dialogs
  // either way.
  const type = {
    normal: look.frame ? atoms._NET_WM_WINDOW_TYPE_NORMAL : atoms._NET_WM_WINDOW_TYPE_UTILITY,
    // Window managers animate normal windows, and give real menu types no focus.
    menu: atoms._NET_WM_WINDOW_TYPE_UTILITY,
    dialog: atoms._NET_WM_WINDOW_TYPE_DIALOG,
  }[look.kind];
  connection.setNumbers(window, atoms._NET_WM_WINDOW_TYPE, atoms.ATOM, [type]);
  connection.setNumbers(window, atoms._NET_WM_STATE, atoms.ATOM, [
    ...(look.alwaysOnTop ? [atoms._NET_WM_STATE_ABOVE] : []),
    ...(look.skipTaskbar ? [atoms._NET_WM_STATE_SKIP_TASKBAR, atoms._NET_WM_STATE_SKIP_PAGER] : []),
    ...(look.visibleOnAllWorkspaces ? [atoms._NET_WM_STATE_STICKY] : []),
    ...(state.isMaximized
      ? [atoms._NET_WM_STATE_MAXIMIZED_HORZ, atoms._NET_WM_STATE_MAXIMIZED_VERT]
      : []),
    ...(state.isFullScreen ? [atoms._NET_WM_STATE_FULLSCREEN] : []),
  ]);
  // 0xffffffff stands for all workspaces. Otherwise the property is deleted, or a value from an
  // earlier showing would still bind the window to a workspace.
  if (look.visibleOnAllWorkspaces) {
    connection.setNumbers(window, atoms._NET_WM_DESKTOP, atoms.CARDINAL, [0xffffffff]);
  } else connection.send('DeleteProperty', window, atoms._NET_WM_DESKTOP);
}

export function writeSizeHints(
  connection: X11Connection,
  atoms: WindowAtoms,
  window: number,
  { look, bounds, minimum }: { look: WindowLook; bounds: Rectangle; minimum: Size },
) {
  const { x, y, width, height } = bounds;
  // A window of fixed size gets its own size as both limits: 400 by 300 gives 400, 300, 400, 300.
  // So the hints must be written again whenever its bounds change.
  const least = look.resizable ? minimum : bounds;
  const most = look.resizable ? { width: 0x7fff, height: 0x7fff } : bounds;
  const flags = hintFlags.position | hintFlags.size | hintFlags.minimum | hintFlags.maximum;
  const extent = [least.width, least.height, most.width, most.height];
  // Readers go by position: 5 numbers, 4 limits and 9 zeros make the 18 that the property has. The
  // flags add up to 63.
  connection.setNumbers(window, atoms.WM_NORMAL_HINTS, atoms.WM_SIZE_HINTS, [
    ...[flags, x, y, width, height],
    ...extent,
    // Steps, aspect ratios, base size and gravity, all unused.
    ...new Array<number>(9).fill(0),
  ]);
}

/** Position and size count as chosen by the user, or window managers would place the window. */
const hintFlags = { position: 1 | 4, size: 2 | 8, minimum: 16, maximum: 32 } as const;

export function writeDecorations(
  connection: X11Connection,
  atoms: WindowAtoms,
  window: number,
  look: WindowLook,
) {
  // Moving (4) and closing (32) are always allowed. A fixed window that can be minimized but not
  // maximized gets 4 + 8 + 32 = 44.
  const functions =
    (look.resizable ? 2 : 0) | 4 | (look.minimizable ? 8 : 0) | (look.maximizable ? 16 : 0) | 32;
  const usesFunctionsAndDecorations = 1 | 2;
  // The frame must stay third: the window's frame code compares that number with its look to
  // notice when the browser has changed it.
  connection.setNumbers(window, atoms._MOTIF_WM_HINTS, atoms._MOTIF_WM_HINTS, [
    usesFunctionsAndDecorations,
    functions,
    look.frame ? 1 : 0,
    0,
    0,
  ]);
}
