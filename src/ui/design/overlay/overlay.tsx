import type { ComponentPropsWithoutRef, ReactNode, Ref, RefObject } from 'react';
import type { AnchorRef } from './anchor.ts';
import { overlayPart } from './late-overlays.ts';
import type { Placement } from './use-floating-box.ts';

export interface OverlayHandle {
  /** Computes the place now, with the anchor as it is now. */
  update: () => void;
  /** The box. */
  contextElement: HTMLElement | null;
}

export interface OverlayProps extends Omit<ComponentPropsWithoutRef<'div'>, 'children'> {
  ref?: Ref<OverlayHandle>;
  anchorRef: AnchorRef | null | undefined;
  placement: Placement;
  /** Bounds flipping, shifting and hiding; the window when absent. */
  boundaryRef?: RefObject<Element | null> | undefined;
  /** Pixels between the anchor and the box. */
  offsetDistance?: number | undefined;
  /** Flips and shifts to stay in view. */
  auto?: boolean | undefined;
  /** Told where the box stands after every computation, with `auto`. */
  onChangePlacement?: ((placement: Placement) => void) | undefined;
  /** With a boundary: along which axes the box may be shifted into it. */
  shiftBoundaryDirection?: { horizontal: boolean; vertical: boolean };
  /** Without `auto`: keeps the box inside the boundary when the page scrolls. */
  isVisibleOnScroll?: boolean;
  shouldHideOnAnchorHidden?: boolean;
  shouldHideOnOverlayEscape?: boolean;
  setWidthSameAsAnchor?: boolean;
  /** For an anchor in running text that may wrap. */
  hasInlineAnchoring?: boolean;
  arrowRef?: RefObject<HTMLElement | null>;
  /** Pixels between the arrow and the corners of the box. */
  _arrowPadding?: number;
  /** Puts the arrow at a fixed distance from the aligned edge. */
  hasStaticArrowOffset?: boolean;
  /** Also looks again when the anchor or the box changes its size. */
  elementResize?: boolean;
  positioningStrategy?: 'absolute' | 'fixed';
  isPortaled?: boolean;
  children?: ReactNode;
}

/** A box that floats next to another element. It computes nothing while it isn't drawn. */
export const Overlay = overlayPart<OverlayProps>('Overlay', (parts) => parts.OverlayBox);
