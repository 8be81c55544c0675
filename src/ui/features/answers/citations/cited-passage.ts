import type { SourceCitation, SourceDocument } from '#chat-model/source-document.ts';
import { formatDuration } from '#runtime/text/duration.ts';
import { withoutMarks } from '#ui/features/results/entry.ts';
import { withoutMarkup } from '../markdown/without-markup.ts';

/** Letters: a glance. */
const longestPassage = 280;

/** What a document says about the words that cite it. */
export interface CitedPassage {
  text: string;
  /** Seconds from the start of a recording. */
  time?: number;
}

/** @param keys that the text cites, which may name one passage of several. */
export function findCitedPassage(
  document: SourceDocument,
  keys: readonly string[],
): CitedPassage | undefined {
  const { citationInfos = [], highlights = {}, body } = document;
  const moment = citationInfos.find(({ citationId = '' }) => keys.includes(citationId))?.media;
  if (moment?.highlightedTranscript) {
    const { citedTimestampSeconds: time } = moment;
    return { text: spokenText(moment), ...(time !== undefined && { time }) };
  }
  const found = Object.values(highlights).flatMap(({ text }) => text);
  // Many documents are markdown.
  const text = withoutMarkup(withoutMarks(found[0] ?? body ?? ''))
    .replace(/\s+/g, ' ')
    .trim();
  if (!text) return undefined;
  return {
    text: text.length > longestPassage ? `${text.slice(0, longestPassage).trimEnd()}…` : text,
  };
}

function spokenText(moment: NonNullable<SourceCitation['media']>): string {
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
