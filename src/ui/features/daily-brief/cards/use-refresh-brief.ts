/*
 * Lets the user ask for a new brief and puts the answer into the cache that useDailyBriefCards
 * reads. The order matters: a running fetch is cancelled first, then the cards are fetched and
 * stored, and weather and narrative follow. A shared atom marks the refresh as running, for this
 * hook and for the cards.
 */
import { useQueryClient } from '@tanstack/react-query';
import { useStore } from 'jotai';
import { useAtomValue } from 'jotai/react';
import { useCallback } from 'react';
import { t } from '#i18n/i18n.ts';
import { ensureErrorObject, reportLogOnlyError } from '#runtime/errors/report.ts';
import { showSnackbar } from '#ui/design/snackbar/show-snackbar.tsx';
import { refreshNarrative } from '../narrative/narrative-query.ts';
import { weatherQueryKey } from '../weather/weather-query.ts';
import { isBriefRefreshingAtom } from './brief-state.ts';
import { fetchDailyBriefCards } from './fetch-cards.ts';
import { recordFetch } from './fetch-record.ts';
import { type BriefCards, briefCardsKeyOf } from './use-brief-cards.ts';
import { useBriefPrompts } from './use-brief-prompts.ts';

/** Has the brief written anew. Until it is there, and when that fails, the old one stays. */
export function useRefreshDailyBrief(): { refresh: () => Promise<void>; isRefreshing: boolean } {
  const client = useQueryClient();
  const store = useStore();
  const prompts = useBriefPrompts();
  const refresh = useCallback(async () => {
    // Read from the store, not from a render, so it is up to date. Nothing is awaited before the
    // atom is set, so a second click can't slip in between.
    if (store.get(isBriefRefreshingAtom)) return;
    store.set(isBriefRefreshingAtom, true);
    const { promptId, lazyEvaluate } = prompts.cards;
    const queryKey = briefCardsKeyOf(prompts);
    try {
      // The older answer would take the place of the new one.
      await client.cancelQueries({ queryKey, exact: true });
      const brief = await fetchDailyBriefCards(promptId, lazyEvaluate, true);
      recordFetch(brief);
      const { cards, generatedAtMs } = brief;
      client.setQueryData<BriefCards>(queryKey, { cards, generatedAtMs });
      // An answer with neither cards nor a time of writing ends the refresh here, and weather and
      // narrative aren't asked for again.
      if (cards.length === 0 && generatedAtMs === 0) return;
      void client.invalidateQueries({ queryKey: [weatherQueryKey] });
      // Awaited, unlike the weather, so that the refresh counts as running until the narrative is
      // done.
      await refreshNarrative(client, prompts);
    } catch (error) {
      reportLogOnlyError(ensureErrorObject(error), 'Failed to force-refresh daily summary cards');
      showSnackbar({ title: t('daily_summary_refresh_failed') });
      // The first brief of all may have been on its way.
      if (!client.getQueryData(queryKey)) void client.refetchQueries({ queryKey, exact: true });
    } finally {
      // Also reached by the early return above. Otherwise the atom would stay set and block later
      // refreshes.
      store.set(isBriefRefreshingAtom, false);
    }
  }, [client, store, prompts]);
  return { refresh, isRefreshing: useAtomValue(isBriefRefreshingAtom) };
}
