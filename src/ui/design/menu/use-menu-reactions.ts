import { type Dispatch, type RefObject, useEffect, useRef } from 'react';
import type { MenuRows } from './menu-rows.ts';
import { type CloseOptions, type MenuAction, type MenuState, noRow } from './menu-state.ts';
import { focusRow } from './row-elements.ts';

export interface MenuReactionOptions {
  state: MenuState;
  dispatch: Dispatch<MenuAction>;
  closeMenu: (options: CloseOptions) => void;
  contentRef: RefObject<HTMLElement | null>;
  delayFocus: number | undefined;
  /** What timers and reactions find when they come. */
  latest: RefObject<{
    menuRows: MenuRows;
    onToggle: ((event: { isOpen: boolean }) => void) | undefined;
  }>;
}

/** What follows once an update of the menu's state is on screen. */
export function useMenuReactions({
  state: { open, performCloseMenu, autoFocusItem },
  dispatch,
  closeMenu,
  contentRef,
  delayFocus,
  latest,
}: MenuReactionOptions): void {
  // A choice closes the menu only after `onSelection` has run.
  useEffect(() => {
    if (!performCloseMenu) return;
    closeMenu(performCloseMenu);
    dispatch({ type: 'RESET_DEFER_CLOSE_MENU' });
  }, [performCloseMenu, closeMenu, dispatch]);

  const previous = useRef(open);
  useEffect(() => {
    if (open === previous.current) return;
    previous.current = open;
    const { menuRows, onToggle } = latest.current;
    if (open === false) {
      // Whoever closed the menu has decided about the focus.
    } else if (open.autoFocus) {
      dispatch({ type: 'AUTOFOCUS_ITEM', index: open.index });
    } else {
      const focus = () => contentRef.current?.focus({ preventScroll: true });
      if (delayFocus === undefined) focus();
      else setTimeout(focus, delayFocus);
      menuRows.setSelectedIndex(noRow);
      menuRows.setFocusIndex(noRow);
    }
    onToggle?.({ isOpen: open !== false });
  }, [open, dispatch, contentRef, delayFocus, latest]);

  const isOpen = open !== false;
  useEffect(() => {
    if (autoFocusItem === noRow) return;
    // The rows appear with the panel and register after it.
    const timer = setTimeout(() => {
      if (isOpen) focusRow(latest.current.menuRows, autoFocusItem);
      dispatch({ type: 'RESET_AUTOFOCUS_ITEM' });
    }, delayFocus ?? 0);
    return () => clearTimeout(timer);
  }, [autoFocusItem, isOpen, delayFocus, dispatch, latest]);
}
