/*
 * Lays out the bar above the stacks: search, filters and sort on one side, view switch and create
 * button on the other. While the user searches, the search field takes the place of the filters
 * and the create button is gone. `useFiltersCollapsed` watches the bar's width and decides whether
 * the filters are chips or a menu.
 */
import { useLayoutEffect, useRef, useState } from 'react';
import { useTranslation } from '#i18n/use-translation.ts';
import { IconButton } from '#ui/design/button/icon-button.tsx';
import { Search } from '#ui/design/icons/component-glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { Tooltip } from '#ui/design/tooltip/tooltip.tsx';
import { CollapsibleCard } from './collapsible-card.tsx';
import { CreateStackButton } from './create-stack-button.tsx';
import { SortIconMenu } from './sort-icon-menu.tsx';
import { StackFilterChips } from './stack-filter-chips.tsx';
import * as styles from './stacks-page.css.ts';
import { StacksSearch } from './stacks-search.tsx';
import { StacksViewSwitch } from './stacks-view-switch.tsx';

/** Pixels that stand beside the filters. */
const roomForOthers = 180;

/** What the page shows of the stacks, and how; and a way to a new one. */
export function StacksActionBar({ filter }: { filter: number }) {
  const { t } = useTranslation();
  const barRef = useRef<HTMLDivElement>(null);
  // Null during a search, because the filters aren't drawn then; the measuring has to allow for
  // that.
  const filtersRef = useRef<HTMLDivElement>(null);
  const searchButtonRef = useRef<HTMLElement>(null);
  const [isSearching, setIsSearching] = useState(false);
  const isCollapsed = useFiltersCollapsed(barRef, filtersRef);

  const bar = (
    <div ref={barRef} className={styles.bar}>
      {isSearching ? (
        <StacksSearch
          onClose={() => {
            setIsSearching(false);
            // The button comes back with the next drawing.
            requestAnimationFrame(() => searchButtonRef.current?.focus());
          }}
        />
      ) : (
        <div ref={filtersRef} className={styles.filters}>
          <Tooltip title={t('search')}>
            <IconButton
              ref={searchButtonRef}
              variant="opacity"
              shape="circular"
              size="small"
              aria-label={t('search')}
              onClick={() => setIsSearching(true)}
            >
              <UIIcon src={Search} />
            </IconButton>
          </Tooltip>
          <StackFilterChips filter={filter} isCollapsed={isCollapsed} />
          <span className={styles.separator} />
          <SortIconMenu />
        </div>
      )}
      <div className={styles.barEnd}>
        <StacksViewSwitch />
        {!isSearching && <CreateStackButton />}
      </div>
    </div>
  );
  // As it isn't collapsible, the card draws no fold button and doesn't wait for a stored state. It
  // has no children, so the bar as its header is all there is.
  return (
    <CollapsibleCard
      settingId="allstacks_action_bar"
      className={styles.barCard}
      header={{ kind: 'custom', content: bar }}
      isCollapsible={false}
    />
  );
}

/** Whether the filters have no room beside the other things in the bar. */
function useFiltersCollapsed(
  barRef: React.RefObject<HTMLElement | null>,
  filtersRef: React.RefObject<HTMLElement | null>,
): boolean {
  const [isCollapsed, setIsCollapsed] = useState(false);
  /** The width that the filters had when they were last open. */
  const widthOpen = useRef(0);
  // Depends on `isCollapsed` so that `measure` sees the current form of the filters. Each change
  // of form sets up a new observer and disconnects the old one.
  useLayoutEffect(() => {
    const bar = barRef.current;
    if (!bar) return;
    const measure = () => {
      const filters = filtersRef.current;
      // The width is taken only while the chips are shown. Were the narrower menu measured too,
      // the filters would seem to fit, open, and collapse again without end.
      if (!isCollapsed && filters) widthOpen.current = filters.offsetWidth;
      // If the open filters took 400, a bar of 580 or less collapses them and one of 581 opens
      // them again.
      setIsCollapsed(bar.clientWidth <= widthOpen.current + roomForOthers);
    };
    measure();
    const sizes = new ResizeObserver(measure);
    sizes.observe(bar);
    return () => sizes.disconnect();
  }, [barRef, filtersRef, isCollapsed]);
  return isCollapsed;
}
