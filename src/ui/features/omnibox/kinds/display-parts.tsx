/*
 * Builds the pieces that row kinds share: an icon of one size, a title with the typed words
 * highlighted, and a title made of the typed text itself. typedRow and namedRow put these together
 * into a DisplayResult, and the smaller helpers also serve rows that bring their own icon.
 */
import type { ReactNode } from 'react';
import type { SearchFilter } from '#api/search-filter.ts';
import { getFilterQueryText } from '#typeahead/search-filters/filter-texts.ts';
import { stripOperatorTokens } from '#typeahead/search-filters/operators.ts';
import type { Glyph } from '#ui/design/icons/glyph.tsx';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { FilterIcon, HighlightedText } from '#ui/features/results/entry.ts';
import { findTypedWords } from '../list/find-typed-words.ts';
import * as styles from '../list/list.css.ts';
import type { DisplayResult } from './row-kind.ts';

/** A row that offers what is typed. */
export function typedRow(
  icon: Glyph,
  text: string,
  side: string,
  filters: readonly SearchFilter[] = [],
): DisplayResult {
  // Operators are stripped from the text, and the filters follow it as chips. If the text is
  // nothing but operators, stripping leaves an empty string and the full text is shown, so the
  // title isn't blank.
  const title = (
    <>
      <span className={styles.typedText}>{stripOperatorTokens(text) || text}</span>
      {filters.map((filter) => (
        <QueryFilterChip key={`${filter.type} ${filter.id}`} filter={filter} />
      ))}
    </>
  );
  return { icon: glyph(icon), title, side };
}

/** A row of which only the name is known. */
export function namedRow(icon: Glyph, title: string, query: string): DisplayResult {
  return { icon: glyph(icon), title: highlighted(title, query) };
}

export function highlighted(text: string, query: string): ReactNode {
  return <HighlightedText text={text} find={findTypedWords(query)} />;
}

export function glyph(src: Glyph): ReactNode {
  return <UIIcon src={src} width={18} height={18} />;
}

/** Something that the search is narrowed to. */
function QueryFilterChip({ filter }: { filter: SearchFilter }) {
  return (
    <span className={styles.chip}>
      <FilterIcon filter={filter} size={14} />
      {getFilterQueryText(filter)}
    </span>
  );
}
