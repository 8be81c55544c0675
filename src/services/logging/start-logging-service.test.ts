/*
 * Follows log lines from the tagged logger to the places where they should end up, using real
 * temporary folders. The first test answers the API from a test process, so that a flush can be
 * compared with what was sent, written and exported. The second runs a script in a process of its
 * own, because it is about what happens at exit.
 */
import { execFile } from 'node:child_process';
import { readdir, readFile } from 'node:fs/promises';
import { join } from 'node:path';
import { promisify } from 'node:util';
import { gunzipSync } from 'node:zlib';
import { expect, test } from 'vitest';
import { getp, runtime } from '#mesh/services.ts';
import { configureLogReporters, flushLogs } from '#runtime/logging/configure.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { startTestProcess } from '#runtime/test-process.ts';
import { temporaryFolder } from '#test/desktop.ts';
import { startLoggingService } from './start-logging-service.ts';

/** The messages of all files in the order in which they were written. */
async function readMessages(folder: string): Promise<unknown[]> {
  const names = await readdir(folder);
  // The order of readdir is not guaranteed, so the names are sorted first; Promise.all keeps that
  // order whichever read ends first.
  const texts = await Promise.all(names.sort().map((name) => readFile(join(folder, name), 'utf8')));
  // The text ends with a line break, which leaves an empty last piece that JSON.parse would
  // reject.
  const lines = texts.join('').split('\n').filter(Boolean);
  return lines.map((line) => JSON.parse(line).message);
}

test('each line goes where its method says', async () => {
  await using folder = await temporaryFolder();
  const logs = join(folder.path, 'logs');
  const target = join(folder.path, 'saved.gz');
  const sent: unknown[] = [];
  using worker = startTestProcess();
  worker.provide('hvk-api', {
    callApiV2: async (route, argument, auth) => {
      sent.push([route, argument, auth]);
      return {};
    },
  });
  runtime.registerServiceStarted('logging');
  startLoggingService({
    buildChannel: 'production',
    folder: logs,
    dialogs: { saveFile: async () => target },
    api: getp('hvk-api'),
    context: { version: '1.2.3', account_id: 'a', team_id: 't' },
  });
  configureLogReporters();
  // The answer to this comes after the one that delivery waits for.
  await flushLogs();

  const log = tagged('search');
  log.infoRemoteNoPii('started');
  log.infoLocal('for Ada');
  log.info('without saying where');
  log.debugRemoteNoPii('details');
  log.traceRemoteNoPii('too much');
  await flushLogs();

  // The open middle leaves room for the service and version tags. Platform and sessionId are not
  // in the context, and tags without a value are left out, so team_id ends the line.
  const line =
    /^\[.+\] \[info\] \[search\] started \[env:production\] .*\[account_id:a\] \[team_id:t\]$/;
  // Only "started" is both marked remote and within the info level of the remote sink. The file
  // sink takes debug as well, whether remote or not, which leaves out just the trace line.
  expect(sent).toEqual([
    ['veskSettingsLog', { messages: [expect.stringMatching(line)] }, undefined],
  ]);
  const messages = ['started', 'for Ada', 'without saying where', 'details'];
  expect(await readMessages(logs)).toEqual(messages);

  await getp('logging').exportLogs();
  expect(gunzipSync(await readFile(target)).toString()).toContain('for Ada');
  // What is left would be written when this process ends.
  await flushLogs();
});

test('the last lines before the process ends are kept', async () => {
  await using folder = await temporaryFolder();
  const script = join(import.meta.dirname, 'testing/log-and-exit.ts');
  // This rejects when the script exits with a code other than zero, so a crash fails the test too.
  await promisify(execFile)(process.execPath, [script, folder.path]);
  expect(await readMessages(folder.path)).toEqual(['last line']);
});
