import type { FileText, ReadingProgress } from '../file-text.ts';
import { ReaderStartError, readInThread } from './reader-thread.ts';

/** The code that reads PDF files could not be started. */
export class PdfLibInitializationError extends Error {
  constructor(options?: ErrorOptions) {
    super('PDF library failed to initialize', options);
    this.name = 'PdfLibInitializationError';
  }
}

/** The words of a PDF file, page by page. Its thread has a large library, and ends with the file. */
export async function extractPdfText(
  file: Blob,
  progress: ReadingProgress = {},
): Promise<FileText> {
  const thread = new Worker(new URL('./pdf-thread.ts', import.meta.url), { type: 'module' });
  try {
    return await readInThread(thread, file, progress);
  } catch (error) {
    if (error instanceof ReaderStartError) throw new PdfLibInitializationError({ cause: error });
    throw error;
  } finally {
    thread.terminate();
  }
}
