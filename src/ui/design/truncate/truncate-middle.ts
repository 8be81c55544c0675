export interface MiddleCut {
  text: string;
  /** Pixels that are there. */
  width: number;
  /** Where the ellipsis stands, from 0 (start) to 1 (end). */
  location: number;
  measure: (text: string) => number;
}

const segmenter = new Intl.Segmenter(undefined, { granularity: 'grapheme' });

/**
 * The text with an ellipsis in place of what doesn't fit. It cuts between the characters that people
 * see, so that an emoji or an accented letter stays whole.
 */
export function truncateMiddle({ text, width, location, measure }: MiddleCut): string {
  const textWidth = measure(text);
  // A pixel of tolerance: measured widths are rounded.
  const allowance = width + 1;
  if (textWidth <= allowance) return text;
  const characters = Array.from(segmenter.segment(text), ({ segment }) => segment);
  if (characters.length <= 2) return text;

  let kept = Math.floor((width / textWidth) * characters.length);
  let candidate: string;
  do {
    const start = Math.floor(kept * location);
    const end = characters.length - (kept - start);
    candidate = `${characters.slice(0, start).join('')}…${characters.slice(end).join('')}`;
    kept -= 1;
  } while (measure(candidate) > allowance && kept > 1);
  return candidate;
}
