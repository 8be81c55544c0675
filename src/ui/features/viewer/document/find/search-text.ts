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
    if (separators[index] && index < page.length - 1) {
      texts.push(' ');
      boxes.push(-1);
      places.push(0);
    }
  }
  const result = { text: texts.join(''), boxes, places };
  pages.set(page, result);
  return result;
}

/** Capital and small letters, and all ways to write an accent, are the same to those who search. */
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
    const part = letter.normalize('NFKC').toLowerCase();
    folded += part;
    for (let unit = 0; unit < part.length; unit++) origins.push(index);
  }
  return { text: folded, origins };
}
