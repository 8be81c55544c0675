import {
  type AriaRole,
  type HTMLAttributes,
  type RefObject,
  useEffect,
  useLayoutEffect,
} from 'react';
import type { MenuRows } from './menu-rows.ts';

export interface MenuRowOptions {
  /** Only interactive rows take part in keyboard navigation. */
  interactive: boolean;
  disabled: boolean | undefined;
  ref: RefObject<HTMLElement | null>;
  role?: AriaRole | undefined;
  index?: number | undefined;
  itemValue?: unknown;
}

/** Registers a row with its menu for as long as it is drawn. */
export function useMenuRow(
  { interactive, disabled, ref, role = 'menuitem', index, itemValue }: MenuRowOptions,
  { addRow, removeRow, shouldFocusDisabledRows }: MenuRows,
) {
  const focusable = !disabled || shouldFocusDisabledRows;

  // With the row itself: the next key may come right after.
  useLayoutEffect(() => {
    if (!interactive) return;
    addRow({ ref, disabled, focusable, index, itemValue });
  }, [interactive, addRow, ref, disabled, focusable, index, itemValue]);

  useEffect(() => {
    const element = ref.current;
    return () => removeRow(element);
  }, [removeRow, ref]);

  return {
    getItemProps(extra: HTMLAttributes<HTMLElement>) {
      return { role, 'aria-disabled': disabled, ...extra, tabIndex: extra.tabIndex ?? -1 };
    },
  };
}
