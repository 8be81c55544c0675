import { getp } from '#mesh/services.ts';
import { byPriority, type DailyBriefCard, isShownDailyBriefCard } from './brief-card.ts';
import { mergeDailyBriefCards } from './merge-cards.ts';
import { parseDailyBriefResponse } from './parse-cards.ts';

export interface FetchedBrief {
  cards: DailyBriefCard[];
  /** When the cloud has written them: milliseconds since the epoch, 0 when it doesn't say. */
  generatedAtMs: number;
  /** For the prompt lab: what the cloud answered, and how long it and we took. */
  rawResponse: string;
  totalMs: number;
  parseMs: number;
}

/** May take minutes. Fails when the cloud does. */
export async function fetchDailyBriefCards(
  promptId: string,
  lazyEvaluate: boolean,
  forceRefresh: boolean,
): Promise<FetchedBrief> {
  const start = performance.now();
  const answer = await getp('hvk-api').callApiV2('controlCenterGetCatchMeUp', {
    prompt_id: promptId,
    lazy_evaluate: lazyEvaluate,
    force_refresh: forceRefresh,
  });
  const answered = performance.now();
  const rawResponse = JSON.stringify(answer, null, 2);
  const { entries = [] } = answer;
  const generatedAtMs = Math.max(0, ...entries.map(({ generated_at_ms: time }) => time ?? 0));
  const all = entries.flatMap(({ chat_response: text }) =>
    text ? (parseDailyBriefResponse(text)?.cards ?? []) : [],
  );
  const cards = mergeDailyBriefCards(all).filter(isShownDailyBriefCard).sort(byPriority);
  const end = performance.now();
  return {
    cards,
    generatedAtMs,
    rawResponse,
    totalMs: end - start,
    parseMs: end - answered,
  };
}
