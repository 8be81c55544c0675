/*
 * Draws a modal drawer with its scrim and routes the ways to close it to onRequestClose: Escape
 * inside the drawer, Escape after the focus was lost, and a click on the scrim. It doesn't change
 * isOpen itself; the owner does that, and motion, focus and scroll lock follow the prop. While the
 * drawer slides out it stays rendered, with the scroll lock already off.
 */
import {
  type KeyboardEvent,
  type MouseEvent,
  useEffect,
  useLayoutEffect,
  useRef,
  useState,
} from 'react';
import { joinClasses } from '../element/join-classes.ts';
import { Layer, modalElevation } from '../layout/layer.tsx';
import { openBodyClass } from '../modal/open-modals.ts';
import { keepTabInside } from '../modal/use-modal-focus.ts';
import { isMotionOn } from '../motion/motion-switch.ts';
import { ScrollLock } from '../overlay/scroll-lock.tsx';
import { usePrefersReducedMotion } from '../theme/use-prefers-reduced-motion.ts';
import * as styles from './drawer.css.ts';
import { useDrawerMotion } from './drawer-motion.ts';
import { drawerClasses } from './drawer-types.ts';
import type { LostKey, ModalDrawerProps } from './modal-drawer.tsx';
import { useDrawerFocus } from './use-drawer-focus.ts';

/** What a `ModalDrawer` draws from its first opening on. */
export function ModalDrawerPanel({
  alignment,
  isOpen,
  shouldAnimate = true,
  width,
  height,
  onWillOpen,
  onDidOpen,
  onWillClose,
  onDidClose,
  onRequestClose,
  shouldCloseOnScrimClick = true,
  hasScrollLock = true,
  returnFocusRef,
  className,
  style,
  onKeyDown,
  ...others
}: ModalDrawerProps) {
  const drawerRef = useRef<HTMLDivElement>(null);
  const { hasReducedMotion } = usePrefersReducedMotion();
  const isAnimated = shouldAnimate && !hasReducedMotion;
  const { isShown } = useDrawerMotion({
    elementRef: drawerRef,
    alignment,
    isOpen,
    shouldAnimate,
    onWillOpen,
    onDidOpen,
    onWillClose,
    onDidClose,
  });
  useDrawerFocus({ drawerRef, isOpen, returnFocusRef });

  // What had the keyboard may be gone, and no element hears the keys then.
  const latestRequest = useRef(onRequestClose);
  // Keeps the newest callback in a ref, so the listener below can stay in place while the owner
  // passes a new function on each render.
  useEffect(() => {
    latestRequest.current = onRequestClose;
  });
  useEffect(() => {
    if (!isOpen) return;
    const closeByLostKey = (event: LostKey) => {
      // A key pressed in a focused element has that element as its target, so this takes only keys
      // that land on the body, and Escape in the drawer isn't handled twice.
      const isMeant = event.target === document.body && !event.defaultPrevented;
      // While the class of an open modal is on the body, Escape is left to that dialog.
      const isDialogOpen = document.body.classList.contains(openBodyClass);
      if (event.key === 'Escape' && isMeant && !isDialogOpen) latestRequest.current?.(event);
    };
    document.addEventListener('keydown', closeByLostKey);
    return () => document.removeEventListener('keydown', closeByLostKey);
  }, [isOpen]);

  if (!isShown) return null;

  function handleKeys(event: KeyboardEvent<HTMLDivElement>) {
    // A dialog that was opened from here sees to its own keys.
    if (!event.currentTarget.contains(event.target as Node)) return;
    // Stops every key from inside the drawer, not just Escape, so that shortcuts of the components
    // around it don't react to typing here.
    event.stopPropagation();
    // During text composition Escape belongs to the input method, so it must not close the drawer.
    if (event.key === 'Escape' && !event.nativeEvent.isComposing) onRequestClose?.(event);
  }

  return (
    <Layer _elevateByZ={modalElevation} onKeyDown={handleKeys}>
      <ScrollLock isActive={isOpen && hasScrollLock}>
        <Scrim
          isOpen={isOpen}
          shouldAnimate={isAnimated}
          onClick={(event) => {
            if (shouldCloseOnScrimClick) onRequestClose?.(event);
          }}
        />
        <div
          role="dialog"
          aria-modal="true"
          {...others}
          ref={drawerRef}
          tabIndex={-1}
          className={joinClasses(
            'tvm-ModalDrawer',
            drawerClasses({ alignment, isOpen, isElevated: true, shouldAnimate: isAnimated }),
            styles.modalDrawer({ alignment }),
            isMotionOn() && styles.startingPlace({ alignment }),
            className,
          )}
          style={{ ...style, inlineSize: width, blockSize: height }}
          onKeyDown={(event) => {
            // The owner's handler comes first; then keepTabInside gets the same event, with the
            // drawer's element as the boundary.
            onKeyDown?.(event);
            keepTabInside(drawerRef.current, event);
          }}
        />
      </ScrollLock>
    </Layer>
  );
}
interface ScrimProps {
  isOpen: boolean;
  shouldAnimate: boolean;
  onClick: (event: MouseEvent) => void;
}

/** Dims the page behind the drawer. */
function Scrim({ isOpen, shouldAnimate, onClick }: ScrimProps) {
  const scrimRef = useRef<HTMLDivElement>(null);
  // Starts false even if the scrim mounts open: the first render is clear, and only the render
  // after the layout effect turns it opaque, which starts the fade.
  const [isLateOpen, setIsLateOpen] = useState(false);
  useLayoutEffect(() => {
    // The browser has to know the look before, or it makes no transition to the new one.
    void scrimRef.current?.offsetWidth;
    setIsLateOpen(isOpen);
  }, [isOpen]);
  // Without animation no second step is needed, and the scrim follows isOpen in the same render.
  const isVisible = shouldAnimate ? isLateOpen : isOpen;

  return (
    <div
      ref={scrimRef}
      aria-hidden="true"
      tabIndex={-1}
      data-testid="tvmModalDrawerScrim"
      className={joinClasses(
        'tvm-ModalDrawer-scrim',
        styles.scrim({ isOpen: isVisible, shouldAnimate }),
        isVisible && 'tvm-ModalDrawer-scrim--isOpen',
        shouldAnimate && 'tvm-ModalDrawer-scrim--shouldAnimate',
      )}
      // The focus stays in the drawer, where the keys are heard.
      onMouseDown={(event) => event.preventDefault()}
      onClick={onClick}
    />
  );
}
