import { type KeyboardEvent, type ReactNode, type SyntheticEvent, useContext, useRef } from 'react';
import { createPortal } from 'react-dom';
import { Button } from '../button/button.tsx';
import { joinClasses } from '../element/join-classes.ts';
import { useMenuRow } from '../menu/use-menu-row.ts';
import * as styles from './typeahead.css.ts';
import {
  BesideResultsContext,
  SectionPositionContext,
  useRowIndex,
  useTypeaheadContext,
} from './typeahead-context.ts';

export interface TypeaheadShowMoreProps {
  onShowMoreClick: (event: SyntheticEvent) => void;
  showMoreButtonText: ReactNode;
}

/**
 * The last row of a section that has more. The arrow keys reach it, but it is no result: it is seen
 * below its section, and stands in the document after the list of results.
 */
export function TypeaheadShowMore(props: TypeaheadShowMoreProps) {
  const besideResults = useContext(BesideResultsContext);
  return besideResults && createPortal(<ShowMoreButton {...props} />, besideResults);
}
TypeaheadShowMore.displayName = 'ShowMore';

function ShowMoreButton({ onShowMoreClick, showMoreButtonText }: TypeaheadShowMoreProps) {
  const order = useContext(SectionPositionContext);
  const { menuRows, setFocused } = useTypeaheadContext('Typeahead.ShowMore');
  const buttonRef = useRef<HTMLElement>(null);
  // As disabled it can take the focus and is never chosen.
  useMenuRow({ interactive: true, disabled: true, ref: buttonRef, index: useRowIndex() }, menuRows);

  function showMore(event: SyntheticEvent) {
    swallow(event);
    onShowMoreClick(event);
  }

  return (
    <Button
      ref={buttonRef}
      variant="transparent"
      size="small"
      className={joinClasses('tvm-Typeahead-results--show-more', styles.showMore)}
      style={{ order }}
      // The press leaves the focus in the input; the click after it counts.
      onMouseDown={swallow}
      onClick={showMore}
      onKeyDown={(event: KeyboardEvent) => {
        if (event.key === 'Enter') showMore(event);
        else if (event.key === ' ') swallow(event);
      }}
      onKeyUp={(event: KeyboardEvent) => {
        if (event.key === ' ') showMore(event);
      }}
      onFocus={() => setFocused(undefined)}
    >
      {showMoreButtonText}
    </Button>
  );
}

function swallow(event: SyntheticEvent) {
  event.preventDefault();
  event.stopPropagation();
}
