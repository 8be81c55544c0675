import type { TypeaheadResult } from '#typeahead/model.ts';
import { isQueryRow } from '#typeahead/ranking/row-identity.ts';
import { nameOfRow } from '#typeahead/row-rules.ts';
import { parseFilterInProgress } from '#typeahead/search-filters/operators.ts';
import { kindOf } from '../kinds/row-kinds.ts';

export interface CompletionOptions {
  /** The text as typed. */
  text: string;
  /** The chosen row, if any. */
  row: TypeaheadResult | undefined;
  /** The user has just deleted a completion. */
  isSuppressed: boolean;
  /** The user has gone to the row, so the field may show its name in place of the text. */
  isRowVisited: boolean;
  hasPressEnterWording: boolean;
}

/** What the field shows beside the typed text. */
export interface InlineCompletion {
  /** Follows the text, selected, so that typing on replaces it. */
  completion: string;
  /** The row's name in place of the text, for rows that don't begin with it. */
  cover: string;
  /** Says what Enter does. */
  callToAction: string;
}

/** Shorter texts mean too much to be completed. */
const minTextLength = 2;
/** Characters of a name that fit the field. */
const coverLength = 60;
const completionEnd = 2 * coverLength;

const nothing: InlineCompletion = { completion: '', cover: '', callToAction: '' };

export function completeInline({
  text,
  row,
  isSuppressed,
  isRowVisited,
  hasPressEnterWording,
}: CompletionOptions): InlineCompletion {
  if (!row || text.length < minTextLength) return nothing;
  const callToAction = kindOf(row).callToAction(row, hasPressEnterWording);
  if (isQueryRow(row)) return { ...nothing, callToAction };
  const name = nameOfRow(row);
  const isFilter = row.type === 'search-filter';
  const { filterType, query: begun } = parseFilterInProgress(text);
  const typed = isFilter ? begun : text;
  const isBegun = name.toLowerCase().startsWith(typed.toLowerCase()) && (!isFilter || filterType);
  const completion = isBegun && !isSuppressed ? name.slice(typed.length, completionEnd) : '';
  const canCover = isRowVisited && !completion && !isFilter && row.type !== 'url-shortcut';
  return {
    completion,
    cover: canCover ? name.slice(0, coverLength) : '',
    // The call to action of a filter is its name.
    callToAction: isFilter && completion ? '' : callToAction,
  };
}
