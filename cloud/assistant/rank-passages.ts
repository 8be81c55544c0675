import type { Passage } from './find-passages.ts';
import type { Wanted } from './read-question.ts';
import { speaksOf, stemOf, wordsOf } from './words.ts';

/** Passages that speak of most of what is wanted come first. Rare words weigh more. */
export function rankPassages(
  passages: readonly Passage[],
  { words, topic }: Wanted,
  question: string,
  isGiven: boolean,
): Passage[] {
  const candidates = passages.map((passage) => {
    const { text, heading = '', document } = passage;
    const project = document.parent?.displayName ?? '';
    return {
      passage,
      text: wordsOf(text),
      heading: wordsOf(heading),
      title: wordsOf(`${document.title} ${project}`),
      project: wordsOf(project),
    };
  });
  // "How much is it?" is about the budget, when the talk is.
  const asked = words.size > 0 ? words : wordsOf(topic?.channel.replace('-', ' ') ?? '');
  const pull = words.size > 0 ? 0.2 : 0.5;
  const counts = [...asked].map((word) => {
    const count = candidates.filter(({ text, heading, title }) => {
      return [text, heading, title].some((words) => speaksOf(words, word));
    }).length;
    return { word, count, weight: Math.log(1 + candidates.length / Math.max(1, count)) };
  });
  const heaviest = Math.max(0, ...counts.map(({ count, weight }) => (count > 0 ? weight : 0)));
  // A word that nobody uses here is put differently, or asks for something else.
  const weights = counts.map(({ word, count, weight }) => {
    return { word, weight: count > 0 ? weight : 0.7 * heaviest };
  });
  const pairs = pairsOf(question);
  /** The same words side by side say more than the same words: "in service" is no "into service". */
  const closeness = (text: string) => {
    return 0.1 * pairsOf(text).filter((pair) => pairs.includes(pair)).length;
  };
  const most = weights.reduce((sum, { weight }) => sum + weight, 0);
  // Nothing in particular is wanted, or something that nobody speaks of.
  const shareOfAny = asked.size > 0 ? 0 : 1;
  const scored = candidates
    .filter(({ text, title }) => isGiven || [...text].filter((word) => !title.has(word)).length > 1)
    .map(({ passage, text, heading, title, project }) => {
      /** Documents of a project needn't repeat its name: it counts fully, or as much as any title. */
      const shareWith = (ofName: number) => {
        const shares = weights.map(({ word, weight }) => {
          if (speaksOf(text, word)) return weight;
          const isInTitle = speaksOf(title, word) ? 0.4 : 0;
          const isInHeading = speaksOf(heading, word) ? 0.8 : 0;
          return weight * Math.max(isInTitle, isInHeading, speaksOf(project, word) ? ofName : 0);
        });
        return most > 0 ? shares.reduce((sum, one) => sum + one, 0) / most : shareOfAny;
      };
      // A sentence says it better than a row, and a colleague better than a plan.
      const form = passage.isRow ? 0.9 : passage.document.sender ? 1.05 : 1;
      const fit = form * (1 + pull * fitOf(passage, question));
      const score = shareWith(1) * fit;
      // The name alone is no answer to a question for more.
      const isForAll = [...asked].every((word) => speaksOf(project, word));
      const isAbout = shareWith(isForAll ? 1 : 0.4) * fit >= leastShare;
      // Who asks for order 14 doesn't want what costs 14.
      const name = wordsOf(passage.isRow ? (passage.text.split(':')[0] ?? '') : '');
      const named = [...asked].some((word) => name.has(word)) ? 0.3 : 0;
      return { passage, score, isAbout, place: score + named + closeness(passage.text) };
    });
  const best = Math.max(...scored.map(({ score, isAbout }) => (isAbout ? score : 0)));
  return (
    scored
      .filter(({ score, isAbout }) => isAbout && score >= 0.65 * best)
      .sort((one, other) => other.place - one.place)
      .map(({ passage }) => passage)
      // Each is compared with all before it. In a table of thousands of rows, every one may fit.
      .slice(0, mostCompared)
      .filter(
        (passage, place, all) => !all.slice(0, place).some((earlier) => repeats(passage, earlier)),
      )
  );
}

/** Many more than anybody is told. */
const mostCompared = 200;

/** Share of the question's words, by weight, that a passage must have to be about it. */
const leastShare = 0.45;

function pairsOf(text: string): string[] {
  const words = (text.toLowerCase().match(/[\p{L}\p{N}]+/gu) ?? []).map(stemOf);
  return words.slice(1).map((word, place) => `${words[place]} ${word}`);
}

/** People repeat each other, and summaries what was written. */
function repeats(one: Passage, other: Passage): boolean {
  const [text, known] = [one.text.toLowerCase(), other.text.toLowerCase()];
  return text.includes(known.replace(/[.!]$/, '')) || known.includes(text.replace(/[.!]$/, ''));
}

/** A question for a number, a time, a place or a person is answered by one: 1, or less for a hint. */
function fitOf({ text }: Passage, question: string): number {
  if (/\bhow much\b/i.test(question)) return /[€$£]\s?\d/.test(text) ? 2 : Number(/\d/.test(text));
  if (/\bhow (?:many|long|often|high|far|fast|big|large|old)\b/i.test(question)) {
    const isNumber = /\d|\b(?:one|two|three|four|five|six|seven|eight|nine|ten|half)\b/i.test(text);
    return Number(isNumber);
  }
  if (/\bwhen\b/i.test(question)) {
    const isTime =
      /\b(?:\d{1,2}th|days?|weeks?|months?|years?|until|before|after|\w+day|spring|summer)\b/i;
    return Number(isTime.test(text));
  }
  if (/\bwhere\b/i.test(question)) return Number(/\b(?:at|in|near|to) (?:the )?\p{Lu}/u.test(text));
  return Number(/\bwho\b/i.test(question) && /\p{Lu}\p{L}+ \p{Lu}\p{L}+/u.test(text));
}
