import { speaksOf, wordsOf } from '../words.ts';
import type { BriefCard } from './write-cards.ts';

const exclusion =
  /\b(?:leave out|hide|skip|without|drop|remove|less|fewer|no(?: more)?|don[’']t (?:show|tell)|ignore)\b/i;

/** "Don't hide my tasks any more" ends what was wished before, and leaves nothing out itself. */
const permission =
  /\b(?:don[’']t|do not|never|no longer) (?:leave out|hide|skip|drop|remove|ignore|begin|start|focus|put)\b/i;

/**
 * Each wish leaves something out ("Leave out Tidewatch", "no trends") or puts it first ("Begin with the
 * budget"). Later ones weigh more.
 */
export function applyWishes(cards: readonly BriefCard[], wishes: readonly string[]): BriefCard[] {
  const isEnded = (wish: string, place: number) =>
    wishes
      .slice(place + 1)
      .some(
        (later) =>
          permission.test(later) &&
          exclusion.test(later) === exclusion.test(wish) &&
          isAbout(wish, subjectOf(later)),
      );
  const valid = wishes.filter((wish, place) => !permission.test(wish) && !isEnded(wish, place));
  return valid.reduce<BriefCard[]>(
    (current, wish) => (exclusion.test(wish) ? leaveOut(current, wish) : putFirst(current, wish)),
    [...cards],
  );
}

const lists = ['items', 'tasks', 'relatedItems', 'documents', 'trends', 'metrics'] as const;

function leaveOut(cards: readonly BriefCard[], wish: string): BriefCard[] {
  const words = subjectOf(wish);
  return cards.flatMap((card) => {
    // A list may go on without what isn't wanted.
    const remaining = Object.fromEntries(
      lists.flatMap((field) => {
        const entries = card[field];
        if (!Array.isArray(entries)) return [];
        return [[field, entries.filter((entry) => !isAbout(entry, words))]];
      }),
    );
    const { reasoning: _, ...told } = card;
    const others = Object.entries(told).filter(([field]) => !(field in remaining));
    if (isAbout(Object.fromEntries(others), words)) return [];
    const wasFilled = Object.keys(remaining).length > 0;
    const isEmpty = wasFilled && Object.values(remaining).every((entries) => entries.length === 0);
    return isEmpty ? [] : { ...card, ...remaining };
  });
}

function putFirst(cards: readonly BriefCard[], wish: string): BriefCard[] {
  const words = subjectOf(wish);
  return cards.map((card) => {
    if (!isAbout(card, words)) return card;
    const sorted = Object.fromEntries(
      lists.flatMap((field) => {
        const entries = card[field];
        if (!Array.isArray(entries)) return [];
        const weigh = (entry: unknown) => Number(isAbout(entry, words));
        return [[field, entries.toSorted((one, other) => weigh(other) - weigh(one))]];
      }),
    );
    return { ...card, ...sorted, priority: card.priority - 10 };
  });
}

const verbs = wordsOf(
  'leave hide skip without drop remove less fewer ignore begin start focus first put brief daily card',
);

function subjectOf(wish: string): string[] {
  return [...wordsOf(wish)].filter((word) => !verbs.has(word));
}

/** Some word of the wish is enough: "Tidewatch dashboard" is meant by "Tidewatch". */
function isAbout(value: unknown, words: readonly string[]): boolean {
  const told = wordsOf(JSON.stringify(value));
  return words.some((word) => speaksOf(told, word));
}
