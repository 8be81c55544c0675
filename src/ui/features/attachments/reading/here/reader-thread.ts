import type { UploadErrorCode } from '#chat-model/attachment-rules.ts';
import { AttachmentError } from '../attachment-error.ts';
import type { FileText, ReadingProgress } from '../file-text.ts';

/*
 * Files are read by threads: whatever a file makes its reader do, the page goes on, and a thread that
 * takes too long is ended.
 */

/** What a thread says about the file that it has got. */
export type ReaderMessage =
  { result: FileText } | { error: UploadErrorCode } | { progress: number };

/** Milliseconds after which a file is given up. */
const readingTimeLimit = 60_000;

/** Hands a file to a thread, which must not be busy. The thread is lost unless this succeeds. */
export function readInThread(
  thread: Worker,
  file: Blob,
  { signal, onProgress }: ReadingProgress,
): Promise<FileText> {
  const limit = AbortSignal.timeout(readingTimeLimit);
  const end = signal ? AbortSignal.any([signal, limit]) : limit;
  return new Promise((resolve, reject) => {
    const stop = () => reject(end.reason);
    if (end.aborted) return stop();
    end.addEventListener('abort', stop, { once: true });
    thread.onerror = (event) => {
      event.preventDefault();
      reject(new ReaderStartError(event.message));
    };
    thread.onmessage = ({ data }: MessageEvent<ReaderMessage>) => {
      // Libraries send messages of their own.
      if ('progress' in data) return onProgress?.(data.progress);
      if ('error' in data) reject(new AttachmentError(data.error));
      else if ('result' in data) resolve(data.result);
      else return;
      end.removeEventListener('abort', stop);
    };
    thread.postMessage({ file });
  });
}

/** The code of a thread could not be loaded or doesn't run. */
export class ReaderStartError extends Error {
  constructor(message: string) {
    super(message || 'A thread could not be started');
    this.name = 'ReaderStartError';
  }
}
