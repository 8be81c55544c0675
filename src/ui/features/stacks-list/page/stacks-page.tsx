/*
 * Puts the stacks page together from the loaded list, the user's settings and the suggestions from
 * the browser. The stored filter and order go into the list hook, whose flags then decide between
 * error, skeleton, a wholly empty page and the list itself. Before rendering, the stacks are split
 * so that suggested ones lead, pinned ones aren't repeated and welcome stacks may go last.
 */
import { useState } from 'react';
import type { Stack } from '#api/records/stack.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { notifyInStacksPage } from '#runtime/service-clients/kqz-bridge.ts';
import { isNormalLifecycleStack, isSuggestedStack, isWelcomeStack } from '#stack-model/stack.ts';
import { visuallyHidden } from '#ui/design/element/visually-hidden.css.ts';
import { Spinner } from '#ui/design/progress/spinner.tsx';
import {
  StacksIntroduction,
  useScrollReturn,
  useStacksListV2Enabled,
  useTellHost,
  useVisibleBrowserSuggestedStacks,
  useWindowTitle,
} from '#ui/features/stacks/entry.ts';
import { useSettings } from '#ui/page/settings/settings-store.ts';
import { useTellHostLoaded } from '#ui/shell/page-layout/host-load-outcome.ts';
import { GenericErrorPage } from '#ui/shell/pages/generic-error-page.tsx';
import { StackPageFilter } from '../data/stack-filter.ts';
import { useStacksPageList } from '../data/use-stacks-page-list.ts';
import { NoStacksState } from './no-stacks-state.tsx';
import { PinnedStacksSection } from './pinned-stacks-section.tsx';
import { StacksActionBar } from './stacks-action-bar.tsx';
import { StacksList } from './stacks-list.tsx';
import * as styles from './stacks-page.css.ts';
import { StacksPageSkeleton } from './stacks-page-skeleton.tsx';
import { SuggestedStackCards } from './suggested-stack-cards.tsx';

/** All stacks of the user. */
export function StacksPage() {
  useTellHost(notifyInStacksPage, 'stacks page');
  return (
    <>
      <StacksIntroduction />
      <StacksPageBody />
    </>
  );
}

/**
 * All hooks run before the first early return, as React needs the same hooks in the same order on
 * each render.
 */
function StacksPageBody() {
  const { t } = useTranslation();
  const { settings } = useSettings('stackPageFilterPreference', 'stackPageSortPreference');
  const filter = settings?.stackPageFilterPreference ?? StackPageFilter.all;
  const useV2Apis = useStacksListV2Enabled();
  const list = useStacksPageList(settings?.stackPageSortPreference, filter);
  const suggested = useVisibleBrowserSuggestedStacks(filter);
  useWindowTitle(t('stacks'));
  // The host hears of a loaded page only once real content, even an empty list, can be shown.
  useTellHostLoaded(!list.isError && !list.isInitialLoad);
  // State rather than a ref: the skeleton is rendered first and the scrolling element appears
  // later. Setting it renders again, so that useScrollReturn receives the element.
  const [scroller, setScroller] = useState<HTMLElement | null>(null);
  useScrollReturn(scroller);

  if (list.isError) return <GenericErrorPage />;
  if (list.isInitialLoad) return <StacksPageSkeleton />;
  const hasSuggestions = suggested.length > 0 || Boolean(list.stacks?.some(isSuggestedStack));
  if (list.isEmpty && !hasSuggestions) return <NoStacksState filter={filter} />;
  const pinnedIds = new Set(list.pinnedStacks.map(({ sharing_id }) => sharing_id));
  const all = list.stacks ?? [];
  // Only this device's own list has some. They would be in the way when the user looks for something.
  const showsSuggested =
    filter === StackPageFilter.all && settings?.stackPageSortPreference?.direction === undefined;
  // With suggested Idea and normal Notes this gives Idea, Notes. Once an order is chosen,
  // direction is set and only Notes is left.
  const stacks = [
    ...all.filter((stack) => showsSuggested && isSuggestedStack(stack)),
    ...withWelcomeLast(
      // Pinned stacks stand above the list already.
      all.filter((stack) => isNormalLifecycleStack(stack) && !pinnedIds.has(stack.sharing_id)),
      hasSuggestions,
    ),
  ];
  // While a new filter loads, only the part below the bar gives way to the spinner. Whether the
  // list is empty goes by list.stacks, before pinned ones are taken out, so a list of nothing but
  // pinned stacks doesn't claim that there are none.
  return (
    <div ref={setScroller} className={styles.page}>
      <h1 className={visuallyHidden}>{t('stacks')}</h1>
      {list.pinnedStacks.length > 0 && (
        <PinnedStacksSection stacks={list.pinnedStacks} useV2Apis={useV2Apis} />
      )}
      <StacksActionBar filter={filter} />
      {list.isFilterLoading ? (
        <div className={styles.loading}>
          <Spinner aria-valuetext={t('loading')} />
        </div>
      ) : (
        <>
          <SuggestedStackCards stacks={suggested} />
          {list.stacks?.length === 0 && suggested.length === 0 ? (
            <NoStacksState filter={filter} isBelowFilters />
          ) : (
            <StacksList list={list} stacks={stacks} useV2Apis={useV2Apis} />
          )}
        </>
      )}
    </div>
  );
}

/** The examples that every account begins with give way to what is new. */
function withWelcomeLast(stacks: readonly Stack[], hasSuggestions: boolean) {
  if (!hasSuggestions) return stacks;
  // Two passes keep the order within each group: Welcome, A, B becomes A, B, Welcome.
  return [
    ...stacks.filter((stack) => !isWelcomeStack(stack)),
    ...stacks.filter((stack) => isWelcomeStack(stack)),
  ];
}
