import type { DocMetadata } from '../../queries/document-data.ts';

/** Pixels. */
export const thumbnailWidth = 92;
/** The ring of the current page, and what is between them. */
export const thumbnailBorder = 4;
const numberHeight = 20;
const space = 24;

export interface ThumbnailPlaces {
  tops: readonly number[];
  /** The height of the whole list. */
  height: number;
}

export function placeThumbnails(dimensions: DocMetadata['dimensions']): ThumbnailPlaces {
  const tops: number[] = [];
  let [top, end] = [32, 0];
  for (const [width, height] of dimensions) {
    tops.push(top);
    end = top + boxHeight(height / width) + 2 * space;
    top += boxHeight(height / width) + space + numberHeight + space;
  }
  return { tops, height: end };
}

/** @param aspectRatio height for each pixel of width */
export function boxHeight(aspectRatio: number): number {
  return thumbnailWidth * aspectRatio + 2 * thumbnailBorder;
}

/** From the first thumbnail on screen to the one after the last. */
export function visibleThumbnails(
  { tops }: ThumbnailPlaces,
  scrollTop: number,
  viewportHeight: number,
): readonly [first: number, end: number] {
  const from = (y: number) => {
    const index = tops.findIndex((top) => top >= y);
    return index < 0 ? tops.length : index;
  };
  return [from(scrollTop), from(scrollTop + viewportHeight)];
}
