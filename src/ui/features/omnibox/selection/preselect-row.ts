import type { Mode, ResultType } from '#typeahead/model.ts';
import type { OmniboxResult } from '../rows/omnibox-result.ts';
import { isSelectionFree, type OmniboxSurface } from '../surface.ts';

export interface Preselection {
  text: string;
  mode: Mode;
  surface: OmniboxSurface;
  /** What is typed reads like a question. */
  hasChatIntent: boolean;
}

/** The row that is chosen as long as the user chooses no other; -1 for none. */
export function preselectRow(
  results: readonly Pick<OmniboxResult, 'type'>[],
  { text, mode, surface, hasChatIntent }: Preselection,
): number {
  const find = (wanted: ResultType) => results.findIndex(({ type }) => type === wanted);
  if (isSelectionFree(surface)) return -1;
  if (results[0]?.type === 'math-calculation') return 0;
  const typedRow = find('suggested-query');
  if (surface.hasKeystrokeIntent || hasChatIntent) {
    const intended = find(hasChatIntent ? 'ask-user-query' : 'suggested-query');
    return intended >= 0 ? intended : Math.max(typedRow, 0);
  }
  const isCommand = find('search-filter') >= 0 || find('url-shortcut') >= 0;
  return mode === 'default' && text && !isCommand ? typedRow : 0;
}
