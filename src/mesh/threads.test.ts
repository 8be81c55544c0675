/*
 * Calls a service in a real worker thread from a page runtime, with a main runtime between them
 * that both are linked to. Page and main share the test's thread and a port pair; the worker runs
 * `test-worker.ts`. Calls thus pass through main, whose hook lets the first test see the relayed
 * messages. The other tests cover errors and a crash with a restart.
 */
import { Worker } from 'node:worker_threads';
import { lastValueFrom } from 'rxjs';
import { afterEach, expect, it } from 'vitest';
import { ConnectionLostError } from './error-classes.ts';
import { createPortPair, createServices } from './services.ts';
import { MicrophoneAccessError } from './speech-errors.ts';
import type { WorkerServices } from './test-worker.ts';

/** A page and a worker thread, linked by the main process between them. */
function startProcesses() {
  const main = createServices<WorkerServices>();
  const page = createServices<WorkerServices>();
  const [mainPort, pagePort] = createPortPair();
  main.attachPort(mainPort);
  page.attachPort(pagePort);
  const startWorker = () => {
    const worker = new Worker(new URL('./test-worker.ts', import.meta.url));
    workers.push(worker);
    // `attachPort` links at once and returns the function that ends the link, which then runs when
    // the thread exits.
    worker.once('exit', main.attachPort(worker));
  };
  startWorker();
  return { main, page, startWorker };
}

const workers: Worker[] = [];
afterEach(async () => {
  await Promise.all(workers.splice(0).map((worker) => worker.terminate()));
});

it('calls go from a page through the main process to a worker and back', async () => {
  const { main, page } = startProcesses();
  const frames: unknown[] = [];
  main.discoveryInstance.setHooks({
    profilerHooks: {
      initializeWithDiscoveryState() {},
      notifyIdentityReceived() {},
      recordOutgoingMessage({ type, payload }) {
        if (type === 'relay') frames.push(payload.payload);
      },
    },
  });
  expect(await lastValueFrom(page.get('speech').repeat(1, undefined, 3))).toEqual([
    1,
    undefined,
    3,
  ]);
  // Polled because the last frame, `unsubscribe`, may pass after the result has arrived. In the
  // request `undefined` travels as `null`, with its index 1 listed beside it.
  await expect
    .poll(() => frames, { timeout: 20_000 })
    .toMatchObject([
      { type: 'request', method: ['repeat'], args: [1, null, 3], undefinedIndices: [1] },
      { type: 'stream', payload: { type: 'subscribe' } },
      { type: 'stream', payload: { type: 'next', payload: [1, undefined, 3] } },
      { type: 'stream', payload: { type: 'complete' } },
      { type: 'stream', payload: { type: 'unsubscribe' } },
    ]);
});

it('errors arrive in a page as the worker threw them', async () => {
  const failed = startProcesses().page.getp('speech').record();
  await expect(failed).rejects.toBeInstanceOf(MicrophoneAccessError);
  await expect(failed).rejects.toMatchObject({
    errorType: 'not_found',
    stack: expect.stringContaining('test-worker.ts'),
  });
});

it('a worker that crashes fails its streams, and its successor answers the next call', async () => {
  const { page, startWorker } = startProcesses();
  const speech = page.getp('speech');
  const words: string[] = [];
  const transcript = page
    .get('speech')
    .transcribe()
    .forEach((word) => {
      words.push(word);
      // The thread ends before it can answer this call, so its rejection is expected and
      // swallowed.
      speech.exit(3).catch(() => {});
    });
  await expect(transcript).rejects.toThrow(new ConnectionLostError('speech'));
  expect(words).toEqual(['Hello']);
  // Called with no worker running: it waits until `startWorker` brings the next one.
  const answer = speech.repeat('again');
  startWorker();
  expect(await answer).toEqual(['again']);
});
