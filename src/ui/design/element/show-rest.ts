import { flushSync } from 'react-dom';
import { tabbableElements } from './tabbable-elements.ts';

/**
 * For a button at the end of a list that shows the rest and goes with that: the keyboard finds the first of
 * the rest in its place.
 */
export function showRest(button: HTMLElement, show: () => void): void {
  const last = button.previousElementSibling;
  const hadFocus = button === document.activeElement;
  flushSync(show);
  if (!hadFocus || !last?.parentElement) return;
  const isBelow = (control: Element) =>
    !last.contains(control) &&
    last.compareDocumentPosition(control) === Node.DOCUMENT_POSITION_FOLLOWING;
  tabbableElements(last.parentElement).find(isBelow)?.focus();
}
