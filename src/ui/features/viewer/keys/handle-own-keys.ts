import type { KeyboardEvent } from 'react';
import { findBinding, type KeyBinding } from './key-binding.ts';

/**
 * For `onKeyDown` of a preview: hosts may want the keys of the window for themselves, but not while the preview
 * has the keyboard.
 */
export function handleOwnKeys(bindings: readonly KeyBinding[]): (event: KeyboardEvent) => void {
  return (event) => {
    if (event.target instanceof HTMLInputElement) return;
    if (!findBinding(bindings, event.nativeEvent)?.callback(event.nativeEvent)) return;
    event.preventDefault();
    event.stopPropagation();
  };
}
