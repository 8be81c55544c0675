import {
  isValidElement,
  type ReactNode,
  type SyntheticEvent,
  useCallback,
  useContext,
  useState,
} from 'react';
import { joinClasses } from '../element/join-classes.ts';
import { Text } from '../text/text.tsx';
import { TypeaheadShowMore } from './show-more.tsx';
import * as styles from './typeahead.css.ts';
import {
  RowPlaceContext,
  rowsPerSection,
  SectionPositionContext,
  type TypeaheadSize,
} from './typeahead-context.ts';

export interface TypeaheadResultsProps<Item> {
  results: readonly Item[];
  /** Draws the `Typeahead.Row` of an item. */
  renderRow: (item: Item) => ReactNode;
  /** Above the rows. */
  title?: string | undefined;
  /** Label of the row that shows all results where only some are shown at first. */
  showMoreButtonText?: string | undefined;
  /** How many rows are shown at first. */
  initialResults?: number | undefined;
  /** How many rows there can be at all, 100 at most. */
  maxResults?: number | undefined;
  /** Of the rows. "standard" is an older name of "medium". */
  size?: TypeaheadSize | 'standard';
}

/** A section of results. */
export function TypeaheadResults<Item>({
  results,
  renderRow,
  title,
  showMoreButtonText,
  initialResults = rowsPerSection,
  maxResults = rowsPerSection,
  size: givenSize = 'medium',
}: TypeaheadResultsProps<Item>) {
  const size = givenSize === 'standard' ? 'medium' : givenSize;
  const order = useContext(SectionPositionContext);
  const [isExpanded, setIsExpanded] = useState(false);
  const [positionToFocus, setPositionToFocus] = useState<number>();
  const forgetFocus = useCallback(() => setPositionToFocus(undefined), []);

  const available = results.slice(0, Math.min(maxResults, rowsPerSection));
  const shown = isExpanded ? available : available.slice(0, initialResults);
  if (shown.length === 0) return null;

  function showMore(event: SyntheticEvent) {
    setIsExpanded(true);
    // The button goes. Whoever came to it by keyboard finds the first new row in its place.
    if (event.currentTarget === document.activeElement) setPositionToFocus(shown.length);
  }

  return (
    <div className={joinClasses('tvm-Typeahead-results', styles.section)} style={{ order }}>
      {title && (
        // Each row says it itself.
        <div aria-hidden className={joinClasses('tvm-Typeahead-results-title', styles.title)}>
          <Text size="small" color="subtle" isBold>
            {title}
          </Text>
        </div>
      )}
      {shown.map((item, position) => {
        const row = renderRow(item);
        return (
          <RowPlaceContext
            key={(isValidElement(row) && row.key) || position}
            value={{
              position,
              sectionTitle: title,
              size,
              onFocusTaken: position === positionToFocus ? forgetFocus : undefined,
            }}
          >
            {row}
          </RowPlaceContext>
        );
      })}
      {showMoreButtonText && shown.length < available.length && (
        <RowPlaceContext value={{ position: shown.length, size }}>
          <TypeaheadShowMore showMoreButtonText={showMoreButtonText} onShowMoreClick={showMore} />
        </RowPlaceContext>
      )}
    </div>
  );
}
TypeaheadResults.displayName = 'Results';
