import { tabbableElements } from './tabbable-elements.ts';

/**
 * Whether an event comes from a button, a link or a field inside the element, which have a meaning
 * of their own; what they show elsewhere in the document counts as well.
 */
export function isOnControl(element: HTMLElement, target: EventTarget): boolean {
  if (!(target instanceof Node) || !element.contains(target)) return true;
  return tabbableElements(element).some((control) => control.contains(target));
}
