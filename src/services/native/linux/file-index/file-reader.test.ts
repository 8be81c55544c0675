/*
 * Checks that a file read in a thread of its own gives its text, or an empty one when the thread
 * hangs or ends, and that a new thread takes over afterwards. Small scripts play the thread where
 * it has to fail or answer on demand; the last reader starts the worker of the app.
 */
import { writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import { Worker } from 'node:worker_threads';
import { expect, test } from 'vitest';
import { setEnvironmentContext } from '#runtime/environment.ts';
import { startTestProcess } from '#runtime/test-process.ts';
import { temporaryFolder } from '#test/desktop.ts';
import { createFileReader, ThreadedFileReader } from './file-reader.ts';

startTestProcess();
setEnvironmentContext({
  version: '1.2.3',
  platform: 'linux',
  environment: 'test',
  buildChannel: 'test',
  surface: 'desktop',
  veskExperience: 'vesk_native',
  appPath: '',
  discoveryProfilerEnabled: false,
});
const run = (script: string) => new Worker(script, { eval: true });
const boot = new URL('../../../../main/worker-boot.ts', import.meta.url).pathname;

test('a file that takes for ever, or ends its reader, is left out, and the next one is read', async () => {
  await using folder = await temporaryFolder();
  await writeFile(join(folder.path, 'zebra.html'), 'stripes');
  // The interval only keeps the thread alive. As it never answers, the limit of 50 ms has to end
  // the wait.
  const endless = new ThreadedFileReader(() => run('setInterval(() => {}, 1000)'), 50);
  expect(await endless.read(folder.path, 'zebra.html')).toBe('');
  // In a worker, `process.exit` ends just the thread. No limit is given here, so it is the exit
  // that has to be noticed.
  const broken = new ThreadedFileReader(() => run('setTimeout(() => process.exit(1), 50)'));
  expect(await broken.read(folder.path, 'zebra.html')).toBe('');

  // Answers as the worker does: the first message brings the port on which the files are then
  // asked for.
  const answering = `require('node:worker_threads').parentPort.once('message', (start) => {
    const { port } = start.parameters;
    port.on('message', () => port.postMessage('stripes'));
  });`;
  const threads: Worker[] = [];
  const shortLived = new ThreadedFileReader(() => {
    const thread = run(answering);
    threads.push(thread);
    return thread;
  });
  expect(await shortLived.read(folder.path, 'zebra.html')).toBe('stripes');
  // The thread ends between two files.
  await threads[0]?.terminate();
  expect(await shortLived.read(folder.path, 'zebra.html')).toBe('stripes');
  // One thread for each reading: the ended one was replaced, not asked again.
  expect(threads).toHaveLength(2);
  shortLived.rest();

  const reader = createFileReader(boot);
  expect(await reader.read(folder.path, 'zebra.html')).toBe('stripes');
  reader.rest();
  // `rest` isn't final: the next reading works as before.
  expect(await reader.read(folder.path, 'zebra.html')).toBe('stripes');
  reader.rest();
});
