/*
 * Reads the text of an answer into cards sorted by priority. It is parsed as JSON and unwrapped,
 * then entries that aren't raw cards are dropped before the rest are normalized.
 */
import { isRecord } from '#mesh/is-record.ts';
import { ensureErrorObject, reportLogOnlyError } from '#runtime/errors/report.ts';
import { byPriority, type DailyBriefCard, isShownDailyBriefCard } from './brief-card.ts';
import { isRawCard, normalizeDailyBriefCard } from './normalize-card.ts';

export interface DailyBriefResponse {
  /**
   * May be empty: when there were well-formed cards but none has anything to show, the response is
   * still returned.
   */
  cards: DailyBriefCard[];
  suggestedTopics?: unknown[];
}

/** Undefined for what holds no cards, such as a narrative. */
export function parseDailyBriefResponse(text: string): DailyBriefResponse | undefined {
  let answer: unknown;
  try {
    answer = JSON.parse(text);
  } catch (error) {
    reportLogOnlyError(ensureErrorObject(error), 'Failed to parse brief response JSON');
    return undefined;
  }
  if (!isRecord(answer)) return undefined;
  // Some answers wrap once more what they are wrapped in already.
  const inner = isRecord(answer.chat_response) ? answer.chat_response : {};
  // The outer cards win whenever they are there, even if they are no list.
  const raw = answer.cards ?? inner.cards;
  const known = Array.isArray(raw) ? raw.filter(isRawCard) : [];
  if (known.length === 0) return undefined;
  const topics = answer.suggestedTopics ?? inner.suggestedTopics;
  return {
    cards: known.map(normalizeDailyBriefCard).filter(isShownDailyBriefCard).sort(byPriority),
    ...(Array.isArray(topics) && { suggestedTopics: topics }),
  };
}
