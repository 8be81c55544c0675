import type { MenuRows } from './menu-rows.ts';
import { lastRow } from './menu-state.ts';

/** Gives the focus to the row at the position, which the keyboard is on from then. */
export function focusRow(rows: MenuRows, position: number, options?: FocusOptions): void {
  const elements = [...rows.items.keys()];
  const target = position === lastRow ? elements.length - 1 : position;
  elements[target]?.focus(options);
  rows.setSelectedIndex(target);
  rows.setFocusIndex(target);
}

/** The row that an event comes from, when it comes from the row itself. */
export function registeredRow(rows: MenuRows, target: EventTarget): HTMLElement | undefined {
  return target instanceof HTMLElement && rows.items.has(target) ? target : undefined;
}

export function isLink(row: HTMLElement): row is HTMLAnchorElement {
  return row instanceof HTMLAnchorElement && row.href !== '';
}
