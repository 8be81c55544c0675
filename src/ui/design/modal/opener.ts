import { createContext } from 'react';

/** What opened the window's dialog, for one whose code arrives later, when the focus is lost. */
export const OpenerContext = createContext<Element | null>(null);

/** Looked up while each opener is still there: some go as soon as the dialog has the focus. */
const surroundings = new WeakMap<Element, readonly HTMLElement[]>();

/** What stands or stood around an opener, from within. Not the page: who has left it begins at the next one's top. */
export function surroundingsOf(opener: Element): readonly HTMLElement[] {
  return surroundings.get(opener) ?? [];
}

/** What has the keyboard. A row of a menu goes with it, so its trigger stands for it. */
export function findOpener(): Element | null {
  const opener = findFocused();
  if (opener?.isConnected) surroundings.set(opener, ancestorsOf(opener));
  return opener;
}

function ancestorsOf(element: Element): HTMLElement[] {
  const parent = element.parentElement;
  return !parent || parent.matches('main, body') ? [] : [parent, ...ancestorsOf(parent)];
}

function findFocused(): Element | null {
  const focused = document.activeElement;
  if (focused === document.body) return null;
  if (!focused?.closest('[role="menu"]')) return focused;
  const triggers = document.querySelectorAll('[aria-haspopup][aria-expanded="true"]');
  return [...triggers].find((trigger) => !trigger.closest('[role="menu"]')) ?? focused;
}
