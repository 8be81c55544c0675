/*
 * Reads the text of a PDF file with pdf.js in a worker started for this one call. Pages are read
 * one after another, every wait for pdf.js can be cut short by the same signal, and the worker is
 * ended whether reading succeeds or fails.
 */
import { attachmentLimits } from '#chat-model/attachment-rules.ts';
import type { SourcePage } from '#chat-model/source-document.ts';
import { AttachmentError } from '../attachment-error.ts';
import { type FileText, type ReadingProgress, textOfPages } from '../file-text.ts';
import { limitReading, untilAborted } from '../until-aborted.ts';

/** The code that reads PDF files could not be started. */
export class PdfLibInitializationError extends Error {
  constructor(options?: ErrorOptions) {
    super('PDF library failed to initialize', options);
    this.name = 'PdfLibInitializationError';
  }
}

/** The words of a PDF file, page by page. A thread of its own reads it, which ends with the file. */
export async function extractPdfText(
  file: Blob,
  { signal: given, onProgress }: ReadingProgress = {},
): Promise<FileText> {
  // The time limit begins here, so starting the thread uses up part of it.
  const signal = limitReading(given);
  const { getDocument, PDFWorker, thread } = await startReader();
  try {
    const loading = getDocument({
      data: new Uint8Array(await file.arrayBuffer()),
      worker: PDFWorker.create({ port: thread }),
      disableFontFace: true,
      verbosity: 0,
    });
    const document = await untilAborted(loading.promise, signal);
    const { numPages: count } = document;
    if (count > attachmentLimits.pages) throw new AttachmentError('too_many_pages');
    const pages: SourcePage[] = [];
    let length = 0;
    for (let number = 1; number <= count; number++) {
      const page = await untilAborted(document.getPage(number), signal);
      const { items } = await untilAborted(page.getTextContent(), signal);
      // Items without `str` only mark structure and add nothing.
      const value = items
        .map((item) => ('str' in item ? item.str + (item.hasEOL ? '\n' : '') : ''))
        .join('');
      // Checked after each page, so a file that is too long stops early instead of being read to
      // its end.
      length += value.length;
      if (length > attachmentLimits.characters) throw new AttachmentError('text_size_limit');
      pages.push({ page_num: number, items: [{ content: { '.tag': 'text', value } }] });
      page.cleanup();
      onProgress?.((number / count) * 100);
    }
    return textOfPages(pages);
  } finally {
    thread.terminate();
  }
}

async function startReader() {
  try {
    const { getDocument, PDFWorker } = await import('pdfjs-dist/legacy/build/pdf.mjs');
    const thread = new Worker(new URL('./pdf-worker.ts', import.meta.url), { type: 'module' });
    // It says when it is ready.
    await new Promise((resolve, reject) => {
      thread.addEventListener('message', resolve, { once: true });
      thread.addEventListener('error', reject, { once: true });
    });
    return { getDocument, PDFWorker, thread };
  } catch (cause) {
    // Whatever fails above, the import or the thread, becomes one class of error, which lets a
    // caller tell a failed start from an unreadable file.
    throw new PdfLibInitializationError({ cause });
  }
}
