import {
  type ComponentPropsWithoutRef,
  type ReactNode,
  type Ref,
  type RefObject,
  useCallback,
  useEffect,
  useImperativeHandle,
  useLayoutEffect,
  useRef,
} from 'react';
import { joinClasses } from '../element/join-classes.ts';
import { floatingElevation, Layer } from '../layout/layer.tsx';
import type { AnchorRef } from './anchor.ts';
import { overlaySteps } from './overlay-steps.ts';
import { placeArrow } from './place-arrow.ts';
import { type Placement, useFloatingBox } from './use-floating-box.ts';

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

const bothDirections = { horizontal: true, vertical: true };

/** A box that floats next to another element. It computes nothing while it isn't drawn. */
export function Overlay({
  ref,
  anchorRef,
  placement,
  boundaryRef,
  offsetDistance = 0,
  auto = false,
  onChangePlacement,
  shiftBoundaryDirection = bothDirections,
  isVisibleOnScroll = false,
  shouldHideOnAnchorHidden = false,
  shouldHideOnOverlayEscape = false,
  setWidthSameAsAnchor = false,
  hasInlineAnchoring = false,
  arrowRef,
  _arrowPadding: arrowPadding = 6,
  hasStaticArrowOffset = false,
  elementResize = false,
  positioningStrategy = 'absolute',
  isPortaled = true,
  style,
  className,
  children,
  ...others
}: OverlayProps) {
  const boxRef = useRef<HTMLDivElement>(null);
  const latestOnChangePlacement = useRef(onChangePlacement);
  useEffect(() => {
    latestOnChangePlacement.current = onChangePlacement;
  });
  const onComputed = useCallback(
    (computed: Placement) => latestOnChangePlacement.current?.(computed),
    [],
  );

  const box = useFloatingBox({
    anchorRef,
    placement,
    strategy: positioningStrategy,
    followsSizes: elementResize,
    middleware: overlaySteps({
      boundary: boundaryRef?.current ?? undefined,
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
    }),
  });
  const { setBox, update, middlewareData } = box;

  useImperativeHandle(
    ref,
    () => ({
      update,
      get contextElement() {
        return boxRef.current;
      },
    }),
    [update],
  );

  useLayoutEffect(() => {
    const arrowElement = arrowRef?.current;
    if (!arrowElement || !middlewareData.arrow) return;
    placeArrow(arrowElement, {
      placement: box.placement,
      position: middlewareData.arrow,
      shift: middlewareData.shift,
      hasStaticOffset: hasStaticArrowOffset,
    });
  }, [arrowRef, box.placement, middlewareData, hasStaticArrowOffset]);

  const isHidden = middlewareData.hide?.referenceHidden || middlewareData.hide?.escaped;
  const attach = useCallback(
    (element: HTMLDivElement | null) => {
      boxRef.current = element;
      setBox(element);
    },
    [setBox],
  );
  return (
    <Layer isPortaled={isPortaled} _elevateByZ={floatingElevation} _preferAbsolute>
      <div
        {...others}
        ref={attach}
        className={joinClasses('tvm-Overlay', `tvm-Overlay--${box.placement}`, className)}
        style={{ ...style, ...box.boxStyle, ...(isHidden ? { visibility: 'hidden' } : undefined) }}
      >
        {children}
      </div>
    </Layer>
  );
}
Overlay.displayName = 'Overlay';
