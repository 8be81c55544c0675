/*
 * Floats a drawer over part of the page, with the work split between two nested elements. The
 * outer box is placed against an anchor by the floating hook, while the inner drawer carries the
 * size, the caller's attributes and the ref given to the motion hook, so placing and sliding don't
 * share an element. The motion hook tells when the layer is mounted, and its opening callback
 * schedules a fresh placement.
 */
import { offset } from '@floating-ui/react';
import { type Ref, useEffect, useImperativeHandle, useRef } from 'react';
import { joinClasses } from '../element/join-classes.ts';
import { floatingElevation, Layer } from '../layout/layer.tsx';
import { isMotionOn } from '../motion/motion-switch.ts';
import type { AnchorRef, ElementHandle } from '../overlay/anchor.ts';
import { useFloatingBox } from '../overlay/use-floating-box.ts';
import { usePrefersReducedMotion } from '../theme/use-prefers-reduced-motion.ts';
import * as styles from './drawer.css.ts';
import { useDrawerMotion } from './drawer-motion.ts';
import { type DrawerAlignment, type DrawerProps, drawerClasses } from './drawer-types.ts';

export interface OverlayDrawerHandle extends ElementHandle {
  /** Computes the place now. */
  update: () => void;
}

export interface OverlayDrawerProps extends DrawerProps {
  ref?: Ref<OverlayDrawerHandle>;
  /** What the drawer covers, from the edge that it comes from; its own place by default. */
  anchorRef?: AnchorRef;
  /** Moved to the end of the document. */
  isPortaled?: boolean;
}

/** A drawer that floats above a part of the page, which stays usable. */
export function OverlayDrawer({
  ref,
  anchorRef,
  isPortaled = false,
  alignment,
  isOpen,
  shouldAnimate = true,
  width,
  height,
  onWillOpen,
  onDidOpen,
  onWillClose,
  onDidClose,
  className,
  style,
  ...others
}: OverlayDrawerProps) {
  const markerRef = useRef<HTMLDivElement>(null);
  const boxRef = useRef<HTMLDivElement>(null);
  const drawerRef = useRef<HTMLDivElement>(null);
  const updateTimer = useRef<number>(undefined);
  const { hasReducedMotion } = usePrefersReducedMotion();
  // Decides the class variants only; the motion hook gets shouldAnimate as the caller passed it.
  const isAnimated = shouldAnimate && !hasReducedMotion;

  // The marker stands in for a missing anchor. It is rendered even while the drawer is hidden, so
  // the anchor exists before the box does.
  const { setBox, boxStyle, update } = useFloatingBox({
    anchorRef: anchorRef ?? markerRef,
    placement: alignment === 'right' ? 'bottom-end' : 'bottom-start',
    strategy: 'absolute',
    middleware: [coverSteps[alignment]],
    followsSizes: true,
  });
  const { isShown } = useDrawerMotion({
    elementRef: drawerRef,
    alignment,
    isOpen,
    shouldAnimate,
    // Placement runs in a later task, not inside this callback. Clearing first leaves at most one
    // timer pending when openings follow each other quickly.
    onWillOpen() {
      window.clearTimeout(updateTimer.current);
      updateTimer.current = window.setTimeout(update);
      onWillOpen?.();
    },
    onDidOpen,
    onWillClose,
    onDidClose,
  });
  // A timer left over at unmount would place a box that is gone.
  useEffect(() => () => window.clearTimeout(updateTimer.current), []);

  useImperativeHandle(
    ref,
    () => ({
      update,
      // Read on access, so a handle that was kept gives the current box, and null while the layer
      // isn't mounted.
      get contextElement() {
        return boxRef.current;
      },
    }),
    [update],
  );

  return (
    <>
      {!anchorRef && <div ref={markerRef} />}
      {isShown && (
        <Layer _elevateByZ={floatingElevation} isPortaled={isPortaled} _preferAbsolute={isPortaled}>
          <div
            ref={(element) => {
              // One element serves two readers: the handle and the floating hook. React passes
              // null on unmount, which clears both.
              boxRef.current = element;
              setBox(element);
            }}
            className={joinClasses('tvm-OverlayDrawer-overlay', styles.overlay({ alignment }))}
            style={boxStyle}
          >
            <div
              {...others}
              ref={drawerRef}
              className={joinClasses(
                'tvm-OverlayDrawer',
                drawerClasses({
                  alignment,
                  isOpen: true,
                  isElevated: true,
                  shouldAnimate: isAnimated,
                }),
                styles.overlayDrawer({ isOpen, shouldAnimate: isAnimated }),
                isMotionOn() && styles.startingPlace({ alignment }),
                className,
              )}
              style={{ ...style, inlineSize: width, blockSize: height }}
            />
          </div>
        </Layer>
      )}
    </>
  );
}
OverlayDrawer.displayName = 'Drawer.OverlayDrawer';

/** From below the anchor to over it, at the edge that the drawer comes from. */
const overAnchor = offset(({ rects }) => -rects.reference.height);
/**
 * Both placements start below the anchor, and a negative offset pulls the box up. With an anchor
 * 400px high and a drawer 150px high, left and right move up 400 to meet the anchor's top; bottom
 * moves up 150, so that the lower edges meet.
 */
const coverSteps: Record<DrawerAlignment, ReturnType<typeof offset>> = {
  left: overAnchor,
  right: overAnchor,
  bottom: offset(({ rects }) => -rects.floating.height),
};
