import { type FocusEvent, type ReactNode, useRef, useState } from 'react';
import { useTranslation } from '#i18n/use-translation.ts';
import { Button } from '#ui/design/button/button.tsx';
import { useIsCutOff } from '#ui/design/element/use-is-cut-off.ts';
import type { CardViewProps } from './card-view.ts';
import * as styles from './views.css.ts';

/** Whether a part of a card shows all that it holds. */
export function useExpansion({ card, onExpand }: CardViewProps) {
  const [isExpanded, setIsExpanded] = useState(false);
  const toggle = () => {
    if (!isExpanded) onExpand?.(card);
    setIsExpanded(!isExpanded);
  };
  return { isExpanded, toggle, collapse: () => setIsExpanded(false) };
}

interface ExpandableRowsProps
  extends Pick<ReturnType<typeof useExpansion>, 'isExpanded' | 'toggle'> {
  /** How many rows there are. */
  count: number;
  children: ReactNode;
}

/** As many rows as there is room for, and a way to see the others. */
export function ExpandableRows({ isExpanded, toggle, count, children }: ExpandableRowsProps) {
  const ref = useRef<HTMLUListElement>(null);
  const hasOverflow = useIsCutOff(ref);
  /** Whoever goes on by keyboard sees where they are. */
  const unfoldForKeys = ({ currentTarget: list, target: row }: FocusEvent) => {
    // The browser may have scrolled there already, though nobody could scroll back.
    const top = list.getBoundingClientRect().top - list.scrollTop;
    const isCutOff = row.getBoundingClientRect().bottom - top > list.clientHeight + 1;
    if (!isExpanded && isCutOff && row.matches(':focus-visible')) toggle();
  };
  return (
    <>
      <ul ref={ref} className={styles.rows} data-is-expanded={isExpanded} onFocus={unfoldForKeys}>
        {children}
      </ul>
      {(hasOverflow || isExpanded) && (
        <SeeAllButton count={count} isExpanded={isExpanded} onToggle={toggle} />
      )}
    </>
  );
}

interface SeeAllButtonProps {
  count: number;
  isExpanded: boolean;
  onToggle: () => void;
}

export function SeeAllButton({ count, isExpanded, onToggle }: SeeAllButtonProps) {
  const { t } = useTranslation();
  return (
    <Button
      variant="borderless"
      size="small"
      aria-expanded={isExpanded}
      className={styles.seeAll}
      onClick={onToggle}
    >
      {isExpanded ? t('daily_summary_card_show_less') : t('daily_summary_card_see_all', { count })}
    </Button>
  );
}
