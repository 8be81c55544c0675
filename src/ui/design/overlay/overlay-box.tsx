/*
 * Draws a floating box in a layer and keeps it next to its anchor. The props become positioning
 * steps, which `useFloatingBox` runs; the resulting place, side and hiding come back through its
 * state into the style and class of the box. The arrow belongs to the children, so its style is
 * written straight to its element after each such result.
 */
import { useCallback, useEffect, useImperativeHandle, useLayoutEffect, useRef } from 'react';
import { joinClasses } from '../element/join-classes.ts';
import { floatingElevation, Layer } from '../layout/layer.tsx';
import type { OverlayProps } from './overlay.tsx';
import { overlaySteps } from './overlay-steps.ts';
import { placeArrow } from './place-arrow.ts';
import { type Placement, useFloatingBox } from './use-floating-box.ts';

const bothDirections = { horizontal: true, vertical: true };

/** What an `Overlay` is drawn with. */
export function OverlayBox({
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
  // Filled by `attach` and read by the handle, so that others can take this box as their anchor.
  const boxRef = useRef<HTMLDivElement>(null);
  const latestOnChangePlacement = useRef(onChangePlacement);
  useEffect(() => {
    latestOnChangePlacement.current = onChangePlacement;
  });
  // Stays the same function in every render, so steps kept from an earlier one still report to the
  // newest callback.
  const onComputed = useCallback(
    (computed: Placement) => latestOnChangePlacement.current?.(computed),
    [],
  );

  // The boundary is read during the render: a ref that is still empty then counts as no boundary
  // until a later render.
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
      // Read at the time of asking: null before the box is attached and after it is gone.
      get contextElement() {
        return boxRef.current;
      },
    }),
    [update],
  );

  // Runs before the browser paints, so the arrow doesn't show on its old edge when the box changes
  // sides. There is no arrow data before the first computation.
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

  // Both hiding steps report under the one name `hide`, each with its own field, and either is
  // enough.
  const isHidden = middlewareData.hide?.referenceHidden || middlewareData.hide?.escaped;
  // A new function in each render would make React detach and attach the box every time.
  const attach = useCallback(
    (element: HTMLDivElement | null) => {
      boxRef.current = element;
      setBox(element);
    },
    [setBox],
  );
  // The computed style comes after the caller's, which therefore can't change position, top, left
  // or transform. A hidden box stays in the document and can still be measured, so it can come
  // back.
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
