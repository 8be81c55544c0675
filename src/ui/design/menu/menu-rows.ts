import { useCallback, useMemo, useReducer } from 'react';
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
  const [{ menuRows, selectedIndex, focusIndex }, dispatch] = useReducer(rowsReducer, noRows);

  const updateRow = useCallback(
    ({ ref, disabled = false, focusable = false, index, itemValue }: RowRegistration) => {
      const key = ref.current;
      if (!key) return;
      const textContent = key.textContent ?? '';
      dispatch({
        type: 'UPDATE_ROW',
        key,
        value: { textContent, disabled, focusable, index, itemValue },
      });
    },
    [],
  );
  const removeRow = useCallback((key: HTMLElement | null) => {
    if (key) dispatch({ type: 'REMOVE_ROW', key });
  }, []);
  const setSelectedIndex = useCallback(
    (index: number) => dispatch({ type: 'SET_SELECTED_INDEX', index }),
    [],
  );
  const setFocusIndex = useCallback(
    (index: number) => dispatch({ type: 'SET_FOCUS_INDEX', index }),
    [],
  );

  return useMemo(
    () => ({
      items: menuRows,
      selectedIndex,
      setSelectedIndex,
      focusIndex,
      setFocusIndex,
      addRow: updateRow,
      updateRow,
      removeRow,
      shouldFocusDisabledRows,
    }),
    [
      menuRows,
      selectedIndex,
      setSelectedIndex,
      focusIndex,
      setFocusIndex,
      updateRow,
      removeRow,
      shouldFocusDisabledRows,
    ],
  );
}

type RowMap = ReadonlyMap<HTMLElement, MenuRowRecord>;

interface RowsState {
  menuRows: RowMap;
  selectedIndex: number;
  focusIndex: number;
}

type RowsAction =
  | { type: 'UPDATE_ROW'; key: HTMLElement; value: MenuRowRecord }
  | { type: 'REMOVE_ROW'; key: HTMLElement }
  | { type: 'SET_SELECTED_INDEX'; index: number }
  | { type: 'SET_FOCUS_INDEX'; index: number };

const noRows: RowsState = { menuRows: new Map(), selectedIndex: noRow, focusIndex: noRow };

function rowsReducer(state: RowsState, action: RowsAction): RowsState {
  switch (action.type) {
    case 'UPDATE_ROW':
      return { ...state, menuRows: withRow(state.menuRows, action.key, action.value) };
    case 'REMOVE_ROW': {
      const menuRows = new Map(state.menuRows);
      menuRows.delete(action.key);
      return { ...state, menuRows };
    }
    case 'SET_SELECTED_INDEX':
      return { ...state, selectedIndex: action.index };
    case 'SET_FOCUS_INDEX':
      return { ...state, focusIndex: action.index };
  }
}

function withRow(rows: RowMap, key: HTMLElement, value: MenuRowRecord): RowMap {
  const isNew = !rows.has(key);
  const entries = [...rows].map(
    ([element, row]) => [element, element === key ? value : row] as const,
  );
  if (isNew) entries.push([key, value]);
  if (value.index !== undefined) {
    entries.sort(([, a], [, b]) => (a.index ?? 0) - (b.index ?? 0));
  } else if (isNew && !isInPlace(rows, key)) {
    // A row that appeared later between others.
    entries.sort(([a], [b]) => (isBefore(a, b) ? -1 : 1));
  }
  return new Map(entries);
}

/** Whether the new row stands after the last known one, as rows nearly always do. */
function isInPlace(rows: RowMap, key: HTMLElement): boolean {
  const last = [...rows.keys()].at(-1);
  return last === undefined || isBefore(last, key);
}

function isBefore(a: Node, b: Node): boolean {
  return Boolean(a.compareDocumentPosition(b) & Node.DOCUMENT_POSITION_FOLLOWING);
}
