/*
 * Tries readInThread on real workers, each started from a short piece of code.
 */
import { expect, it } from 'vitest';
import { ReaderStartError, readInThread } from './reader-thread.ts';

const startThread = (code: string) => new Worker(URL.createObjectURL(new Blob([code])));
const file = new File(['x'], 'x.txt');

it('gives up a file that keeps its thread busy for ever', async () => {
  // The loop never ends, so no message can come back: the abort alone must settle the reading.
  const thread = startThread('onmessage = () => { for (;;); }');
  const controller = new AbortController();
  const reading = readInThread(thread, file, { signal: controller.signal });
  controller.abort(new Error('Enough'));
  await expect(reading).rejects.toThrow('Enough');
  thread.terminate();
});

it('tells a thread that can’t run from a file that can’t be read', async () => {
  // This code doesn't parse, so the worker reports an error before it could take the file.
  await expect(readInThread(startThread('no code'), file, {})).rejects.toThrow(ReaderStartError);
  // Runs well but refuses, which must arrive as the code it sent.
  const refusing = startThread('onmessage = () => { postMessage({ error: "too_many_pages" }); }');
  await expect(readInThread(refusing, file, {})).rejects.toMatchObject({ code: 'too_many_pages' });
  refusing.terminate();
});
