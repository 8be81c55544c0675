/*
 * Reports whether the page is both visible and focused, reading the document again on each change
 * of visibility, focus or blur. The functions stay outside the hook because useSyncExternalStore
 * subscribes anew whenever it is given a different subscribe function.
 */
import { useSyncExternalStore } from 'react';

/** Whether somebody looks at the page and works in it. */
export function usePageActive(): boolean {
  return useSyncExternalStore(subscribe, isPageActive);
}

function isPageActive(): boolean {
  return document.visibilityState === 'visible' && document.hasFocus();
}

function subscribe(notify: () => void): () => void {
  document.addEventListener('visibilitychange', notify);
  addEventListener('focus', notify);
  addEventListener('blur', notify);
  return () => {
    document.removeEventListener('visibilitychange', notify);
    removeEventListener('focus', notify);
    removeEventListener('blur', notify);
  };
}
