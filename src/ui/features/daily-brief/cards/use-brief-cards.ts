/*
 * Supplies the page with the cards of the day and with how far along they are. The query fetches
 * and caches what the cloud wrote; on each change the hook groups, completes and deduplicates
 * those cards without touching the cache. An override from the state takes the place of the
 * fetched cards and hides the loading and failure of the query.
 */
import { useQueryClient } from '@tanstack/react-query';
import { useAtomValue } from 'jotai';
import { useEffect, useMemo } from 'react';
import { reportLogOnlyError } from '#runtime/errors/report.ts';
import { isOfEarlierDay } from '../clock.ts';
import { useDailyQuery } from '../use-daily-query.ts';
import { type DailyBriefCard, isShownDailyBriefCard } from './brief-card.ts';
import {
  briefCardsOverrideAtom,
  briefItemLimits,
  briefOverrideWithCalendarAtom,
  briefViewModeAtom,
  isBriefRefreshingAtom,
} from './brief-state.ts';
import { injectCalendarCard } from './calendar-card.ts';
import { fetchDailyBriefCards } from './fetch-cards.ts';
import { recordFetch } from './fetch-record.ts';
import { dedupeSuggestedTasks, groupTeammateCards } from './merge-cards.ts';
import { type BriefPrompts, useBriefPrompts } from './use-brief-prompts.ts';
import { useCalendarBriefCard } from './use-calendar-card.ts';

/** What is kept of an answer. */
export interface BriefCards {
  cards: readonly DailyBriefCard[];
  generatedAtMs: number;
}

const briefCardsQueryKey = 'daily-brief-cards';

/**
 * Whoever writes to the cache by hand must build the key here, or the hook won't see the result.
 * Account and locale are part of it, so one user's brief isn't shown to the next.
 */
export function briefCardsKeyOf({ accountId, locale, cards }: BriefPrompts) {
  const { promptId, lazyEvaluate, forceRefresh } = cards;
  return [briefCardsQueryKey, accountId, locale, promptId, lazyEvaluate, forceRefresh];
}

/** The cards of the day, with the user's own calendar among them. */
export function useDailyBriefCards(enabled: boolean) {
  const prompts = useBriefPrompts();
  const { promptId, lazyEvaluate, forceRefresh } = prompts.cards;
  const client = useQueryClient();
  useEffect(() => {
    if (!enabled || !forceRefresh) return;
    // The key is a prefix, so this reaches the cards of all accounts, locales and prompts in the
    // cache.
    void client.invalidateQueries({ queryKey: [briefCardsQueryKey] });
  }, [client, enabled, forceRefresh]);

  const queryKey = useMemo(() => briefCardsKeyOf(prompts), [prompts]);
  const query = useDailyQuery<BriefCards>({
    queryKey,
    async queryFn() {
      // Only cards and time go into the cache. The raw answer and the timings go to recordFetch,
      // once for each fetch.
      const fetchBrief = async (isForced: boolean): Promise<BriefCards> => {
        const brief = await fetchDailyBriefCards(promptId, lazyEvaluate, isForced);
        recordFetch(brief);
        return { cards: brief.cards, generatedAtMs: brief.generatedAtMs };
      };
      const brief = await fetchBrief(forceRefresh);
      const { generatedAtMs: updatedAt } = brief;
      // An answer without a time of writing can't be called old and is taken as it is. A forced
      // one isn't asked for twice.
      if (forceRefresh || !updatedAt || !isOfEarlierDay(updatedAt, Date.now())) return brief;
      // The cloud has kept it since. It is better than none until that of today is written.
      client.setQueryData<BriefCards>(queryKey, brief, { updatedAt });
      // Only this second answer completes the query. Until then the older one is in the cache,
      // dated by when it was written and not by when it arrived.
      return fetchBrief(true);
    },
    enabled: enabled && prompts.accountId !== undefined,
    isAlwaysStale: forceRefresh,
    onFailure: (error) => reportLogOnlyError(error, 'Failed to fetch daily summary cards'),
  });

  const override = useAtomValue(briefCardsOverrideAtom);
  // The atom is read first because a hook behind || would be skipped in some renders, which React
  // doesn't allow.
  const isWithCalendar = useAtomValue(briefOverrideWithCalendarAtom) || !override;
  const limit = briefItemLimits[useAtomValue(briefViewModeAtom)];
  const calendarCard = useCalendarBriefCard();
  const { data } = query;
  // Deduplication needs the limit of the current view, since only conversations in sight count.
  // The filter comes last because deduplication can leave a task card empty.
  const cards = useMemo(() => {
    const written = groupTeammateCards(override ?? data?.cards ?? []);
    const all = isWithCalendar ? injectCalendarCard(written, calendarCard) : written;
    return dedupeSuggestedTasks(all, limit).filter(isShownDailyBriefCard);
  }, [override, data, isWithCalendar, calendarCard, limit]);

  // A refresh by hand fetches outside the query, so the query's own isFetching doesn't tell of it.
  const isRefreshingByHand = useAtomValue(isBriefRefreshingAtom);
  return {
    ...query,
    cards,
    /** True when these are the cards of today. */
    isReady: Boolean(override) || (data !== undefined && !query.isOutdated),
    isLoading: query.isLoading && !override,
    hasFailed: query.hasFailed && !override,
    generatedAt: override ? 0 : (data?.generatedAtMs ?? 0),
    isRefreshing: isRefreshingByHand || (query.isFetching && !query.isLoading),
  };
}
