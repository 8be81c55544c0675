import { type KeyboardEvent, type ReactNode, type SyntheticEvent, useRef } from 'react';
import { Button } from '../button/button.tsx';
import { joinClasses } from '../element/join-classes.ts';
import { useMenuRow } from '../menu/use-menu-row.ts';
import * as styles from './typeahead.css.ts';
import { useRowIndex, useTypeaheadContext } from './typeahead-context.ts';

export interface TypeaheadShowMoreProps {
  onShowMoreClick: (event: SyntheticEvent) => void;
  showMoreButtonText: ReactNode;
}

/** The last row of a section that has more. The arrow keys reach it, but it is no result. */
export function TypeaheadShowMore({ onShowMoreClick, showMoreButtonText }: TypeaheadShowMoreProps) {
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
TypeaheadShowMore.displayName = 'ShowMore';

function swallow(event: SyntheticEvent) {
  event.preventDefault();
  event.stopPropagation();
}
