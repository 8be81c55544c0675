/*
 * Turns the options of an overlay into the list of middleware that Floating UI runs in order. Each
 * option switches a step on or off, while the distance from the anchor is a step in every list.
 * The order matters: the width is set before flipping and shifting look for room, the arrow is
 * placed after them, and hiding is judged at the end.
 */
import {
  arrow,
  flip,
  hide,
  inline,
  limitShift,
  type Middleware,
  offset,
  type Placement,
  shift,
  size,
} from '@floating-ui/react';
import type { RefObject } from 'react';

export interface OverlayStepOptions {
  boundary: Element | undefined;
  offsetDistance: number;
  auto: boolean;
  onComputed: (placement: Placement) => void;
  shiftBoundaryDirection: { horizontal: boolean; vertical: boolean };
  isVisibleOnScroll: boolean;
  shouldHideOnAnchorHidden: boolean;
  shouldHideOnOverlayEscape: boolean;
  setWidthSameAsAnchor: boolean;
  hasInlineAnchoring: boolean;
  /**
   * Without a ref there is no arrow step; with one that is still empty, the step does nothing.
   */
  arrowRef: RefObject<Element | null> | undefined;
  arrowPadding: number;
}

/** Pixels between an overlay and the edge of the window. */
const edgeDistance = 8;

/** The steps that find the place of an overlay. Each sees what those before it have decided. */
export function overlaySteps({
  boundary,
  offsetDistance,
  auto,
  onComputed,
  shiftBoundaryDirection,
  isVisibleOnScroll,
  shouldHideOnAnchorHidden,
  shouldHideOnOverlayEscape,
  setWidthSameAsAnchor,
  hasInlineAnchoring,
  arrowRef,
  arrowPadding,
}: OverlayStepOptions): Middleware[] {
  // An empty object leaves the library its own default, the ancestors that clip the box.
  const within = boundary ? { boundary } : {};
  const steps: (Middleware | false)[] = [
    isVisibleOnScroll && !auto && shift({ ...within, mainAxis: false, crossAxis: true }),
    offset(offsetDistance),
    hasInlineAnchoring && inline(),
    setWidthSameAsAnchor &&
      size({
        // Written to the element at once, since later steps need the real size: an anchor 100
        // pixels wide gives "100px", and the library measures again if that changed the box.
        apply: ({ rects, elements }) => {
          elements.floating.style.width = `${rects.reference.width}px`;
        },
      }),
    auto && flip({ ...within, fallbackStrategy: 'initialPlacement' }),
    auto &&
      (boundary
        ? shift({
            boundary,
            mainAxis: shiftBoundaryDirection.horizontal,
            crossAxis: shiftBoundaryDirection.vertical,
          })
        : shift({ padding: edgeDistance, limiter: limitShift() })),
    arrowRef !== undefined && arrow({ element: arrowRef, padding: arrowPadding }),
    auto && {
      name: 'updateAdjustedPlacement',
      // Moves nothing and only reports. A flip starts the steps again with its new side, so a box
      // that went from "bottom-start" to "top-start" reports "top-start" here.
      fn: ({ placement }) => {
        onComputed(placement);
        return {};
      },
    },
    shouldHideOnAnchorHidden && hide({ ...within, strategy: 'referenceHidden' }),
    shouldHideOnOverlayEscape && hide({ ...within, strategy: 'escaped' }),
  ];
  // Options that are off have left `false` in the list. With all of them off and no arrow, only
  // the offset remains.
  return steps.filter((step) => step !== false);
}
