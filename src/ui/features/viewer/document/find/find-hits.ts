import type { DocTextBox } from '../../queries/document-data.ts';
import { readableText } from '../text/readable-text.ts';
import { foldText, type SearchText, searchPattern, searchTextOf } from './search-text.ts';

type Boxes = readonly DocTextBox[];

export interface Hit {
  /** The page on which the hit begins. */
  pageIndex: number;
  boxIndex: number;
  start: number;
}

/** A part of a hit, in one box. */
export interface HitPart {
  /** The index of the hit that the part belongs to. */
  hit: number;
  boxIndex: number;
  start: number;
  /** The place after the last letter. */
  end: number;
}

export interface Hits {
  hits: readonly Hit[];
  /** The parts on each page, by the index of the page. */
  parts: ReadonlyMap<number, readonly HitPart[]>;
}

/** No text has it, so that nothing is found across a page that isn't loaded. */
const gap = '\uffff';

/** Finds a text in the pages that are loaded. Hits never overlap; they may go on in the next box or page. */
export function findHits(pages: readonly (Boxes | undefined)[], term: string): Hits {
  const wanted = foldText(term);
  const hits: Hit[] = [];
  const parts = new Map<number, HitPart[]>();
  if (!wanted) return { hits, parts };
  const texts = pages.map((boxes) => boxes && searchTextOf(boxes));
  const starts: number[] = [];
  let length = 0;
  for (const page of texts) {
    starts.push(length);
    length += page ? page.text.length : gap.length;
  }
  const whole = texts.map((page) => page?.text ?? gap).join('');
  let page = 0;
  for (const { 0: found, index: at } of whole.matchAll(searchPattern(wanted))) {
    while ((starts[page + 1] ?? Number.POSITIVE_INFINITY) <= at) page++;
    const end = at + found.length;
    let first: Hit | undefined;
    for (let index = page; (starts[index] ?? end) < end; index++) {
      const start = starts[index] ?? 0;
      const here = partsOn(texts[index], pages[index], at - start, end - start, hits.length);
      const known = parts.get(index);
      if (known) known.push(...here);
      else if (here.length > 0) parts.set(index, here);
      const [{ boxIndex, start: place } = { boxIndex: -1, start: 0 }] = here;
      if (boxIndex >= 0) first ??= { pageIndex: index, boxIndex, start: place };
    }
    // A blank between two boxes is no place to go to.
    if (first) hits.push(first);
  }
  return { hits, parts };
}

function partsOn(
  page: SearchText | undefined,
  boxes: Boxes | undefined,
  from: number,
  to: number,
  hit: number,
): HitPart[] {
  if (!page || !boxes) return [];
  const parts: HitPart[] = [];
  for (let at = Math.max(0, from); at < Math.min(to, page.text.length); at++) {
    const boxIndex = page.boxes[at] ?? -1;
    const box = boxes[boxIndex];
    if (!box) continue;
    const start = page.places[at] ?? 0;
    let next = at + 1;
    // One letter may have become several.
    while (page.boxes[next] === boxIndex && page.places[next] === start) next++;
    const isLast = page.boxes[next] !== boxIndex;
    const end = isLast ? readableText(box).length : (page.places[next] ?? start + 1);
    const last = parts.at(-1);
    if (last?.boxIndex === boxIndex) last.end = end;
    else parts.push({ hit, boxIndex, start, end });
  }
  return parts;
}
