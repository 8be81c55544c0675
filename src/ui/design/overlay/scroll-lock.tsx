import { type ReactNode, useEffect, useState } from 'react';
import * as styles from './scroll-lock.css.ts';

export interface ScrollLockProps {
  isActive: boolean;
  /** What can still be scrolled, with everything that it opens elsewhere in the document. */
  children?: ReactNode;
}

/** How many locks hold the page. */
let lockCount = 0;

/** Keeps the page around its children from being scrolled. */
export function ScrollLock({ isActive, children }: ScrollLockProps) {
  const [insideEvents] = useState(() => new WeakSet<Event>());

  useEffect(() => {
    if (!isActive) return;
    const hold = (event: Event) => {
      if (!insideEvents.has(event) && event.cancelable) event.preventDefault();
    };
    lockCount += 1;
    document.body.classList.add(styles.lockedPage);
    // The page's own scrolling areas move by these, whatever the style of the body.
    document.addEventListener('wheel', hold, { passive: false });
    document.addEventListener('touchmove', hold, { passive: false });
    return () => {
      lockCount -= 1;
      if (lockCount === 0) document.body.classList.remove(styles.lockedPage);
      document.removeEventListener('wheel', hold);
      document.removeEventListener('touchmove', hold);
    };
  }, [isActive, insideEvents]);

  const markInside = ({ nativeEvent }: { nativeEvent: Event }) =>
    void insideEvents.add(nativeEvent);
  return (
    <div className={styles.inside} onWheelCapture={markInside} onTouchMoveCapture={markInside}>
      {children}
    </div>
  );
}
ScrollLock.displayName = 'ScrollLock';
