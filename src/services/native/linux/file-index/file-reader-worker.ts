import type { MessagePort } from 'node:worker_threads';
import { readText } from './read-text.ts';

/** Which file is to be read. The answer is its text. */
export interface ReadingTask {
  folder: string;
  name: string;
}

/** Main function of the thread that reads files for the index. Whatever they do to it ends only this thread. */
export default function startFileReader({ port }: { port: MessagePort }): void {
  port.on('message', async ({ folder, name }: ReadingTask) => {
    port.postMessage(await readText(folder, name));
  });
}
