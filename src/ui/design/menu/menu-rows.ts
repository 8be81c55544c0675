import { useCallback, useMemo, useReducer, useRef, useState } from 'react';
import { byDocumentOrder } from '../element/by-document-order.ts';
import { noRow } from './menu-state.ts';
import type { MenuRowRecord } from './row-navigation.ts';

export interface RowRegistration {
  disabled?: boolean | undefined;
  focusable?: boolean | undefined;
  ref: { readonly current: HTMLElement | null };
  index?: number | undefined;
  itemValue?: unknown;
}

/** The rows of one menu, in the order of the keyboard. */
export interface MenuRows {
  items: ReadonlyMap<HTMLElement, MenuRowRecord>;
  /** The row that the keyboard is on. */
  selectedIndex: number;
  setSelectedIndex: (index: number) => void;
  /** The row that was last given the focus. */
  focusIndex: number;
  setFocusIndex: (index: number) => void;
  addRow: (row: RowRegistration) => void;
  updateRow: (row: RowRegistration) => void;
  removeRow: (element: HTMLElement | null) => void;
  shouldFocusDisabledRows: boolean;
}

/** Stands in for the rows of a menu where there is none. */
export const noMenuRows: MenuRows = {
  items: new Map(),
  selectedIndex: noRow,
  setSelectedIndex: () => {},
  focusIndex: noRow,
  setFocusIndex: () => {},
  addRow: () => {},
  updateRow: () => {},
  removeRow: () => {},
  shouldFocusDisabledRows: true,
};

export function useMenuRows({ shouldFocusDisabledRows = true } = {}): MenuRows {
  // Thousands of rows may register at once: copying the others for each would take a minute.
  const registered = useRef(new Map<HTMLElement, MenuRowRecord>());
  const [version, noteChange] = useReducer((count: number) => count + 1, 0);
  const [selectedIndex, setSelectedIndex] = useState(noRow);
  const [focusIndex, setFocusIndex] = useState(noRow);

  // biome-ignore lint/correctness/useExhaustiveDependencies: another version is another content
  const items = useMemo(() => inOrder(registered.current), [version]);

  const updateRow = useCallback(
    ({ ref, disabled = false, focusable = false, index, itemValue }: RowRegistration) => {
      const key = ref.current;
      if (!key) return;
      const textContent = key.textContent ?? '';
      registered.current.set(key, { textContent, disabled, focusable, index, itemValue });
      noteChange();
    },
    [],
  );
  const removeRow = useCallback((key: HTMLElement | null) => {
    if (key && registered.current.delete(key)) noteChange();
  }, []);

  return useMemo(
    () => ({
      items,
      selectedIndex,
      setSelectedIndex,
      focusIndex,
      setFocusIndex,
      addRow: updateRow,
      updateRow,
      removeRow,
      shouldFocusDisabledRows,
    }),
    [items, selectedIndex, focusIndex, updateRow, removeRow, shouldFocusDisabledRows],
  );
}

/** By the positions that the rows say, else as they stand in the document. */
function inOrder(rows: ReadonlyMap<HTMLElement, MenuRowRecord>): MenuRows['items'] {
  const entries = [...rows];
  if (entries.some(([, { index }]) => index !== undefined)) {
    entries.sort(([, a], [, b]) => (a.index ?? 0) - (b.index ?? 0));
  } else {
    // A row may appear later between others.
    entries.sort(([a], [b]) => byDocumentOrder(a, b));
  }
  return new Map(entries);
}
