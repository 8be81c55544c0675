/*
 * Turns a placement into the direction in which the bubble lies from its trigger, for the motion
 * and the styles of the bubble.
 */
import { sideOf } from '../overlay/place-arrow.ts';
import type { Placement } from '../overlay/use-floating-box.ts';

export type PlacementDirection = 'up' | 'down' | 'left' | 'right';

const directions = { top: 'up', bottom: 'down', left: 'left', right: 'right' } as const;

/** Where a bubble stands, seen from its trigger. */
export function placementDirection(placement: Placement): PlacementDirection {
  return directions[sideOf(placement)];
}
