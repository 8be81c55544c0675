import type { DocTextBox } from '../../queries/document-data.ts';
import { readableText } from '../text/readable-text.ts';
import { separatorsOf } from '../text/separators.ts';

type Boxes = readonly DocTextBox[];

/** A page as it is searched. Its letters have other numbers than those in the boxes. */
export interface SearchText {
  text: string;
  /** For each letter the box that it's in, -1 for blanks between boxes; and its place there. */
  boxes: readonly number[];
  places: readonly number[];
}

/** Stands where a line ends within a word or at its hyphen: "engi-" and "neer". */
const lineEnd = '\n';

const pages = new WeakMap<Boxes, SearchText>();

export function searchTextOf(page: Boxes): SearchText {
  const known = pages.get(page);
  if (known) return known;
  const [texts, boxes, places]: [string[], number[], number[]] = [[], [], []];
  const separators = separatorsOf(page);
  for (const [index, box] of page.entries()) {
    const { text, origins } = foldWithOrigins(readableText(box));
    texts.push(text);
    for (const origin of origins) {
      boxes.push(index);
      places.push(origin);
    }
    const next = page[index + 1];
    if (separators[index] && next) {
      texts.push(/\p{L}-$/u.test(text) && next.r[1] !== box.r[1] ? lineEnd : ' ');
      boxes.push(-1);
      places.push(0);
    }
  }
  const result = { text: texts.join(''), boxes, places };
  pages.set(page, result);
  return result;
}

/**
 * Finds a folded text, also where its words are divided at the ends of lines. Whether the hyphen there belongs to
 * the word, nobody can know.
 */
export function searchPattern(folded: string): RegExp {
  const signs = Array.from(folded, (sign) => {
    if (sign === '-') return `-${lineEnd}?`;
    return sign === ' ' ? `[ ${lineEnd}]` : sign.replace(/[$()*+.?[\\\]^{|}]/, '\\$&');
  });
  return new RegExp(signs.join(`(?:-${lineEnd})?`), 'g');
}

/**
 * What many keyboards lack is the same as what people type in its place: accents, and the quotes, dashes and blanks
 * that programs set by themselves. So are capital and small letters.
 */
export function foldText(text: string): string {
  return foldWithOrigins(text).text;
}

function foldWithOrigins(text: string): { text: string; origins: readonly number[] } {
  if (/^[\0-\x7f]*$/.test(text)) {
    return { text: text.toLowerCase(), origins: Array.from(text, (_, index) => index) };
  }
  let folded = '';
  const origins: number[] = [];
  // A letter with its accents changes as one.
  for (const { 0: letter, index } of text.matchAll(/\P{M}\p{M}*|\p{M}+/gsu)) {
    const part = foldLetter(letter);
    folded += part;
    for (let unit = 0; unit < part.length; unit++) origins.push(index);
  }
  return { text: folded, origins };
}

function foldLetter(letter: string): string {
  const plain = letter.normalize('NFKC').toLowerCase();
  // In other scripts, such marks make another letter.
  if (/^[\p{Script=Latin}\p{Script=Greek}]/u.test(plain)) {
    return plain.normalize('NFD').replace(/\p{M}/gu, '').replace('ß', 'ss').replace('ς', 'σ');
  }
  return (
    plain
      .replace(/[‘’‚‛′]/g, "'")
      .replace(/[“”„‟″]/g, '"')
      .replace(/[\p{Pd}−]/gu, '-')
      // Such as strokes through figures.
      .replace(/\p{Cf}|\u0336/gu, '')
  );
}
