import { TaskQueue } from '#runtime/task-queue.ts';
import { AttachmentError } from '../attachment-error.ts';
import type { FileText, ReadingProgress } from '../file-text.ts';
import { readInThread } from './reader-thread.ts';

const queue = new TaskQueue(1);
let thread: Worker | undefined;

/** The text of an office document, a table or a plain text. Its thread starts with the first one. */
export function parseFile(file: File, progress: ReadingProgress = {}): Promise<FileText> {
  return queue.add(async () => {
    thread ??= new Worker(new URL('./parser-thread.ts', import.meta.url), { type: 'module' });
    try {
      return await readInThread(thread, file, progress);
    } catch (error) {
      if (!(error instanceof AttachmentError)) {
        thread.terminate();
        thread = undefined;
      }
      throw error;
    }
  });
}
