/*
 * Finds the description of a row by its type, and draws rows with it. The table is mapped over
 * `ResultType`, so a new type doesn't compile until it has an entry here, and an entry must accept
 * rows of its key. Types that behave alike share one object, as the three kinds of found documents
 * do. Callers launch through `kindOf`, while `getDisplayResult` also prepares the typed text.
 */
import type { SearchFilter } from '#api/search-filter.ts';
import type { ResultType, TypeaheadResult } from '#typeahead/model.ts';
import { calculation, searchFilter, urlShortcut } from './answer-kinds.tsx';
import {
  answerSuggestion,
  draftFromTemplate,
  draftFromTone,
  draftWithSource,
  recentChat,
} from './chat-kinds.tsx';
import {
  calendarEvent,
  desktopApplication,
  desktopFile,
  foundDocument,
} from './document-kinds.tsx';
import { addApps, imageSearch, invisible, skeleton } from './interface-kinds.tsx';
import type { DisplayResult, RowKind } from './row-kind.ts';
import { stack, stackItem } from './stack-kinds.tsx';
import {
  askUserQuery,
  organizeUserQuery,
  previousQuery,
  suggestedQuery,
  writeUserQuery,
} from './typed-kinds.tsx';

/** Every kind of rows that an omnibox can show. */
const rowKinds: { readonly [Type in ResultType]: RowKind<Type> } = {
  'search-result': foundDocument,
  recommendation: foundDocument,
  'native-recommendation': foundDocument,
  'desktop-file': desktopFile,
  'desktop-application': desktopApplication,
  'calendar-event': calendarEvent,
  stack,
  'stack-item': stackItem,
  'suggested-query': suggestedQuery,
  'previous-query': previousQuery,
  'ask-user-query': askUserQuery,
  'write-user-query': writeUserQuery,
  'organize-user-query': organizeUserQuery,
  'answer-suggestion': answerSuggestion,
  'recent-chat': recentChat,
  'draft-with-source': draftWithSource,
  'draft-from-template': draftFromTemplate,
  'draft-from-tone': draftFromTone,
  'url-shortcut': urlShortcut,
  'search-filter': searchFilter,
  'math-calculation': calculation,
  'add-apps': addApps,
  'image-similarity-search': imageSearch,
  skeleton,
  'loading-completion': invisible,
  'ui-element': invisible,
};

/**
 * The type parameter ties the answer to the row: for a 'stack' row it is `RowKind<'stack'>`, whose
 * methods take that very row.
 */
export function kindOf<Type extends ResultType>({ type }: { type: Type }): RowKind<Type> {
  return rowKinds[type];
}

/** What a row shows. Fails for kinds that are never drawn. */
export function getDisplayResult(
  row: TypeaheadResult,
  text: string,
  filters: readonly SearchFilter[],
): DisplayResult {
  // The trimming keeps the promise of `TypedText`: " plan " arrives as "plan". A kind without
  // `display`, such as 'loading-completion', gives undefined here and ends in the error, so such
  // rows must be left out before drawing.
  const display = kindOf(row).display?.(row, { query: text.trim(), filters });
  if (!display) throw new Error(`Unsupported result type: ${row.type}`);
  return display;
}
