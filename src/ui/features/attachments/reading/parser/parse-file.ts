import PQueue from 'p-queue';
import type { UploadErrorCode } from '#chat-model/attachment-rules.ts';
import { AttachmentError } from '../attachment-error.ts';
import type { FileText, ReadingProgress } from '../file-text.ts';
import { limitReading, untilAborted } from '../until-aborted.ts';

/** What the parser's thread answers to each file. */
export type ParserAnswer = { result: FileText } | { error: UploadErrorCode };

/** Its answers don't say which file they are about: it gets one at a time. */
const queue = new PQueue({ concurrency: 1 });
let thread: Worker | undefined;

/**
 * The text of an office document, a table or a plain text. A thread reads them, which starts with the
 * first one. It is ended when the caller gives up, whatever the file has made it do.
 */
export function parseFile(file: File, { signal }: ReadingProgress = {}): Promise<FileText> {
  return queue.add(async () => {
    signal?.throwIfAborted();
    thread ??= new Worker(new URL('./parser-worker.ts', import.meta.url), { type: 'module' });
    const parser = thread;
    const answer = new Promise<ParserAnswer>((resolve, reject) => {
      parser.onmessage = ({ data }) => resolve(data);
      parser.onerror = (event) => {
        event.preventDefault();
        reject(new AttachmentError('chunk_load', { cause: event.error ?? event.message }));
      };
    });
    parser.postMessage({ file });
    try {
      const outcome = await untilAborted(answer, limitReading(signal));
      if ('error' in outcome) throw new AttachmentError(outcome.error);
      return outcome.result;
    } catch (error) {
      if (!(error instanceof AttachmentError) || error.code === 'chunk_load') {
        parser.terminate();
        thread = undefined;
      }
      throw error;
    }
  });
}
