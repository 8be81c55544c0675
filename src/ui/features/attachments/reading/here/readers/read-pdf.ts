/*
 * Reads a PDF's text page by page, one after another, and reports progress after each. Too many
 * pages end it before the first is read; too many characters in sum end it as soon as a page goes
 * over, and nothing is returned then. The whole work runs inside withinPartLimit().
 */
import { getDocument } from 'pdfjs-dist/legacy/build/pdf.mjs';
import { attachmentLimits } from '#chat-model/attachment-rules.ts';
import type { SourcePage } from '#chat-model/source-document.ts';
import { withinPartLimit } from '#runtime/text/pdf/limits.ts';
import { readPageText } from '#runtime/text/pdf/words.ts';
import { AttachmentError } from '../../attachment-error.ts';
import { type FileText, textOfPages } from '../../file-text.ts';

export function readPdf(file: Blob, onProgress: (percent: number) => void): Promise<FileText> {
  return withinPartLimit(async () => {
    const { promise } = getDocument({
      data: new Uint8Array(await file.arrayBuffer()),
      disableFontFace: true,
      verbosity: 0,
    });
    const document = await promise;
    const { numPages: count } = document;
    if (count > attachmentLimits.pages) throw new AttachmentError('too_many_pages');
    const pages: SourcePage[] = [];
    let length = 0;
    for (let number = 1; number <= count; number++) {
      const page = await document.getPage(number);
      const value = await readPageText(document, page, attachmentLimits.characters);
      length += value.length;
      if (length > attachmentLimits.characters) throw new AttachmentError('text_size_limit');
      pages.push({ page_num: number, items: [{ content: { '.tag': 'text', value } }] });
      // Frees what the page has kept before the next one is read, so long documents don't pile up
      // in memory.
      page.cleanup();
      onProgress((number / count) * 100);
    }
    return textOfPages(pages);
  });
}
