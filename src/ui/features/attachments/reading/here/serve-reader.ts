import { AttachmentError } from '../attachment-error.ts';
import { checkFileText, type FileText } from '../file-text.ts';
import type { ReaderMessage } from './reader-thread.ts';

/** What runs in a thread: reads each file that comes. */
export function serveReader(
  read: (file: File, onProgress: (percent: number) => void) => FileText | Promise<FileText>,
): void {
  // Files come from anywhere, and nothing that reads them has a reason to call anybody.
  for (const name of ['fetch', 'XMLHttpRequest', 'WebSocket', 'EventSource', 'WebTransport']) {
    Reflect.deleteProperty(globalThis, name);
  }
  const tell = (message: ReaderMessage) => postMessage(message);
  addEventListener('message', async ({ data: { file } }: MessageEvent<{ file?: File }>) => {
    if (!file) return;
    try {
      tell({ result: checkFileText(await read(file, (progress) => tell({ progress }))) });
    } catch (error) {
      tell({ error: error instanceof AttachmentError ? error.code : 'generic' });
    }
  });
}
