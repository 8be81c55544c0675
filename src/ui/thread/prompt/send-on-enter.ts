import type { KeyboardEvent } from 'react';

/** For fields of several lines: Shift+Enter begins another one. */
export function sendOnEnter(send: () => void): (event: KeyboardEvent) => void {
  return (event) => {
    // While letters are being composed, Enter accepts them.
    if (event.key !== 'Enter' || event.shiftKey || event.nativeEvent.isComposing) return;
    event.preventDefault();
    send();
  };
}
