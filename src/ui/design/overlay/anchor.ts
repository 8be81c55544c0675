import type { RefObject } from 'react';

/** A component whose element others can stand next to. */
export interface ElementHandle {
  contextElement: Element | null;
}

/** What an element can be placed against: another element, or a component with one. */
export type AnchorRef = RefObject<Element | ElementHandle | null>;

export function anchorElement(anchorRef: AnchorRef | null | undefined): Element | null {
  const anchor = anchorRef?.current ?? null;
  return anchor && 'contextElement' in anchor ? anchor.contextElement : anchor;
}
