/*
 * Shows pinned stacks in a grid, cut to as many as fit in one row until the user expands it. The
 * grid's width gives the number of columns, which decides both how many cards are drawn and
 * whether there is a button for more. A resize observer keeps that number right while the section
 * is mounted.
 */
import { useId, useLayoutEffect, useRef, useState } from 'react';
import { useAnalytics } from '#analytics/events/analytics-context.ts';
import type { Stack } from '#api/records/stack.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { Button } from '#ui/design/button/button.tsx';
import { stackCardCollapseEvent, stackCardExpandEvent } from '#ui/features/stacks/entry.ts';
import { StackGridCard } from '../cards/stack-grid-card.tsx';
import * as styles from './stacks-page.css.ts';

export interface PinnedStacksSectionProps {
  /** Must have at least one stack. */
  stacks: readonly Stack[];
  useV2Apis?: boolean;
}

/** The stacks that the user has put first: one row of them, and the others when asked for. */
export function PinnedStacksSection({ stacks, useV2Apis = false }: PinnedStacksSectionProps) {
  const { t } = useTranslation();
  const id = useId();
  const { reportQepEvent } = useAnalytics();
  const gridRef = useRef<HTMLUListElement>(null);
  // 0 means not yet measured; then nothing is cut and no button is shown.
  const [columns, setColumns] = useState(0);
  // Lives in the component alone, so a new mount starts with one row again.
  const [isExpanded, setIsExpanded] = useState(false);
  // A layout effect measures before the browser paints, so the first render with all the stacks
  // isn't seen.
  useLayoutEffect(() => {
    const grid = gridRef.current;
    if (!grid) return;
    const measure = () => {
      const { cardGap, narrowestCard } = styles;
      // A row of n cards has n - 1 gaps, so one gap is added to the width before dividing. With a
      // gap of 16 and cards of 240, a width of 1000 gives 1016 / 256, rounded down to 3.
      const fitting = Math.floor((grid.clientWidth + cardGap) / (narrowestCard + cardGap));
      // At least one, or a very narrow grid would look unmeasured and show everything.
      setColumns(Math.max(1, fitting));
    };
    measure();
    const sizes = new ResizeObserver(measure);
    sizes.observe(grid);
    return () => sizes.disconnect();
  }, []);

  // Stacks that just fill the row need no button: 4 stacks in 4 columns give false.
  const hasMore = columns > 0 && stacks.length > columns;
  const shown = hasMore && !isExpanded ? stacks.slice(0, columns) : stacks;

  function toggle() {
    const build = isExpanded ? stackCardCollapseEvent : stackCardExpandEvent;
    const where = { featureLine: 'stacks', actionSurfaceComponent: 'stacks' };
    reportQepEvent(build({ ...where, veskCardType: 'pinned_stacks' }));
    setIsExpanded(!isExpanded);
  }

  return (
    <section aria-labelledby={id}>
      <div className={styles.head}>
        <h2 id={id} className={styles.headTitle}>
          {t('pinned_stacks')}
        </h2>
        {hasMore && (
          <Button variant="transparent" size="small" aria-expanded={isExpanded} onClick={toggle}>
            {isExpanded ? t('show_less_answer') : t('show_more_answer')}
          </Button>
        )}
      </div>
      <ul ref={gridRef} className={styles.grid}>
        {shown.map((stack) => (
          <li key={stack.sharing_id ?? stack.namespace_id} className={styles.gridItem}>
            <StackGridCard stack={stack} useV2Apis={useV2Apis} />
          </li>
        ))}
      </ul>
    </section>
  );
}
PinnedStacksSection.displayName = 'PinnedStacksSection';
