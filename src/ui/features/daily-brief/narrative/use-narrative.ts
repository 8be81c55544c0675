import { useAtomValue } from 'jotai';
import { useMemo } from 'react';
import { reportNonFatalErrorSilently } from '#runtime/errors/report.ts';
import type { DailyBriefCard } from '../cards/brief-card.ts';
import { briefNarrativeOverrideAtom } from '../cards/brief-state.ts';
import { useBriefPrompts } from '../cards/use-brief-prompts.ts';
import { useDailyQuery } from '../use-daily-query.ts';
import { fetchDailyBriefNarrative, narrativeKeyOf } from './narrative-query.ts';

export interface NarrativeState {
  /** The narrative as Markdown. Empty when there is none. */
  text: string;
  loading: boolean;
  error: boolean;
}

export interface UseNarrativeOptions {
  cards: readonly DailyBriefCard[];
  /** The cards are those of today: the narrative tells of them. */
  isReady: boolean;
}

export function useDailyBriefNarrative({ cards, isReady }: UseNarrativeOptions): NarrativeState {
  const prompts = useBriefPrompts();
  const override = useAtomValue(briefNarrativeOverrideAtom);
  const query = useDailyQuery({
    queryKey: useMemo(() => narrativeKeyOf(prompts), [prompts]),
    queryFn: () => fetchDailyBriefNarrative(prompts, false),
    enabled: isReady && cards.length > 0 && override === null,
    onFailure: (error) => reportNonFatalErrorSilently(error, 'CMU narrative fetch failed'),
  });
  if (override !== null) return { text: override, loading: false, error: false };
  if (cards.length === 0) return { text: '', loading: false, error: false };
  // With new cards, what was told of the old ones would mislead.
  const isOfOtherCards = isReady && query.isOutdated;
  return {
    text: isOfOtherCards ? '' : (query.data ?? ''),
    loading: query.isFetching,
    error: query.hasFailed,
  };
}
