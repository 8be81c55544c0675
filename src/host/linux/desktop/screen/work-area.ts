import type { Rectangle } from '../../../host.ts';
import { intersection } from './rectangles.ts';

/**
 * What a panel keeps free for itself along the edges of the whole screen, in pixels: the depth at
 * the left, right, top and bottom, then where each of these strips begins and ends.
 */
export type ReservedEdges = readonly number[];

/** The part of a monitor that panels leave free. `whole` spans all monitors. */
export function withoutReservedEdges(
  monitor: Rectangle,
  whole: Rectangle,
  panels: readonly ReservedEdges[],
): Rectangle {
  let free = monitor;
  for (const [left = 0, right = 0, top = 0, bottom = 0, ...ranges] of panels) {
    const [leftFrom = 0, leftTo = 0, rightFrom = 0, rightTo = 0] = ranges;
    const [topFrom = 0, topTo = 0, bottomFrom = 0, bottomTo = 0] = ranges.slice(4);
    const strips = [
      { x: 0, y: leftFrom, width: left, height: leftTo - leftFrom + 1 },
      { x: whole.width - right, y: rightFrom, width: right, height: rightTo - rightFrom + 1 },
      { x: topFrom, y: 0, width: topTo - topFrom + 1, height: top },
      { x: bottomFrom, y: whole.height - bottom, width: bottomTo - bottomFrom + 1, height: bottom },
    ];
    strips.forEach((strip, index) => {
      const taken = intersection(free, strip);
      if (taken) free = without(free, taken, index < 2 ? 'x' : 'y');
    });
  }
  return free;
}

/**
 * A strip that reaches across all of the monitor belongs to a panel on the one behind it, which can
 * only be described from the edge of the whole screen.
 */
function without(area: Rectangle, taken: Rectangle, axis: 'x' | 'y'): Rectangle {
  const side = axis === 'x' ? 'width' : 'height';
  if (taken[side] >= area[side]) return area;
  const isAtStart = taken[axis] === area[axis];
  return {
    ...area,
    [axis]: isAtStart ? area[axis] + taken[side] : area[axis],
    [side]: area[side] - taken[side],
  };
}
