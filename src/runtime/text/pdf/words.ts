import type { PDFDocumentProxy, PDFPageProxy } from 'pdfjs-dist';
import { type PdfPiece, readPdfFields, withFields } from './fields.ts';
import { hiddenWordsOf } from './layers.ts';
import { applyReview } from './review.ts';

export interface PdfPageWords {
  pieces: PdfPiece[];
  styles: Record<string, { fontFamily: string }>;
  /** Fields, links, marks and comments, as the library tells them. */
  notes: Awaited<ReturnType<PDFPageProxy['getAnnotations']>>;
}

/**
 * What can be read on a page, as far as this many characters: its words without those of layers that aren't shown, and
 * what somebody has filled in. The rest isn't even looked at.
 */
export async function readPageWords(
  document: PDFDocumentProxy,
  page: PDFPageProxy,
  limit = Number.POSITIVE_INFINITY,
): Promise<PdfPageWords> {
  const reader: ReadableStreamDefaultReader<Awaited<ReturnType<PDFPageProxy['getTextContent']>>> =
    page.streamTextContent().getReader();
  const words: Pick<PdfPageWords, 'pieces' | 'styles'> = { pieces: [], styles: {} };
  let length = 0;
  for (;;) {
    const { done, value } = await reader.read();
    if (done) break;
    Object.assign(words.styles, value.styles);
    for (const item of value.items) {
      if (!('str' in item)) continue;
      words.pieces.push(item);
      length += item.str.length;
    }
    if (length <= limit) continue;
    await reader.cancel(new Error('This is enough'));
    return { ...words, notes: await page.getAnnotations() };
  }
  const isHidden = await hiddenWordsOf(document, page);
  const pieces = isHidden ? words.pieces.filter((piece) => !isHidden(piece.str)) : words.pieces;
  const notes = await page.getAnnotations();
  const fields = await readPdfFields(page, notes);
  // Layers and stamps have made the library unpack the pictures of the page, too.
  page.cleanup();
  return { ...words, pieces: withFields(pieces, fields, page), notes };
}

/** The same as a text, for who doesn't see the page: what is struck on it doesn't count. */
export async function readPageText(
  document: PDFDocumentProxy,
  page: PDFPageProxy,
  limit?: number,
): Promise<string> {
  const words = await readPageWords(document, page, limit);
  const { pieces, comments } = applyReview(words.notes, words.pieces);
  const text = pieces.map(({ str, hasEOL }) => `${str}${hasEOL ? '\n' : ''}`).join('');
  return comments.length > 0 ? [text.trimEnd(), ...comments].join('\n') : text;
}
