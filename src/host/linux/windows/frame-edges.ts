import type { Rectangle } from '../../host.ts';
import type { X11Connection } from '../x11/connection.ts';
import type { WindowAtoms } from './window-hints.ts';

/** How far a window manager's title bar and borders reach beyond a window, in pixels. */
export interface FrameEdges {
  left: number;
  right: number;
  top: number;
  bottom: number;
}

export const noEdges: FrameEdges = { left: 0, right: 0, top: 0, bottom: 0 };

/** Undefined where the window manager says nothing, as i3 does of windows that it has. */
export async function readFrameEdges(
  connection: X11Connection,
  atoms: WindowAtoms,
  window: number,
): Promise<FrameEdges | undefined> {
  const numbers = await connection.getNumbers(window, atoms._NET_FRAME_EXTENTS);
  const [left, right, top, bottom] = numbers;
  if (left === undefined || right === undefined || top === undefined || bottom === undefined) {
    return undefined;
  }
  return { left, right, top, bottom };
}

/** The window within the place that it has together with its edges. */
export function withoutEdges(outer: Rectangle, edges: FrameEdges): Rectangle {
  return {
    // Window managers place the corner of the frame where a window asks to stand.
    x: outer.x,
    y: outer.y,
    width: Math.max(1, outer.width - edges.left - edges.right),
    height: Math.max(1, outer.height - edges.top - edges.bottom),
  };
}
