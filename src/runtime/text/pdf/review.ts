import type { PdfPiece } from './fields.ts';

/** What the library tells of marks and comments. */
interface Mark {
  subtype: string;
  rect: [left: number, bottom: number, right: number, top: number];
  /** The words below it. */
  overlaidText?: string;
  contentsObj?: { str: string };
  /** Who has made it. */
  titleObj?: { str: string };
}

/** Their own words stand on the page, or are no comment. */
const withoutComment = new Set(['FreeText', 'Widget', 'Link', 'Popup', 'Stamp', 'FileAttachment']);

/** A text as its reviewers leave it: without the words that they have struck, and what they say below it. */
export function applyReview(marks: readonly Mark[], pieces: readonly PdfPiece[]) {
  const comments = marks.flatMap(({ subtype, contentsObj, titleObj }) => {
    const comment = withoutComment.has(subtype) ? '' : (contentsObj?.str.trim() ?? '');
    return comment ? [`[${titleObj?.str ? `${titleObj.str}: ` : ''}${comment}]`] : [];
  });
  const struck = marks.filter(({ subtype }) => subtype === 'StrikeOut');
  return { pieces: struck.reduce(withoutWords, pieces), comments };
}

function withoutWords(pieces: readonly PdfPiece[], mark: Mark): readonly PdfPiece[] {
  const words = mark.overlaidText?.replace(/\s/g, '');
  if (!words) return pieces;
  const [left, bottom, right, top] = mark.rect;
  const letters = pieces.flatMap(({ str, transform, width }, index) => {
    const [x = 0, y = 0] = transform.slice(4);
    if (y < bottom - 3 || y > top || x > right || x + width < left) return [];
    return Array.from(str.matchAll(/\S/g), ({ 0: sign, index: place }) => {
      return { index, place, sign, x: x + (width * place) / str.length };
    });
  });
  // The same amount may stand in the line twice.
  const line = letters.map(({ sign }) => sign).join('');
  const distances = Array.from(line, (_, start) =>
    line.startsWith(words, start) ? Math.abs((letters[start]?.x ?? 0) - left) : Infinity,
  );
  const nearest = Math.min(...distances);
  if (nearest === Infinity) return pieces;
  const start = distances.indexOf(nearest);
  const gone = Map.groupBy(letters.slice(start, start + words.length), ({ index }) => index);
  return pieces.map((piece, index) => {
    const places = new Set(gone.get(index)?.map(({ place }) => place));
    if (places.size === 0) return piece;
    const str = piece.str.replace(/\S/g, (sign, place) => (places.has(place) ? '' : sign));
    return { ...piece, str: str.replace(/ {2,}/g, ' ') };
  });
}
