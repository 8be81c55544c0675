import { tabbableElements } from './tabbable-elements.ts';

/**
 * Gives the keyboard to what takes the place of a control that goes away: the control with the same
 * label, so that "Next" can be pressed again and again, else the last one.
 */
export function handOverFocus(from: Element, to: HTMLElement): void {
  const controls = tabbableElements(to);
  const successor =
    controls.find(({ textContent }) => textContent === from.textContent) ?? controls.at(-1);
  successor?.focus({ preventScroll: true });
}
