import { tagged } from '#runtime/logging/logger.ts';
import { byPriority, type DailyBriefCard, type DailyBriefItem } from './brief-card.ts';

const log = tagged('daily-brief');

/** Of these the user wants one list. Others tell something of their own each. */
const mergeableTypes: ReadonlySet<string> = new Set([
  ...['action-required', 'suggested-tasks', 'weekly-trends', 'stock-ticker'],
]);

/** Joins cards of a type into the most important of them. */
export function mergeDailyBriefCards(cards: readonly DailyBriefCard[]): DailyBriefCard[] {
  const merged = [...Map.groupBy(cards, ({ type }) => type).values()].flatMap((group) => {
    const [best, ...others] = group.toSorted(byPriority);
    if (!best || others.length === 0 || !mergeableTypes.has(best.type)) return group;
    const all = [best, ...others];
    const items = union(
      all.flatMap((card) => card.items ?? []),
      ({ url, title }) => url ?? title,
    );
    const metrics = union(
      all.flatMap((card) => card.metrics ?? []),
      ({ label }) => label,
    );
    const people = union(
      all.flatMap((card) => card.people ?? []),
      ({ email, name }) => email ?? name,
    );
    return {
      ...best,
      ...(items.length > 0 && { items }),
      ...(metrics.length > 0 && { metrics }),
      ...(people.length > 0 && { people }),
    };
  });
  // Each answer counts its cards anew. Of two with one id, the page would still show one on the next day.
  return merged.map((card, place) => {
    const isKnown = merged.findIndex(({ id }) => id === card.id) < place;
    return isKnown ? { ...card, id: `${card.id} ${place}` } : card;
  });
}

/** The first of each key. */
function union<Entry>(entries: readonly Entry[], keyOf: (entry: Entry) => string): Entry[] {
  const keys = new Set<string>();
  return entries.filter((entry) => {
    const key = keyOf(entry);
    return !keys.has(key) && keys.add(key);
  });
}

/**
 * Leaves out of the work to review what stands among the conversations that need the user.
 *
 * @param limit how many of those are shown.
 */
export function dedupeSuggestedTasks(
  cards: readonly DailyBriefCard[],
  limit: number,
): readonly DailyBriefCard[] {
  const shown = new Set(
    cards
      .filter(({ type }) => type === 'action-required')
      .flatMap(({ items = [] }) => items.slice(0, limit).map(keyOfItem)),
  );
  if (shown.size === 0) return cards;
  let removed = 0;
  const remaining = cards.map((card) => {
    if (card.type !== 'suggested-tasks' || !card.items) return card;
    const items = card.items.filter((item) => !shown.has(keyOfItem(item)));
    removed += card.items.length - items.length;
    return { ...card, items };
  });
  if (removed > 0) {
    log.debug(
      `Deduplicated ${removed} item(s) from Work to Review that already appeared in Priority Conversations`,
    );
  }
  return remaining;
}

const keyOfItem = ({ url, title }: DailyBriefItem) => url ?? title.toLowerCase();

/** What several people are up to is one card, which shows one of them at a time. */
export function groupTeammateCards(cards: readonly DailyBriefCard[]): readonly DailyBriefCard[] {
  const teammateCards = cards.filter(({ type }) => type === 'teammate-docs');
  const [first] = teammateCards;
  if (!first || teammateCards.length === 1) return cards;
  return cards.flatMap((card) => {
    if (card === first) return { ...first, id: 'teammate-docs', teammateCards };
    return card.type === 'teammate-docs' ? [] : card;
  });
}
