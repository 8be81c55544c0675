import { useSyncExternalStore } from 'react';

/** Whether the window is narrower than 800 pixels. */
export function useIsNarrowWindow(): boolean {
  return useSyncExternalStore(subscribeToResize, isNarrow);
}

/** Whether the window has little room: narrow, or low while not wide either. */
export function useIsCompactWindow(): boolean {
  return useSyncExternalStore(subscribeToResize, isCompact);
}

/** Pixels. */
export function useWindowWidth(): number {
  return useSyncExternalStore(subscribeToResize, () => window.innerWidth);
}

function isNarrow(): boolean {
  return window.innerWidth < 800;
}

function isCompact(): boolean {
  return isNarrow() || (window.innerHeight < 650 && window.innerWidth < 1000);
}

function subscribeToResize(listener: () => void): () => void {
  window.addEventListener('resize', listener, { passive: true });
  return () => window.removeEventListener('resize', listener);
}
