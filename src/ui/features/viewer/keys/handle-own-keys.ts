import type { KeyboardEvent } from 'react';
import { findBinding, type KeyBinding } from './key-binding.ts';

/**
 * For `onKeyDown` of a preview: hosts may want the keys of the window for themselves, but not while the preview
 * has the keyboard.
 */
export function handleOwnKeys(bindings: readonly KeyBinding[]): (event: KeyboardEvent) => void {
  return (event) => {
    if (event.target instanceof HTMLInputElement) return;
    // Dialogs that were opened from it stand elsewhere in the page, but React hands their keys on.
    if (!(event.target instanceof Node && event.currentTarget.contains(event.target))) return;
    if (!findBinding(bindings, event.nativeEvent)?.callback(event.nativeEvent)) return;
    event.preventDefault();
    event.stopPropagation();
  };
}
