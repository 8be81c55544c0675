import type { KeyboardEvent } from 'react';

/**
 * For `onKeyDown` of something that can be clicked and has the focus, but is no button: the Enter
 * key and the space bar click it.
 */
export function activateOnEnterOrSpace(event: KeyboardEvent<HTMLElement>): void {
  // A button inside it has these keys to itself.
  if (event.target !== event.currentTarget) return;
  if (event.key !== 'Enter' && event.key !== ' ') return;
  event.preventDefault();
  event.currentTarget.click();
}
