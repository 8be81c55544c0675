/*
 * Puts its children at the lower edge of the window or of an anchor. Without `anchorRef` a fixed
 * div is drawn in a `Layer`; with it an `Overlay` holds the div and takes the anchor's width. The
 * remaining props go to the inner div in both cases, while the parent's `ref` gets an object with
 * `update`, not an element.
 */
import {
  type ComponentPropsWithoutRef,
  type Ref,
  type RefObject,
  useImperativeHandle,
  useRef,
} from 'react';
import { joinClasses } from '../element/join-classes.ts';
import { floatingElevation, Layer } from '../layout/layer.tsx';
import type { AnchorRef } from '../overlay/anchor.ts';
import { Overlay, type OverlayHandle } from '../overlay/overlay.tsx';
import * as styles from './snackbar.css.ts';

export interface SnackbarPositionProps extends ComponentPropsWithoutRef<'div'> {
  ref?: Ref<{ update: () => void }>;
  /** The element whose lower part holds the snackbar; the window when absent. */
  anchorRef?: AnchorRef;
  /**
   * This and `boundaryRef` go to the `Overlay` alone: without an anchor they change nothing.
   */
  isVisibleOnScroll?: boolean;
  boundaryRef?: RefObject<Element | null>;
}

/** Places a snackbar at the bottom of the window or of an element. */
export function SnackbarPosition({
  ref,
  anchorRef,
  isVisibleOnScroll = false,
  boundaryRef,
  className,
  ...others
}: SnackbarPositionProps) {
  const overlayRef = useRef<OverlayHandle>(null);
  // The overlay is looked up at the time of the call, so one handle serves for good. Without an
  // anchor there is no overlay, and `update` does nothing.
  useImperativeHandle(ref, () => ({ update: () => overlayRef.current?.update() }), []);

  if (!anchorRef) {
    return (
      <Layer _elevateByZ={floatingElevation}>
        <div
          {...others}
          className={joinClasses(
            'tvm-Snackbar-position',
            'tvm-Snackbar-position--full-screen',
            styles.position({ fullScreen: true }),
            className,
          )}
        />
      </Layer>
    );
  }
  return (
    <Overlay
      ref={overlayRef}
      anchorRef={anchorRef}
      placement="bottom-start"
      setWidthSameAsAnchor
      elementResize
      isVisibleOnScroll={isVisibleOnScroll}
      boundaryRef={boundaryRef}
    >
      <div
        {...others}
        className={joinClasses(
          'tvm-Snackbar-position',
          styles.position({ fullScreen: false }),
          className,
        )}
      />
    </Overlay>
  );
}
SnackbarPosition.displayName = 'Snackbar.Position';
