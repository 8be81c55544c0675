import type { Placement } from '@floating-ui/react';

/** Pixels that the arrow reaches out of the box. */
const reach = 5;

/** Pixels from the aligned edge to a static arrow. */
const staticOffset = 12;

const facingEdges = { top: 'bottom', right: 'left', bottom: 'top', left: 'right' } as const;

export interface ArrowPlace {
  placement: Placement;
  /** Where the arrow points at the anchor's middle. */
  position: { x?: number; y?: number };
  shift: { x?: number; y?: number } | undefined;
  hasStaticOffset: boolean;
}

/** Puts the arrow on the edge of the box that faces the anchor. */
export function placeArrow(
  arrow: HTMLElement,
  { placement, position, shift, hasStaticOffset }: ArrowPlace,
): void {
  const side = sideOf(placement);
  const alignment = placement.includes('-') ? placement.split('-')[1] : undefined;
  const isHorizontalEdge = side === 'top' || side === 'bottom';
  const axis = isHorizontalEdge ? 'x' : 'y';
  const [start, end] = isHorizontalEdge
    ? (['left', 'right'] as const)
    : (['top', 'bottom'] as const);

  const place = { left: '', top: '', right: '', bottom: '', [facingEdges[side]]: `${-reach}px` };
  if (hasStaticOffset && alignment && !shift?.[axis]) {
    place[alignment === 'start' ? start : end] = `${staticOffset}px`;
  } else if (position[axis] !== undefined) {
    place[start] = `${position[axis]}px`;
  }
  Object.assign(arrow.style, place);
}

/** The side of the anchor on which the box stands. */
export function sideOf(placement: Placement): keyof typeof facingEdges {
  const side = placement.replace(/-.*/, '');
  return side === 'top' || side === 'right' || side === 'bottom' ? side : 'left';
}
