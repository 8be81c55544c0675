import { markdownToPlainText } from '#chat-model/markdown-to-plain-text.ts';
import type { SourceCitation, SourceDocument } from '#chat-model/source-document.ts';
import { formatDuration } from '#runtime/text/duration.ts';
import { withoutMarks } from '#ui/features/results/entry.ts';
import { betweenSentences } from './between-sentences.ts';

/** Letters: a glance. */
const longestPassage = 280;

type Moment = NonNullable<SourceCitation['media']>;

/** @param keys that the text cites, which may name one passage of several. */
function findMoment(
  { citationInfos = [] }: SourceDocument,
  keys: readonly string[],
): Moment | undefined {
  const moment = citationInfos.find(({ citationId = '' }) => keys.includes(citationId))?.media;
  return moment?.highlightedTranscript ? moment : undefined;
}

/** Seconds from the start of a recording to the words that are cited. */
export function findCitedTime(
  document: SourceDocument,
  keys: readonly string[],
): number | undefined {
  return findMoment(document, keys)?.citedTimestampSeconds;
}

/**
 * What a document says about the words that cite it.
 *
 * @param claim those words: the assistant doesn't always tell the passage.
 */
export function findCitedPassage(
  document: SourceDocument,
  keys: readonly string[],
  claim: string,
): string | undefined {
  const moment = findMoment(document, keys);
  if (moment) return spokenText(moment);
  const { highlights = {}, body = '' } = document;
  const [found] = Object.values(highlights).flatMap(({ text }) => text);
  // Many documents are markdown.
  const text = markdownToPlainText(withoutMarks(found ?? findPassage(body, claim)), {
    keepsBrackets: true,
    // Rows of a table would run together.
    keepsLines: true,
  }).replace(/\n\s*\n/g, '\n');
  if (!text) return undefined;
  if (text.length <= longestPassage) return text;
  // No half words or figures.
  return `${text.slice(0, longestPassage).replace(/\s+\S{0,30}$/, '')}…`;
}

const ends = new RegExp(`\\n\\s*|${betweenSentences.source}`, 'gu');

/** From the sentence on that shares most with the claim. Without any, only a short text can be meant. */
function findPassage(body: string, claim: string): string {
  if (body.length <= longestPassage) return body;
  const claimed = new Set(wordsOf(claim));
  let best = { start: 0, count: 0 };
  let start = 0;
  const compare = (end: number) => {
    const words = wordsOf(body.slice(start, end)).filter((word) => claimed.has(word));
    const count = new Set(words).size;
    if (count > best.count) best = { start, count };
  };
  for (const { 0: gap, index } of body.matchAll(ends)) {
    compare(index);
    start = index + gap.length;
  }
  compare(body.length);
  return best.count > 0 ? body.slice(best.start, best.start + 2 * longestPassage) : '';
}

/** Shorter ones stand in any sentence, unless they are numbers. */
function wordsOf(text: string): string[] {
  return text.toLowerCase().match(/\p{L}{4,}|\p{N}+|[\p{sc=Han}\p{sc=Hira}\p{sc=Kana}]{2}/gu) ?? [];
}

function spokenText(moment: Moment): string {
  const { prefixTranscript, highlightedTranscript, postfixTranscript } = moment;
  return [prefixTranscript, highlightedTranscript, postfixTranscript].filter(Boolean).join(' ');
}

/** "1:05" */
export function formatMoment(seconds: number): string {
  return formatDuration(seconds).replace(/^0/, '');
}

/** The recording as it is opened at this moment. */
export function atMoment(document: SourceDocument, time: number | undefined): SourceDocument {
  const { url } = document;
  if (!url || time === undefined || url.includes('#')) return document;
  return { ...document, url: `${url}#t=${Math.floor(time)}` };
}
