import { AttachmentError } from '../attachment-error.ts';
import type { ParserAnswer } from './parse-file.ts';
import { readFileText } from './read-file-text.ts';

// Files come from anywhere, and nothing that reads them has a reason to call anybody.
for (const name of ['fetch', 'XMLHttpRequest', 'WebSocket', 'EventSource', 'WebTransport']) {
  Reflect.deleteProperty(globalThis, name);
}

addEventListener('message', async ({ data }: MessageEvent<{ file: File }>) => {
  postMessage(await answer(data.file));
});

async function answer(file: File): Promise<ParserAnswer> {
  try {
    return { result: await readFileText(file) };
  } catch (error) {
    return { error: error instanceof AttachmentError ? error.code : 'generic' };
  }
}
