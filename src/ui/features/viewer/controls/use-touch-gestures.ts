import { type TouchEvent, useRef } from 'react';

/** Milliseconds after which a touch isn't a gesture any more. */
const longestGesture = 500;
/** Pixels. */
const shortestSwipeAside = 100;
const shortestSwipeDown = 50;

export interface GestureHandlers {
  onSwipeLeft: () => void;
  onSwipeRight: () => void;
  onTap: (() => void) | undefined;
}

/** For an element: tells swipes and taps of one finger. */
export function useTouchGestures({ onSwipeLeft, onSwipeRight, onTap }: GestureHandlers) {
  const touch = useRef({ time: 0, x: 0, y: 0, isVoid: false, isTap: false });
  return {
    onTouchStart({ touches, changedTouches }: TouchEvent) {
      const { pageX: x = 0, pageY: y = 0 } = changedTouches[0] ?? {};
      const isVoid = touch.current.isVoid || touches.length > 1;
      touch.current = { time: performance.now(), x, y, isVoid, isTap: false };
    },
    onTouchEnd({ touches, changedTouches }: TouchEvent) {
      const { time, x, y, isVoid } = touch.current;
      if (isVoid) {
        // A finger of a pinch may stay a moment longer.
        touch.current.isVoid = touches.length > 0;
        return;
      }
      const end = changedTouches[0];
      if (!end || performance.now() - time > longestGesture) return;
      const [dx, dy] = [end.pageX - x, end.pageY - y];
      const isAside = Math.abs(dx) > Math.abs(dy);
      if (isAside && dx <= -shortestSwipeAside) onSwipeLeft();
      else if (isAside && dx >= shortestSwipeAside) onSwipeRight();
      else if (isAside || dy < shortestSwipeDown) touch.current.isTap = true;
    },
    /** Comes after the touch, and without one from a mouse. */
    onClick() {
      if (!touch.current.isTap) return;
      touch.current.isTap = false;
      onTap?.();
    },
  };
}
