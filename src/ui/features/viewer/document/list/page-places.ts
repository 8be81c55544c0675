import type { DocMetadata } from '../../queries/document-data.ts';

/** Pixels. */
const topPadding = 24;
const gap = 16;
/** So that nothing of the last page stays below the zoom. */
const bottomPadding = 96;

export interface PagePlaces {
  tops: readonly number[];
  heights: readonly number[];
  /** The height of the whole list, with the space at both ends. */
  height: number;
  /** The width of the widest page. */
  width: number;
}

export function placePages(dimensions: DocMetadata['dimensions'], scale: number): PagePlaces {
  const heights = dimensions.map(([, height]) => height * scale);
  const tops: number[] = [];
  let top = topPadding;
  for (const height of heights) {
    tops.push(top);
    top += height + gap;
  }
  const width = dimensions.reduce((widest, [page]) => Math.max(widest, page * scale), 0);
  return { tops, heights, height: top - gap + bottomPadding, width };
}

/** A page is current when it begins in the upper half of the screen and most of the one before it has gone. */
export function currentPageAt(
  { tops }: PagePlaces,
  scrollTop: number,
  viewportHeight: number,
): number {
  const next = tops.findIndex((top) => top >= scrollTop);
  const last = tops.length - 1;
  if (next < 0) return Math.max(0, last);
  const [before, top = 0] = [tops[next - 1], tops[next]];
  if (before === undefined) return next;
  const isFar = scrollTop < (before + top) / 2 || top - scrollTop > viewportHeight / 2;
  return isFar ? next - 1 : next;
}

/** A place in a document, whatever its scale: the page, and a share of its height. */
export interface Anchor {
  page: number;
  share: number;
}

export function anchorAt({ tops, heights }: PagePlaces, y: number): Anchor {
  const page = Math.max(
    0,
    tops.findLastIndex((top) => top <= y),
  );
  return { page, share: (y - (tops[page] ?? 0)) / (heights[page] || 1) };
}

export function placeOfAnchor({ tops, heights }: PagePlaces, { page, share }: Anchor): number {
  // The document may have become shorter.
  const index = Math.min(page, tops.length - 1);
  return (tops[index] ?? 0) + share * (heights[index] ?? 0);
}
