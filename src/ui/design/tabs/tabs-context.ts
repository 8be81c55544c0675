import { createContext, type RefObject } from 'react';
import type { MenuRowHandle } from '../menu/menu-row.tsx';
import type { MenuWrapperHandle } from '../menu/menu-wrapper.tsx';

export interface TabsContextValue {
  selectedTab: string;
  /** Selected, and nothing else was asked for since: the owner may need a moment for it. */
  isSettledOn: (id: string) => boolean;
  /** A choice by the keyboard opens the overflow menu for a tab that stands in it. */
  selectTab: (id: string, options?: { isByKeyboard?: boolean }) => void;
  /** Selects the next tab (+1) or the one before (-1) and gives it the focus. */
  moveFocus: (direction: 1 | -1) => void;
  /** The tabs by id. */
  tabs: ReadonlyMap<string, HTMLElement>;
  /** Adds a tab; returns how to take it away. */
  registerTab: (id: string, element: HTMLElement) => () => void;
  selectorColor: string | undefined;
  /** Whether the selector slides to its next place. */
  shouldAnimate: boolean;
  setShouldAnimate: (shouldAnimate: boolean) => void;
  /** Tab id to whether the tab fits in the row; empty before that was measured. */
  visibilityMap: Readonly<Record<string, boolean>>;
  setVisibilityMap: (map: Readonly<Record<string, boolean>>) => void;
  isMenuOpen: boolean;
  setIsMenuOpen: (isOpen: boolean) => void;
  closeMenu: () => void;
  overflowMenuRef: RefObject<MenuWrapperHandle | null>;
  /** The rows of the overflow menu by tab id. */
  overflowRows: Map<string, MenuRowHandle>;
}

const nothing = () => {};

export const TabsContext = createContext<TabsContextValue>({
  selectedTab: '',
  isSettledOn: () => false,
  selectTab: nothing,
  moveFocus: nothing,
  tabs: new Map(),
  registerTab: () => nothing,
  selectorColor: undefined,
  shouldAnimate: true,
  setShouldAnimate: nothing,
  visibilityMap: {},
  setVisibilityMap: nothing,
  isMenuOpen: false,
  setIsMenuOpen: nothing,
  closeMenu: nothing,
  overflowMenuRef: { current: null },
  overflowRows: new Map(),
});
