import { capitalize } from '#runtime/text/capitalize.ts';
import { escapePattern } from '#runtime/text/escape-pattern.ts';
import type { Answer } from '../answer.ts';
import { fillPlaces, tellOpenPlaces } from './fill-places.ts';
import { improveWriting, lengthen } from './improve-writing.ts';
import { closing, findTone, rewriteInTone } from './rewrite-in-tone.ts';
import { isCode, isListLine, splitParagraphs, splitSentences } from './split-draft.ts';

export interface DraftWish {
  text: string;
  /** The tone that is wished for; absent when the draft is written in it already. */
  voiceId?: string | undefined;
  voiceName?: string | undefined;
  voiceSamples?: readonly string[] | undefined;
  /** Gives the language of the draft. English when absent. */
  say?: (text: string) => string;
}

/** Then there is more to write than its name. */
const saysSubject = /^\W*(?:(?:the|my|our)\s+)?(?:topic|subject|title|project)\b/i;

export const unknownWish =
  'I can make the draft shorter, turn it into a list, change its tone, and add or take out what you name. What would you like?';

/**
 * By the plain wishes that people have: shorter, a list, another tone, something added or left out.
 * Undefined for any other.
 */
export function changeDraft(before: string, wish: DraftWish): Answer | undefined {
  const { text } = wish;
  const answer = (said: string, draft: string) => ({ text: said, draft, agentId: 'write' });
  const filled = saysSubject.test(text) ? before : fillPlaces(before, text);
  if (filled !== before) {
    return answer(['I filled it in.', tellOpenPlaces(filled)].filter(Boolean).join('\n\n'), filled);
  }
  const paragraphs = splitParagraphs(before);
  // Nobody wants all of it changed instead.
  if (isAboutPart.test(text)) return undefined;
  if (/\b(?:short(?:er|en)?|concise|brief(?:er)?)\b/i.test(text)) {
    const shorter = paragraphs.map(shorten);
    if (shorter.every((paragraph, place) => paragraph === paragraphs[place])) {
      return { text: 'It is as short as I can make it, so I left it as it is.', agentId: 'write' };
    }
    return answer('I made it shorter.', shorter.join('\n\n'));
  }
  if (/\b(?:longer|lengthen|more detail(?:s|ed)?)\b/i.test(text)) {
    const longer = lengthen(paragraphs, isFixed, wish.say ?? String);
    return longer
      ? answer(
          'I made it longer. What stands in brackets is for you to fill in.',
          longer.join('\n\n'),
        )
      : { text: 'Fill in what stands in brackets, and it is longer.', agentId: 'write' };
  }
  if (/\b(?:list|bullets?)\b/i.test(text)) {
    const end = findClosing(paragraphs);
    const listed = [...paragraphs.slice(0, end).map(toList), ...paragraphs.slice(end)];
    return answer('It is a list now.', listed.join('\n\n'));
  }
  const [, addition] =
    /^\W*(?:please )?(?:add|mention|include|say)\s+(?:that\s+)?(.+)$/is.exec(text) ?? [];
  if (addition) {
    const [, subject] =
      /^an?(?:other)? (?:new )?(?:section|chapter) (?:about|on|for|called) (.+?)[.!]?$/i.exec(
        addition,
      ) ?? [];
    const added = subject
      ? toSection(paragraphs, subject, wish.say ?? String)
      : toSentence(addition);
    return answer('I added it.', insert(paragraphs, added));
  }
  const [, unwanted] =
    /^\W*(?:please )?(?:remove|delete|drop|leave out)\s+(.+?)[.!]?$/i.exec(text) ?? [];
  if (unwanted) return leaveOut(before, unwanted);
  const [, old, next] =
    /\b(?:replace|change)\s+["“]?(.+?)["”]?\s+(?:with|by|to)\s+["“]?(.+?)["”]?[.!]?$/i.exec(text) ??
    [];
  const replaced = old && next && before.replace(wholeWords(old, 'gu'), () => next);
  if (replaced && replaced !== before) return answer(`“${old}” is “${next}” now.`, replaced);
  const tone = findTone({ text, voiceId: wish.voiceId, samples: wish.voiceSamples });
  if (!tone) {
    if (!/\b(?:improv(?:e|ing)|polish|reword|typos?|spelling|proofread)\b/i.test(text))
      return undefined;
    const improved = paragraphs.map(improveWriting).join('\n\n');
    return improved === paragraphs.join('\n\n')
      ? { text: 'It reads well, so I left it as it is.', agentId: 'write' }
      : answer('I improved its writing.', improved);
  }
  const rewritten = rewriteInTone(before, tone);
  if (tone.name === 'own') {
    return answer(`I rewrote it in the tone “${wish.voiceName}”.`, rewritten);
  }
  const isNew = rewritten.trim() !== before.trim();
  return {
    ...answer(
      isNew
        ? `I rewrote it in a more ${tone.name} tone.`
        : `It sounds ${tone.name} already, so I left it as it is.`,
      rewritten,
    ),
    voiceId: `preset_${tone.nearest ?? tone.name}`,
  };
}

const isAboutPart =
  /\b(?:short|long|list|bullet|detail|concise|brief)\w*\b.*\b(?:the|this|that|first|second|third|last) (?:\w+ )?(?:paragraph|section|chapter|sentence|introduction)\b|\b(?:the|this|that|first|second|third|last) (?:\w+ )?(?:paragraph|section|chapter|sentence|introduction)\b.*\b(?:short|long|list|bullet|detail|concise|brief)/i;

/** "[date]" waits for what only the user knows; "[date](…)" is a link. */
const openPlace = /\[[^\]\n]+\](?!\()|［[^］\n]+］/;

/** Half of its sentences, or of its lines in a list, and all that is still to be filled in. */
function shorten(paragraph: string): string {
  if (isFixed(paragraph)) return paragraph;
  const lines = paragraph.split('\n');
  const items = lines.filter(isListLine);
  if (items.length > 0) {
    const kept = new Set(shorterHalf(items));
    return lines.filter((line) => kept.has(line) || !isListLine(line)).join('\n');
  }
  const sentences = splitSentences(paragraph);
  if (sentences.length === 1) return paragraph;
  return shorterHalf(sentences).join(' ');
}

/** Prices, periods and duties: without them, a letter or an instruction would say something else. */
const terms =
  /[€$£¥]\s?\d|\d\s?[€$£¥%]|\b(?:EUR|USD|GBP)\b|\b\d+ (?:\w+ )?(?:hours?|days?|weeks?|months?|years?)\b|\b(?:must|never|not|only|unless|except|valid)\b|n['’]t\b/i;

function shorterHalf(parts: readonly string[]): string[] {
  return parts.filter(
    (part, place) =>
      place < parts.length / 2 ||
      openPlace.test(part) ||
      terms.test(part) ||
      // Steps and clauses need each other.
      /^\s*\d+\. /.test(part),
  );
}

function toList(paragraph: string): string {
  if (isFixed(paragraph) || isListLine(paragraph)) return paragraph;
  return splitSentences(paragraph)
    .map((sentence) => `- ${sentence.replace(/\s*\n\s*/g, ' ')}`)
    .join('\n');
}

/** Headings, tables, code, and how letters begin and end. */
function isFixed(paragraph: string): boolean {
  return (
    isCode(paragraph) ||
    /^(?:[#|>]|p\.?s\b|\*\*[^*]+\*\*$|(?:hi|hello|hey|dear) [^\n]{1,60}[,!]$)/i.test(paragraph) ||
    isClosing(paragraph)
  );
}

/** A name may have a company, an address and a number below it. */
function isClosing(paragraph: string): boolean {
  return (
    /^[^\n.]{2,30},\n[^\n]{2,40}$/.test(paragraph) ||
    closing.test(paragraph) ||
    // Who types a letter has the signature in a paragraph of its own.
    closing.test(`${paragraph}\n_`)
  );
}

/** Where a letter ends. A postscript and a list of what is enclosed may follow. */
function findClosing(paragraphs: readonly string[]): number {
  const place = paragraphs.findLastIndex(isClosing);
  return place >= 0 && place >= paragraphs.length - 3 ? place : paragraphs.length;
}

function insert(paragraphs: readonly string[], added: string): string {
  return paragraphs.toSpliced(findClosing(paragraphs), 0, added).join('\n\n');
}

function toSentence(addition: string): string {
  const stop = /[ぁ-龯ァ-ヶ]$/.test(addition.trim()) ? '。' : '.';
  return capitalize(addition.trim().replace(/[^.!?。！？]$/, `$&${stop}`));
}

/** What there is to say only the user knows. */
function toSection(
  paragraphs: readonly string[],
  subject: string,
  say: (text: string) => string,
): string {
  const [signs] = paragraphs.findLast((paragraph) => /^##+ /.test(paragraph))?.split(' ') ?? ['##'];
  const title = capitalize(subject.replace(/^(?:the|our) |["“”]/gi, ''));
  return `${signs} ${title}\n\n${say('[details]')}`;
}

/** "Ann" isn't in "planned". Languages without spaces have no such borders. */
function wholeWords(words: string, flags: string): RegExp {
  const letter = '(?:(?![\\p{sc=Han}\\p{sc=Hira}\\p{sc=Kana}])[\\p{L}\\p{N}])';
  const start = new RegExp(`^${letter}`, 'u').test(words) ? `(?<!${letter})` : '';
  const end = new RegExp(`${letter}$`, 'u').test(words) ? `(?!${letter})` : '';
  const escaped = escapePattern(words);
  return new RegExp(`${start}${escaped}${end}`, flags);
}

/** A whole section by its heading, else the sentences and lines that speak of it. */
function leaveOut(before: string, unwanted: string): Answer {
  const name = unwanted.replace(/^(?:the|everything|all|what it says)\s+(?:about\s+|on\s+)?/i, '');
  const rest = leaveOutSection(splitParagraphs(before), name);
  if (rest) return { text: `I took “${name}” out.`, draft: rest.join('\n\n'), agentId: 'write' };
  const pattern = wholeWords(name, 'iu');
  const isMeant = (text: string) => pattern.test(text) || wholeWords(`${name}s`, 'iu').test(text);
  if (!isMeant(before)) {
    return { text: `I don't find “${name}” in the draft.`, agentId: 'write' };
  }
  const draft = splitParagraphs(before)
    .map((paragraph) => (isCode(paragraph) ? paragraph : leaveOutOf(paragraph, isMeant)))
    .filter(Boolean)
    .join('\n\n');
  return { text: `I took “${name}” out.`, draft, agentId: 'write' };
}

/** Undefined when none has that heading. */
function leaveOutSection(paragraphs: readonly string[], name: string): string[] | undefined {
  const names = [
    name,
    name.replace(
      /^(?:section|chapter)\s+(?:(?:about|on|called)\s+)?(?:the\s+)?|\s+(?:section|chapter)$/gi,
      '',
    ),
  ].map((it) => it.replace(/["“”]/g, '').toLowerCase());
  const levelOf = (paragraph: string) => /^#{1,6}(?= )/.exec(paragraph)?.[0].length;
  const start = paragraphs.findIndex(
    (paragraph) =>
      levelOf(paragraph) &&
      names.includes(
        paragraph
          .replace(/^#+ |\*\*/g, '')
          .trim()
          .toLowerCase(),
      ),
  );
  // All that follows stands below the title.
  if (start <= 0) return undefined;
  const level = levelOf(paragraphs[start] ?? '') ?? 0;
  const next = paragraphs.findIndex(
    (paragraph, place) => place > start && (levelOf(paragraph) ?? 7) <= level,
  );
  const end = next < 0 ? Math.max(findClosing(paragraphs), start + 1) : next;
  return [...paragraphs.slice(0, start), ...paragraphs.slice(end)];
}

function leaveOutOf(paragraph: string, isMeant: (text: string) => boolean): string {
  return paragraph
    .split('\n')
    .flatMap((line) => {
      const sentences = splitSentences(line);
      const kept = sentences.filter((sentence) => !isMeant(sentence));
      return kept.length > 0 ? kept.join(' ') : [];
    })
    .join('\n');
}
