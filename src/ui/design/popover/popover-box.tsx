import { arrow, flip, hide, limitShift, offset, shift, size } from '@floating-ui/react';
import { type ReactNode, useEffect, useLayoutEffect, useMemo, useRef } from 'react';
import { floatingElevation, Layer } from '../layout/layer.tsx';
import { useMotion } from '../motion/use-motion.ts';
import { ClickOutside } from '../overlay/click-outside.tsx';
import { placeArrow } from '../overlay/place-arrow.ts';
import { ScrollLock } from '../overlay/scroll-lock.tsx';
import { useFloatingBox } from '../overlay/use-floating-box.ts';
import { type PopoverContextValue, takesFocusOnOpen, usePopover } from './popover-context.ts';
import { createPopoverMotion } from './popover-motion-states.ts';
import { usePopoverEscape } from './use-popover-escape.ts';

/** Pixels that the arrow needs between the anchor and the popover. */
const arrowRoom = 9;

/** What `Popover.Overlay` draws from its first opening on. */
export function PopoverBox({ children }: { children?: ReactNode }) {
  const popover = usePopover('Popover.Overlay');
  const { open, containerEl, triggerEl, anchorEl, arrowEl, withMotion } = popover;
  const anchor = anchorEl ?? triggerEl;
  const motionRef = useRef<HTMLDivElement>(null);
  const motionStates = useMemo(() => createPopoverMotion(withMotion), [withMotion]);

  const box = useFloatingBox({
    anchorRef: useMemo(() => ({ current: anchor }), [anchor]),
    placement: popover.placement ?? 'bottom',
    strategy: 'absolute',
    middleware: popoverSteps(popover),
    followsSizes: true,
  });
  const { placement, middlewareData } = box;

  const { isMotionRunning } = useMotion({
    elementRef: motionRef,
    states: motionStates(placement),
    currentState: open ? 'open' : 'close',
  });

  useLayoutEffect(() => {
    if (!arrowEl || !middlewareData.arrow) return;
    placeArrow(arrowEl, {
      placement,
      position: middlewareData.arrow,
      shift: middlewareData.shift,
      hasStaticOffset: popover.hasStaticArrowOffset ?? false,
    });
  }, [arrowEl, placement, middlewareData, popover.hasStaticArrowOffset]);

  usePopoverEscape(popover);

  const takesFocus = takesFocusOnOpen(popover);
  useEffect(() => {
    // A field of the content may have taken it already.
    if (!open || !containerEl || !takesFocus || containerEl.contains(document.activeElement))
      return;
    // Before it has its place it stands at the top of the document.
    containerEl.focus({ preventScroll: true });
  }, [open, containerEl, takesFocus]);

  if (!open && !isMotionRunning) return null;
  const isHidden = middlewareData.hide?.referenceHidden || middlewareData.hide?.escaped;
  return (
    <Layer isPortaled={popover.isPortaled ?? true} _elevateByZ={floatingElevation} _preferAbsolute>
      <div ref={box.setBox} style={{ ...box.boxStyle, ...(isHidden && { visibility: 'hidden' }) }}>
        <ScrollLock isActive={open && popover.hasScrollLock === true}>
          <ClickOutside
            isActive={open}
            isBlock
            shouldPropagateMouseEvents
            onClickOutside={({ target }) => {
              // The trigger sees to its own clicks.
              const isOnTrigger = target instanceof Node && triggerEl?.contains(target);
              if (popover.closeOnOutsideClick && !isOnTrigger) popover.closePopover(false);
            }}
          >
            <div ref={motionRef}>{children}</div>
          </ClickOutside>
        </ScrollLock>
      </div>
    </Layer>
  );
}
function popoverSteps({
  placement = 'bottom',
  boundaryEl,
  offsetDistance,
  withArrow,
  arrowEl,
  setAvailableHeight,
  shouldHideOnAnchorHidden = true,
  shouldHideOnEscaped = true,
}: PopoverContextValue) {
  const within = boundaryEl ? { boundary: boundaryEl } : {};
  const isBeside = /^(left|right)/.test(placement);
  return [
    offset(offsetDistance + (withArrow ? arrowRoom : 0)),
    flip({
      ...within,
      // Above or below it scrolls where it is too high for both: the side with more room shows more.
      fallbackStrategy: isBeside ? 'initialPlacement' : 'bestFit',
      // A wide anchor may leave no room on either side. The height is no reason: it is shifted.
      ...(isBeside && {
        crossAxis: false,
        fallbackAxisSideDirection: 'start',
      }),
    }),
    shift(boundaryEl ? { boundary: boundaryEl, crossAxis: true } : { limiter: limitShift() }),
    size({
      ...within,
      // Whole pixels, or each would be a reason to look for a place again.
      apply: ({ availableHeight }) => setAvailableHeight(Math.floor(availableHeight)),
    }),
    shouldHideOnAnchorHidden && hide({ ...within, strategy: 'referenceHidden' }),
    shouldHideOnEscaped && hide({ ...within, strategy: 'escaped' }),
    arrowEl !== null && arrow({ element: arrowEl, padding: 12 }),
  ].filter((step) => step !== false);
}
