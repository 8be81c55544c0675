import { atom } from 'jotai';
import { createContext, useContext } from 'react';
import type { SearchFilter } from '#api/search-filter.ts';
import type { Mode } from '#typeahead/model.ts';

/** What the parts of one omnibox share. All omniboxes of a window's pages share the same. */
export interface OmniboxScope {
  modeAtom: ReturnType<typeof createModeAtom>;
  /** The filters that the typed operators stand for. */
  activeFiltersAtom: ReturnType<typeof createFiltersAtom>;
}

/** For an omnibox that must not change the one of the page, as in a dialog above it. */
export function createOmniboxScope(mode: Mode = 'default'): OmniboxScope {
  return {
    modeAtom: createModeAtom(mode),
    activeFiltersAtom: createFiltersAtom(),
  };
}

export const OmniboxScopeContext = createContext(createOmniboxScope());

export function useOmniboxScope(): OmniboxScope {
  return useContext(OmniboxScopeContext);
}

function createModeAtom(mode: Mode) {
  return atom<Mode>(mode);
}

function createFiltersAtom() {
  return atom<readonly SearchFilter[]>([]);
}

// Of the whole window.

/** A prompt that the pointer rests on: the field shows it in place of its placeholder. */
export const hoveredChipPromptAtom = atom<string | null>(null);

/** The search dialog is open. */
export const searchModalOpenAtom = atom(false);
/**
 * Somebody has pressed "/", or types where nothing takes text: the omnibox of the page takes the keyboard and
 * clears this.
 */
export const focusRequestedAtom = atom<boolean | 'typing'>(false);
/** The page has an omnibox of its own. */
export const hasPageOmniboxAtom = atom(false);
