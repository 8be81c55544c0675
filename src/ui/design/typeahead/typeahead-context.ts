import { createContext, type KeyboardEvent, type RefObject, useContext } from 'react';
import type { MenuRows } from '../menu/menu-rows.ts';
import type { CloseOptions } from '../menu/menu-state.ts';
import type { MenuSelectionEvent } from '../menu/use-menu.ts';

/** For results that a key opens while the user writes, such as "@" in a message. */
export interface InlineTypeahead {
  customOpenKey?: { key: string } | { keys: readonly string[] };
  onCustomOpenKeyTrigger?: (event: KeyboardEvent<HTMLInputElement>) => void;
  customCloseKey?: { key: string };
}

/** What a typeahead hands to its parts. */
export interface TypeaheadContextValue {
  /** Of the row that has the focus. */
  value: unknown;
  setSelected: (value: unknown, event: MenuSelectionEvent) => void;
  setFocused: (value: unknown, index?: number) => void;
  setSyntheticFocus: () => void;
  closeMenu: (options?: CloseOptions) => void;
  focusTrigger: () => void;
  menuRows: MenuRows;
  /** The list of results. */
  contentRef: RefObject<HTMLElement | null>;
  isPortaled: boolean;
  inlineProps: InlineTypeahead | undefined;
  /** Id of the list of results; absent in the first rendering. */
  containerId: string | undefined;
  hasMaxHeight: boolean | number;
  /** Place of the row that Enter picks in the input. */
  highlightedIndex: number | undefined;
  shouldOmitWrapperOverlay: boolean;
  setIsTypeaheadDropdownVisible: (isVisible: boolean) => void;
}

export const TypeaheadContext = createContext<TypeaheadContextValue | null>(null);

export function useTypeaheadContext(part: string): TypeaheadContextValue {
  const context = useContext(TypeaheadContext);
  if (!context) {
    throw new Error(`tvm-components - Invariant: ${part} has to stand in a Typeahead.Wrapper`);
  }
  return context;
}

/** Sections order the rows, so each has room for so many. */
export const rowsPerSection = 100;

/** The section's position among the children of the container. */
export const SectionPositionContext = createContext(0);

/** Where the buttons of the sections stand in the document: a list box holds nothing but options. */
export const BesideResultsContext = createContext<HTMLElement | null>(null);

export type TypeaheadSize = 'medium' | 'large';

/** What a section says to one of its rows. */
export interface RowPlace {
  position: number;
  sectionTitle?: string | undefined;
  size: TypeaheadSize;
  /** The row takes the focus as soon as it can, and says so. */
  onFocusTaken?: (() => void) | undefined;
}

export const RowPlaceContext = createContext<RowPlace>({ position: 0, size: 'medium' });

/** Orders a row among those of all sections. */
export function useRowIndex(): number {
  const section = useContext(SectionPositionContext);
  return section * rowsPerSection + useContext(RowPlaceContext).position;
}
