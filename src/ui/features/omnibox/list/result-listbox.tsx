/*
 * Draws the found rows as one listbox and handles the keys pressed while a row has the keyboard.
 * Rows are tied to DOM elements by ids made from the list's id and the result's key; scrolling,
 * key handling and the selection all go through these ids. Choosing and hovering are reported
 * upwards by index, while removal is looked up per row. The selection itself is held by the
 * caller, and this component only scrolls to follow it.
 */
import { useAtomValue } from 'jotai';
import { Fragment, type KeyboardEvent, type RefObject, useEffect } from 'react';
import type { SearchFilter } from '#api/search-filter.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import type { TypeaheadResult } from '#typeahead/model.ts';
import { isMouseActiveAtom, useTrackMouseActivity } from '#ui/features/results/entry.ts';
import { keyOfResult, type OmniboxResult } from '../rows/omnibox-result.ts';
import { BaseResultRow } from './base-result-row.tsx';
import * as styles from './list.css.ts';
import { sectionTitles } from './section-titles.ts';
import { useResultVisibilityObserver } from './use-result-visibility-observer.ts';

export interface ResultListboxProps {
  listRef: RefObject<HTMLDivElement | null>;
  /** The id of the list. Those of its rows begin with it. */
  id: string;
  results: readonly OmniboxResult[];
  text: string;
  filters: readonly SearchFilter[];
  /**
   * An index that fits no row, such as -1, selects nothing and sends the list to its top.
   */
  selectedIndex: number;
  hasSectionTitles: boolean;
  /** The Tab key moves from row to row. */
  hasTabStops: boolean;
  onChoose: (index: number) => void;
  onHover: (index: number | undefined) => void;
  /** Once for each row that has come into view since the list was opened. */
  onRowSeen?: ((row: TypeaheadResult) => void) | undefined;
  /** How a row is removed; undefined for rows that can't be. */
  removalOf: (row: TypeaheadResult) => ((row: TypeaheadResult) => void) | undefined;
  /** Gives the keyboard back to the field. */
  onLeave: () => void;
}

/**
 * The preview tooltip looks up a row's element by this same id, so both must build it here.
 */
export function rowId(listId: string, result: OmniboxResult): string {
  return `${listId}-${keyOfResult(result)}`;
}

/** What was found, under the titles of its sections. */
export function ResultListbox({
  listRef,
  id,
  results,
  text,
  filters,
  selectedIndex,
  hasSectionTitles,
  hasTabStops,
  onChoose,
  onHover,
  onRowSeen,
  removalOf,
  onLeave,
}: ResultListboxProps) {
  const { t } = useTranslation();
  useTrackMouseActivity();
  const isMouseActive = useAtomValue(isMouseActiveAtom);
  const selected = results[selectedIndex];
  const selectedId = selected && rowId(id, selected);
  const isAtTop = selectedIndex <= 0;
  // Runs when the selected row changes, not at each new array of results, so a list that reloads
  // under the same selection isn't scrolled again.
  useEffect(() => {
    // The title of the first section belongs to the first row.
    if (isAtTop || !selectedId) listRef.current?.scrollTo({ top: 0 });
    else document.getElementById(selectedId)?.scrollIntoView({ block: 'nearest' });
  }, [selectedId, isAtTop, listRef]);
  useResultVisibilityObserver(listRef, results, onRowSeen);

  // Acts only if a row itself has the keyboard, not a control within it. A modifier pressed alone
  // is ignored: otherwise Shift would hand the keyboard to the field before the Tab of Shift+Tab
  // arrived.
  const handleKeys = (event: KeyboardEvent<HTMLDivElement>) => {
    const rows = [
      ...event.currentTarget.querySelectorAll<HTMLElement>('[role="option"][tabindex="0"]'),
    ];
    const place = rows.indexOf(document.activeElement as HTMLElement);
    if (place < 0) return;
    if (event.key === 'Tab') {
      event.preventDefault();
      // Wraps at both ends. With 5 rows, Tab on the last gives 5 % 5 = 0, the first; Shift+Tab on
      // the first gives -1, which `at` reads as the last.
      rows.at((place + (event.shiftKey ? -1 : 1)) % rows.length)?.focus();
    } else if (event.key === 'Enter' || event.key === ' ') {
      event.preventDefault();
      // Keeps handlers further up from acting on the same press.
      event.stopPropagation();
      onChoose(results.findIndex((result) => rowId(id, result) === rows[place]?.id));
    } else if (event.key === 'Delete') {
      // The focused element is led back to its result by id, as the index among focusable elements
      // need not be the index in `results`.
      const row = results.find((result) => rowId(id, result) === rows[place]?.id)?.scoredResult;
      if (row) removalOf(row)?.(row);
    } else if (!['Shift', 'Control', 'Alt', 'Meta'].includes(event.key)) {
      // Everything else is for the field, letters too.
      onLeave();
    }
  };

  return (
    <div
      ref={listRef}
      id={id}
      role="listbox"
      aria-label={t('aria_search_results_list')}
      className={styles.list}
      onKeyDown={handleKeys}
    >
      {results.map((result, index) => {
        const { sectionId } = result.scoredResult;
        // Compares with the row before only, so a section that comes back later gets its title
        // again. Sections find, find, recent give titles at rows 0 and 2.
        const isFirst = index === 0 || sectionId !== results[index - 1]?.scoredResult.sectionId;
        return (
          <Fragment key={keyOfResult(result)}>
            {isFirst && sectionId && hasSectionTitles && (
              <div className={styles.section} aria-hidden="true">
                {t(sectionTitles[sectionId])}
              </div>
            )}
            {isFirst && !sectionId && index > 0 && (
              <div className={styles.hairline} aria-hidden="true" />
            )}
            <BaseResultRow
              id={rowId(id, result)}
              row={result.scoredResult}
              text={text}
              filters={filters}
              index={index}
              isSelected={index === selectedIndex}
              isMouseActive={isMouseActive}
              isFocusable={hasTabStops}
              accessory={result.accessory}
              onClick={onChoose}
              onHover={onHover}
              onRemove={removalOf(result.scoredResult)}
            />
          </Fragment>
        );
      })}
    </div>
  );
}
