import type { MediaEdit } from '#api/records/media-edit.ts';

export interface Size {
  width: number;
  height: number;
}

/** What is cut away at each side, as a share of the picture. */
export interface Insets {
  left: number;
  top: number;
  right: number;
  bottom: number;
}

type Orientation = Pick<MediaEdit, 'rotate' | 'horizontalFlip'>;

const nothing: Insets = { left: 0, top: 0, right: 0, bottom: 0 };

/** As it is seen, turned and mirrored. */
export function insetsOnScreen(
  crop: MediaEdit['crop'],
  { width, height }: Size,
  { rotate, horizontalFlip }: Orientation,
): Insets {
  if (!crop) return nothing;
  const insets = {
    left: crop.left / width,
    top: crop.top / height,
    right: 1 - (crop.left + crop.width) / width,
    bottom: 1 - (crop.top + crop.height) / height,
  };
  const turned = turn(insets, rotate / 90);
  return horizontalFlip ? mirror(turned) : turned;
}

/** In pixels of the film itself. Undefined when nothing is cut away. */
export function cropOfInsets(
  insets: Insets,
  { width, height }: Size,
  { rotate, horizontalFlip }: Orientation,
): MediaEdit['crop'] {
  const upright = turn(horizontalFlip ? mirror(insets) : insets, (4 - rotate / 90) % 4);
  const left = Math.round(upright.left * width);
  const top = Math.round(upright.top * height);
  const right = Math.round((1 - upright.right) * width);
  const bottom = Math.round((1 - upright.bottom) * height);
  if (left === 0 && top === 0 && right === width && bottom === height) return undefined;
  return { left, top, width: right - left, height: bottom - top };
}

/** Quarters, clockwise. */
function turn({ left, top, right, bottom }: Insets, quarters: number): Insets {
  if (quarters <= 0) return { left, top, right, bottom };
  return turn({ top: left, right: top, bottom: right, left: bottom }, quarters - 1);
}

function mirror({ left, right, ...others }: Insets): Insets {
  return { ...others, left: right, right: left };
}

export const cropHandles = [
  ['top', 'left'],
  ['top'],
  ['top', 'right'],
  ['left'],
  ['right'],
  ['bottom', 'left'],
  ['bottom'],
  ['bottom', 'right'],
  [],
] as const satisfies readonly (readonly (keyof Insets)[])[];

export type CropHandleEdges = (typeof cropHandles)[number];

/**
 * Moves the edges that a handle holds, or all of the box. It stays in the picture and keeps its least size.
 *
 * @param least shares of the picture
 */
export function moveCrop(
  insets: Insets,
  edges: CropHandleEdges,
  { x, y }: { x: number; y: number },
  least: Size,
): Insets {
  const { left, top, right, bottom } = insets;
  const within = (value: number, most: number) => Math.min(Math.max(0, value), Math.max(0, most));
  if (edges.length === 0) {
    const [across, down] = [left + right, top + bottom];
    const [newLeft, newTop] = [within(left + x, across), within(top + y, down)];
    return { left: newLeft, right: across - newLeft, top: newTop, bottom: down - newTop };
  }
  const held: readonly string[] = edges;
  return {
    left: held.includes('left') ? within(left + x, 1 - right - least.width) : left,
    right: held.includes('right') ? within(right - x, 1 - left - least.width) : right,
    top: held.includes('top') ? within(top + y, 1 - bottom - least.height) : top,
    bottom: held.includes('bottom') ? within(bottom - y, 1 - top - least.height) : bottom,
  };
}
