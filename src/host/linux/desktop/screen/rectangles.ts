/*
 * Computes overlaps and distances of rectangles, in whatever unit the caller uses for both
 * arguments.
 */
import type { Point, Rectangle } from '../../../host.ts';

/** The part that both cover; undefined when they share nothing. */
export function intersection(one: Rectangle, other: Rectangle): Rectangle | undefined {
  const x = Math.max(one.x, other.x);
  const y = Math.max(one.y, other.y);
  const width = Math.min(one.x + one.width, other.x + other.width) - x;
  const height = Math.min(one.y + one.height, other.y + other.height) - y;
  // Rectangles that only touch give a width or height of 0 here.
  return width > 0 && height > 0 ? { x, y, width, height } : undefined;
}

export function sharedArea(one: Rectangle, other: Rectangle): number {
  const shared = intersection(one, other);
  return shared ? shared.width * shared.height : 0;
}

/** 0 for a point inside. */
export function distanceToPoint({ x, y, width, height }: Rectangle, point: Point): number {
  // The last column inside is x + width - 1, so with x 0 and width 100 a point at 100 is 1 away.
  return Math.hypot(
    Math.max(x - point.x, 0, point.x - (x + width - 1)),
    Math.max(y - point.y, 0, point.y - (y + height - 1)),
  );
}
