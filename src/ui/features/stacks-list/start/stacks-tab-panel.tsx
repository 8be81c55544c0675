/*
 * Shows the start page's feed of stack cards, ten more at a time, and reports what the user sees
 * of it. The stored filter decides whether the stacks come from the user's own list or from the
 * published ones; they are then filtered, sorted and arranged by chooseFeedStacks, and `count`
 * cuts them to what is rendered. While the source is undefined so is `cards`, which shows
 * skeletons and holds back the view event. An element after the list serves to raise `count` as
 * the user gets near it.
 */
import { useAtomValue } from 'jotai';
import { useEffect, useMemo, useRef, useState } from 'react';
import { createPortal } from 'react-dom';
import { useAnalytics } from '#analytics/events/analytics-context.ts';
import type { Stack } from '#api/records/stack.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { isSuggestedStack, stackModifiedMs } from '#stack-model/stack.ts';
import { SortDirection, StackSortOption, sortStacks } from '#stack-model/stack-order.ts';
import { joinClasses } from '#ui/design/element/join-classes.ts';
import { Text } from '#ui/design/text/text.tsx';
import { useStackFeedOverrides } from '#ui/features/stack-sharing/entry.ts';
import {
  stackItemsMapAtom,
  stacksAtom,
  stacksEmptyStateEvent,
  stacksTabViewEvent,
  usePublishedStacks,
  useStackLastViewedData,
  useStacksV2Apis,
} from '#ui/features/stacks/entry.ts';
import { useSettings } from '#ui/page/settings/settings-store.ts';
import { contentBlurActiveAtom } from '#ui/shell/state/content-blur.ts';
import { CardSkeleton } from '../cards/card-skeleton.tsx';
import { StackGridCard } from '../cards/stack-grid-card.tsx';
import { passesStackFilter, StackPageFilter } from '../data/stack-filter.ts';
import * as styles from '../page/stacks-page.css.ts';
import { useNearView } from '../page/use-near-view.ts';
import { chooseFeedStacks } from './choose-feed-stacks.ts';
import { StacksFilterMenu, stackFilterName } from './stacks-filter-menu.tsx';
import { useReportFeedScroll } from './use-report-feed-scroll.ts';

/** Cards that come at once, and with each look further down. */
const step = 10;

export interface StacksTabPanelProps {
  /** Beside the tabs: takes the menu that chooses which stacks there are. */
  headerButtonSlot: HTMLElement | null;
  /**
   * False renders nothing, but the state stays: on return there are as many cards as before.
   */
  isActive: boolean;
}

/** The user's stacks among the tabs of the start page. */
export function StacksTabPanel({ headerButtonSlot, isActive }: StacksTabPanelProps) {
  const { t } = useTranslation();
  const useV2Apis = useStacksV2Apis();
  const { settings } = useSettings('startPageStackFilterPreference');
  const filter = settings?.startPageStackFilterPreference ?? StackPageFilter.all;
  const own = useAtomValue(stacksAtom);
  const published = usePublishedStacks();
  const items = useAtomValue(stackItemsMapAtom);
  const lastViewed = useStackLastViewedData();
  const { mostSuggested, showsCardInfo } = useStackFeedOverrides();
  const isBlurred = useAtomValue(contentBlurActiveAtom);
  const [count, setCount] = useState(step);
  const endRef = useRef<HTMLDivElement>(null);
  const listRef = useRef<HTMLUListElement>(null);

  const isCompany = filter === StackPageFilter.company;
  const source = isCompany ? published.stacks : own;
  const cards = useMemo(() => {
    // Published stacks skip the filter, as the source itself is already the choice.
    const chosen = source?.filter((stack) => isCompany || passesStackFilter(stack, filter));
    const order = {
      option: StackSortOption.publishedFirst,
      direction: SortDirection.descending,
    };
    // Sorting comes first, because chooseFeedStacks keeps the given order for the user's own
    // stacks and orders only the suggestions anew. An undefined source stays undefined, which
    // means loading and not an empty feed.
    return chosen && chooseFeedStacks(sortStacks(chosen, order, lastViewed), items, mostSuggested);
  }, [source, isCompany, filter, items, lastViewed, mostSuggested]);
  // With 27 cards `count` goes from 10 to 20 to 30, and 27 > 30 ends it. It may thus exceed the
  // number of cards, which `slice` allows.
  const hasMore = isActive && cards !== undefined && cards.length > count;
  useNearView(endRef, hasMore, () => setCount(count + step), count);

  // Capped to the cards that exist: a `count` of 30 with 27 cards gives 27. The 0 matters while
  // loading, when the children of the list are skeletons that must not be counted.
  useReportFeedScroll(listRef, isActive ? Math.min(count, cards?.length ?? 0) : 0);

  // Has three states: undefined while loading, then true or false.
  const isEmpty = cards && cards.length === 0;
  const { reportQepEvent } = useAnalytics();
  // Depends on `isEmpty` and not on `cards`, so that a list that merely changes reports no further
  // view. Coming back to the tab or choosing another filter does report one. An empty feed sends
  // both events.
  useEffect(() => {
    // Once there is something to see, or is known not to be.
    if (!isActive || isEmpty === undefined) return;
    const where = { featureLine: 'stacks', actionSurfaceComponent: 'stacks' };
    const seen = { ...where, veskStackFilterName: stackFilterName(filter) };
    reportQepEvent(stacksTabViewEvent(seen));
    if (isEmpty) reportQepEvent(stacksEmptyStateEvent(seen));
  }, [isActive, isEmpty, filter, reportQepEvent]);

  // Has to stay below the hooks, since React needs the same ones in the same order on each render.
  if (!isActive) return null;
  // The portal puts the filter menu into the parent's element beside the tabs, once that exists.
  // Of the two `note` props on a card the later one wins, so with `showsCardInfo` the developers'
  // text replaces the subheader of a suggestion.
  return (
    <div role="tabpanel" aria-label={t('stacks')} aria-busy={!cards}>
      {headerButtonSlot && createPortal(<StacksFilterMenu />, headerButtonSlot)}
      {isEmpty && <Text color="subtle">{t('no_stacks_from_filter')}</Text>}
      <ul ref={listRef} className={joinClasses(styles.grid, isBlurred && styles.blurred)}>
        {cards
          ? cards.slice(0, count).map((stack) => (
              <li key={stack.namespace_id ?? stack.sharing_id} className={styles.gridItem}>
                <StackGridCard
                  stack={stack}
                  useV2Apis={useV2Apis}
                  filterName={stackFilterName(filter)}
                  {...(isSuggestedStack(stack) && {
                    note: t('conversation_suggested_for_you_subheader'),
                  })}
                  {...(showsCardInfo && { note: cardInfo(stack) })}
                />
              </li>
            ))
          : Array.from({ length: step }, (_, key) => (
              // biome-ignore lint/suspicious/noArrayIndexKey: they are all the same
              <li key={key}>
                <CardSkeleton />
              </li>
            ))}
      </ul>
      <div ref={endRef} className={styles.end} />
    </div>
  );
}
StacksTabPanel.displayName = 'StacksTabPanel';

/** For developers. */
function cardInfo(stack: Stack): string {
  // A suggestion without a modification time, for example, gives 'suggested · never'.
  const modifiedMs = stackModifiedMs(stack);
  const lifecycle = stack.stack_data?.lifecycle?.['.tag'] ?? 'unset';
  return `${lifecycle} · ${modifiedMs === undefined ? 'never' : new Date(modifiedMs).toLocaleString()}`;
}
