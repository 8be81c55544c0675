import type { RequestContext } from '../../request-context.ts';
import { savedTemplates } from '../user-data-routes.ts';
import { greeting } from './fill-template.ts';
import { closing } from './rewrite-in-tone.ts';
import { isCode, splitParagraphs, splitSentences } from './split-draft.ts';
import { starterTemplates } from './starter-templates.ts';

/**
 * What the user has written into a draft that is to follow another template, as it stands there. The title, greeting
 * and end are those of the template, and so is what it says of the same in other words: it may have new terms.
 *
 * @param known texts that the user has not written, such as the template that the draft had before.
 */
export function findWritten(draft: string, template: string, known: readonly string[]): string {
  const knownParts = new Set([template, ...known].flatMap(partsOf).map(lettersOf));
  const ownWords = partsOf(template).map(wordsIn);
  const isOwn = (part: string) => {
    const words = wordsIn(part);
    return !knownParts.has(lettersOf(part)) && !ownWords.some((other) => isNear(words, other));
  };
  const paragraphs = splitParagraphs(draft);
  const isTitled = /^(?:#|\*\*[^*]+\*\*$|\*\*(?:subject|objet|件名).*$)/i.test(paragraphs[0] ?? '');
  const end = paragraphs.findLastIndex((one) => closing.test(one) || otherClosing.test(one));
  // Who types a letter has each line of the signature in a paragraph of its own.
  const isEnd =
    end > 0 && paragraphs.slice(end + 1).every((one) => /^.{1,60}(?<![.!?])$/.test(one));
  const written = paragraphs
    .slice(isTitled ? 1 : 0, isEnd ? end : undefined)
    .flatMap((paragraph) => {
      if (isGreeting(paragraph)) return [];
      if (/^#/.test(paragraph)) return paragraph;
      // Rows say nothing without their head.
      if (isWhole(paragraph)) return partsOf(paragraph).some(isOwn) ? paragraph : [];
      const lines = paragraph.split('\n').flatMap((line) => {
        const [sign = ''] = listSign.exec(line) ?? [];
        const own = splitSentences(line.slice(sign.length)).filter(isOwn).join(' ');
        return own ? sign + own : [];
      });
      return lines.join('\n') || [];
    });
  // Nor does a heading with nothing below.
  return written
    .filter((one, place) => !/^#/.test(one) || !/^(?:#|$)/.test(written[place + 1] ?? ''))
    .join('\n\n');
}

/** Whom the user has addressed in it by name. */
export function findAddressee(draft: string): string | undefined {
  const [, name] =
    /^(?:dear|hello|hi|hey) (?!everyone|all\b)([^[\],!\n]{2,60})[,!]\s*$/im.exec(draft) ?? [];
  return name;
}

/** The words of templates are nobody's own. */
export function knownTemplates(context: RequestContext): string[] {
  return [...savedTemplates(context), ...starterTemplates(), ...phrases];
}

/** As letters are written from what the team knows. */
const phrases = ['Here is where we stand:', 'Tell me if you see it differently.'];

const otherClosing =
  /^(?:veuillez agréer|cordialement|bien à vous|敬具|(?:(?:best|kind|warm|with best) regards|talk soon|cheers|sincerely|yours)[,!]?$)/i;

function isGreeting(paragraph: string): boolean {
  return paragraph.length < 80 && greeting.test(paragraph) && /[,!、，]$/.test(paragraph);
}

function isWhole(paragraph: string): boolean {
  return isCode(paragraph) || /^\s*\|/.test(paragraph);
}

const listSign = /^\s*(?:(?:[-*+>]|\d+[.)])\s+)*/;

/** Sentences, items and rows. */
function partsOf(text: string): string[] {
  return splitParagraphs(text)
    .flatMap((paragraph) => paragraph.split('\n'))
    .flatMap((line) => (/^\s*\|/.test(line) ? line : splitSentences(line.replace(listSign, ''))))
    .filter((part) => /[\p{L}\p{N}]/u.test(part));
}

/** Editors write the signs of Markdown in their own way. */
function lettersOf(text: string): string {
  return text.replace(/[^\p{L}\p{N}]+/gu, '');
}

function wordsIn(text: string): Set<string> {
  return new Set(text.toLowerCase().match(/\p{L}{2,}/gu));
}

function isNear(one: ReadonlySet<string>, other: ReadonlySet<string>): boolean {
  if (one.size < 3) return false;
  const shared = [...one].filter((word) => other.has(word)).length;
  return shared / Math.max(one.size, other.size) > 0.7;
}
