import { createContext } from 'react';

/** What opened the window's dialog, for one whose code arrives later, when the focus is lost. */
export const OpenerContext = createContext<Element | null>(null);

/** What has the keyboard. A row of a menu goes with it, so its trigger stands for it. */
export function findOpener(): Element | null {
  const focused = document.activeElement;
  if (focused === document.body) return null;
  if (!focused?.closest('[role="menu"]')) return focused;
  const triggers = document.querySelectorAll('[aria-haspopup][aria-expanded="true"]');
  return [...triggers].find((trigger) => !trigger.closest('[role="menu"]')) ?? focused;
}
