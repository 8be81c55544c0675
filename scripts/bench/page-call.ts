/*
 * Builds the script of a small page, starts an application on it as a child process and turns the
 * times it sends back into a figure. The script and the HTML have to be in the folder before the
 * process starts. A single message brings all the times, after which the process is ended.
 */
import { fork } from 'node:child_process';
import { once } from 'node:events';
import { writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import { build } from 'vite';
import { openDesktop, temporaryFolder } from '#test/desktop.ts';
import type { Measurement } from './figure.ts';
import type { PageTimes } from './page-call/contract.ts';

const source = join(import.meta.dirname, 'page-call');

/** A small call from a page to a service of the main process, beside a bare message and its echo. */
const measurePageCall: Measurement = async () => {
  await using desktop = await openDesktop();
  await using folder = await temporaryFolder();
  await build({
    configFile: false,
    publicDir: false,
    logLevel: 'warn',
    build: {
      outDir: folder.path,
      emptyOutDir: false,
      lib: {
        entry: join(source, 'page.ts'),
        formats: ['iife'],
        name: 'measurement',
        // application.ts looks for the script under this name and hands it to the window, so the
        // HTML needs no script tag.
        fileName: () => 'page.js',
      },
    },
  });
  await writeFile(join(folder.path, 'index.html'), '<!doctype html><html><head></head></html>');

  const application = fork(join(source, 'application.ts'), [folder.path], {
    env: desktop.env,
    execArgv: ['--disable-warning=ExperimentalWarning'],
  });
  const ended = once(application, 'exit');
  // Never resolves: an exit before the answer is a failure even with code 0, and the race then
  // rejects instead of waiting forever.
  const failure = ended.then(([code]) => {
    throw new Error(`The application of the measurement ended with ${code}`);
  });
  const answer = new Promise<PageTimes>((resolve) => {
    application.once('message', (times: PageTimes) => resolve(times));
  });
  const times = await Promise.race([answer, failure]);
  failure.catch(() => undefined);
  application.kill();
  // The process has to be gone before its folder and desktop are disposed of.
  await ended;
  return [
    {
      name: 'Service call from a page to the main process and back',
      unit: 'µs',
      samples: times.calls,
      reference: { name: 'Bare message through the same door', samples: times.echoes },
      aim: 400,
    },
  ];
};
export default measurePageCall;
