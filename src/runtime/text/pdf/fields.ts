import type { PDFPageProxy } from 'pdfjs-dist';
import { readStamps } from './stamps.ts';

/** A piece of a line, as the library tells it: upwards from the lower edge of the page. */
export interface PdfPiece {
  str: string;
  /** How it lies on the page. The last two numbers are the place at which it begins. */
  transform: number[];
  width: number;
  height: number;
  fontName: string;
  hasEOL: boolean;
}

/** What somebody has filled in. It isn't part of the page's own text. */
interface Field {
  lines: string[];
  /** Left, upper, right and lower edge on the page as it is seen, downwards. */
  edges: Edges;
  /** Boxes to be ticked stand before their words as well. */
  isBox: boolean;
  pieces: PdfPiece[];
}

type Edges = readonly [left: number, top: number, right: number, bottom: number];

/** What the library tells of fields and of words that somebody has typed onto a page. */
interface Note {
  id: string;
  hasAppearance?: boolean;
  subtype: string;
  fieldType?: string;
  fieldValue?: string | string[] | null;
  options?: { exportValue: string; displayValue: string }[];
  checkBox?: boolean;
  radioButton?: boolean;
  exportValue?: string;
  buttonValue?: string;
  comb?: boolean;
  password?: boolean;
  textContent?: string[];
  contentsObj?: { str: string };
  annotationFlags: number;
  rotation?: number;
  rect: [number, number, number, number];
  defaultAppearanceData?: { fontSize: number };
}

/** Neither seen nor printed, or not seen. */
const unseen = 2 | 32;

/** @param notes all that the library tells of the page. */
export async function readPdfFields(page: PDFPageProxy, notes: readonly Note[]): Promise<Field[]> {
  const stamps = notes.some(isStamp) ? await readStamps(page) : undefined;
  const viewport = page.getViewport({ scale: 1 });
  return notes.flatMap((note): Field[] => {
    const own = isStamp(note) ? (stamps?.get(note.id) ?? []) : readLines(note);
    const lines = note.annotationFlags & unseen ? [] : own;
    if (!lines.some((line) => line.trim())) return [];
    const [x1 = 0, y1 = 0] = viewport.convertToViewportPoint(note.rect[0], note.rect[1]);
    const [x2 = 0, y2 = 0] = viewport.convertToViewportPoint(note.rect[2], note.rect[3]);
    const edges: Edges = [Math.min(x1, x2), Math.min(y1, y2), Math.max(x1, x2), Math.max(y1, y2)];
    const isBox = Boolean(note.checkBox || note.radioButton);
    return [{ lines, edges, isBox, pieces: toPieces(lines, note) }];
  });
}

const isStamp = ({ subtype, fieldType, hasAppearance }: Note) =>
  Boolean(hasAppearance) && (subtype === 'Stamp' || fieldType === 'Sig');

function readLines(note: Note): string[] {
  const { subtype, fieldType, fieldValue, textContent, options = [] } = note;
  if (subtype === 'FreeText') return textContent ?? note.contentsObj?.str.split(/\r\n?|\n/) ?? [];
  if (subtype !== 'Widget' || note.password) return [];
  if (note.checkBox) return [fieldValue === note.exportValue ? '☒' : '☐'];
  if (note.radioButton) return [fieldValue && fieldValue === note.buttonValue ? '☒' : '☐'];
  const values = [fieldValue ?? []].flat();
  if (fieldType === 'Ch') {
    return values.map(
      (value) => options.find(({ exportValue }) => exportValue === value)?.displayValue ?? value,
    );
  }
  if (fieldType !== 'Tx') return [];
  // Amounts are shown with more than their figures. Those with a box for each figure would be parted by blanks.
  return (!note.comb && textContent) || values.flatMap((value) => value.split(/\r\n?|\n/));
}

/** Lines from the upper edge on; a single one stands in the middle. */
function toPieces(lines: readonly string[], note: Note): PdfPiece[] {
  const [left, bottom, right, top] = note.rect;
  const turn = ((note.rotation ?? 0) * Math.PI) / 180;
  const [cos, sin] = [Math.round(Math.cos(turn)), Math.round(Math.sin(turn))];
  const [width, height] = cos ? [right - left, top - bottom] : [top - bottom, right - left];
  const size = note.defaultAppearanceData?.fontSize || Math.min(12, height * 0.7);
  const start = [cos - sin > 0 ? left : right, cos + sin > 0 ? bottom : top] as const;
  const first = lines.length > 1 ? height - size : (height - size) / 2 + size * 0.2;
  return lines.map((str, index) => {
    const up = first - index * size * 1.2;
    const place = [start[0] + cos * 2 - sin * up, start[1] + sin * 2 + cos * up];
    return {
      str,
      transform: [size * cos, size * sin, -size * sin, size * cos, ...place],
      width: Math.min(width - 2, str.length * size * 0.5),
      height: size,
      fontName: '',
      hasEOL: index < lines.length - 1,
    };
  });
}

/** Puts each field where people read it: behind the words beside it, or else below those above it. */
export function withFields(
  pieces: readonly PdfPiece[],
  fields: readonly Field[],
  page: PDFPageProxy,
): PdfPiece[] {
  if (fields.length === 0) return [...pieces];
  const viewport = page.getViewport({ scale: 1 });
  const places = pieces.flatMap(({ str, transform, width }, index) => {
    if (!str.trim()) return [];
    const [x = 0, y = 0] = viewport.convertToViewportPoint(transform[4] ?? 0, transform[5] ?? 0);
    return [{ index, x, y, end: x + width * page.userUnit }];
  });
  const before = new Map<number, PdfPiece[]>();
  const behind = new Map<number, PdfPiece[]>();
  const below = new Map<number, PdfPiece[]>();
  const put = (where: Map<number, PdfPiece[]>, index: number, added: readonly PdfPiece[]) =>
    where.set(index, [...(where.get(index) ?? []), ...added]);
  const inOrder = [...fields].sort(
    ({ edges: one }, { edges: other }) => one[3] - other[3] || one[0] - other[0],
  );
  for (const { edges, isBox, pieces: own } of inOrder) {
    const [left, top, right, bottom] = edges;
    const beside = places
      .filter(({ y }) => y > top && y < bottom + 3)
      .flatMap(({ index, x, end }) => [
        ...(x < left ? [{ index, where: behind, gap: Math.abs(left - end) }] : []),
        ...(isBox && x >= left ? [{ index, where: before, gap: Math.abs(x - right) }] : []),
      ])
      .sort((one, other) => one.gap - other.gap)[0];
    if (beside) put(beside.where, beside.index, own);
    else {
      const above = places.filter(({ y }) => y <= top + 3);
      const [nearest] = above
        .filter(({ x, end }) => x < right && end > left)
        .sort((one, other) => other.y - one.y);
      put(below, (nearest ?? above.at(-1))?.index ?? -1, own);
    }
  }
  const blank = (piece: PdfPiece): PdfPiece => ({ ...piece, str: ' ', width: 0, hasEOL: false });
  const ownLines = (index: number) =>
    (below.get(index) ?? []).map((piece) => ({ ...piece, hasEOL: true }));
  return [
    ...ownLines(-1),
    ...pieces.flatMap((piece, index) => {
      const ahead = before.get(index) ?? [];
      const after = behind.get(index) ?? [];
      const under = ownLines(index);
      const line = [
        ...ahead.flatMap((field) => [field, blank(field)]),
        { ...piece, hasEOL: piece.hasEOL && after.length === 0 },
        ...after.flatMap((field, place) => [
          ...(after[place - 1]?.hasEOL ? [] : [blank(field)]),
          { ...field, hasEOL: field.hasEOL || (piece.hasEOL && place === after.length - 1) },
        ]),
      ];
      const last = line.at(-1);
      if (under.length > 0 && last) last.hasEOL = true;
      return [...line, ...under];
    }),
  ];
}
