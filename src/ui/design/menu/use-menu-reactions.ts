import { type Dispatch, type RefObject, useEffect, useLayoutEffect, useRef } from 'react';
import type { MenuRows } from './menu-rows.ts';
import { type CloseOptions, type MenuAction, type MenuState, noRow } from './menu-state.ts';
import { focusRow } from './row-elements.ts';

export interface MenuReactionOptions {
  state: MenuState;
  dispatch: Dispatch<MenuAction>;
  closeMenu: (options: CloseOptions) => void;
  contentRef: RefObject<HTMLElement | null>;
  delayFocus: number | undefined;
  rows: MenuRows;
  /** What timers and reactions find when they come. */
  latest: RefObject<{
    menuRows: MenuRows;
    onToggle: ((event: { isOpen: boolean }) => void) | undefined;
  }>;
}

/** What follows once an update of the menu's state is on screen. */
export function useMenuReactions({
  state: { open, performCloseMenu },
  dispatch,
  closeMenu,
  contentRef,
  delayFocus,
  rows,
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
    } else if (!open.autoFocus) {
      const focus = () => contentRef.current?.focus({ preventScroll: true });
      if (delayFocus === undefined) focus();
      else setTimeout(focus, delayFocus);
      menuRows.setSelectedIndex(noRow);
      menuRows.setFocusIndex(noRow);
    }
    onToggle?.({ isOpen: open !== false });
  }, [open, contentRef, delayFocus, latest]);

  // In the update that draws the rows: no key can come between the opening and the focus.
  const focused = useRef(open);
  useLayoutEffect(() => {
    if (open === focused.current) return;
    const takesFocus = open !== false && open.autoFocus;
    if (takesFocus && rows.items.size === 0) return;
    focused.current = open;
    if (takesFocus) focusRow(rows, open.index, { preventScroll: true });
  }, [open, rows]);
}
