/*
 * Runs ApplicationEnd in child processes, because its ways out exit, kill or replace the process
 * they run in. A script made from the wanted calls prints "closed" when nothing follows, and the
 * program started next prints "again", so the output tells which end won. The last test stays in
 * this process, which works only because it prevents the quit.
 */
import { execFile } from 'node:child_process';
import { join } from 'node:path';
import { setImmediate } from 'node:timers/promises';
import { promisify } from 'node:util';
import { expect, test } from 'vitest';
import { temporaryFolder } from '#test/desktop.ts';
import { ApplicationEnd } from './application-end.ts';

/** A process that is asked for its end in these ways, and all that it and the next one say. */
async function endBy(...ways: ('quit' | 'exit' | 'relaunch')[]): Promise<string> {
  const { stdout } = await run(ways);
  return stdout.trim();
}

/**
 * Code in `before` runs ahead of the calls under test. The release waits two turns because quit
 * acts in a setImmediate of its own: after relaunch and quit, the first turn of the release comes
 * before that callback, and only the second comes after it has dropped the successor.
 */
function run(ways: readonly string[], before = '') {
  const script = `
    import { ApplicationEnd } from ${JSON.stringify(join(import.meta.dirname, 'application-end.ts'))};
    ${before}
    const end = new ApplicationEnd({
      windows: () => [],
      startCommand: [process.execPath, '--print', '"again"'],
      arguments: [],
      async release(closed) {
        for (const _ of [1, 2]) await new Promise(setImmediate);
        closed();
      },
    });
    end.closed$.subscribe(() => console.log('closed'));
    for (const way of ${JSON.stringify(ways)}) end[way]();
  `;
  const args = ['--no-warnings', '--input-type=module', '--eval', script];
  return promisify(execFile)(process.execPath, args);
}

test('whoever ends the application while it starts again doesn’t get it back', async () => {
  const outcomes = await Promise.all([
    endBy('relaunch', 'relaunch'),
    endBy('relaunch', 'quit'),
    endBy('quit', 'relaunch'),
    endBy('relaunch', 'exit'),
    endBy('exit', 'relaunch'),
  ]);
  // A second relaunch changes nothing while the first is under way, so "again" appears once. In
  // the other pairs the successor is dropped or never set, whichever call comes first.
  expect(outcomes).toEqual(['again', 'closed', 'closed', 'closed', 'closed']);
});

test('a file that nobody answers for doesn’t keep the application from ending', async () => {
  await using folder = await temporaryFolder();
  // Opening it waits for somebody who writes, as reading from a silent drive waits for the drive.
  const silent = join(folder.path, 'silent');
  await promisify(execFile)('mkfifo', [silent]);
  const reading = `(await import('node:fs')).open(${JSON.stringify(silent)}, 'r', () => {});`;
  // The pending open holds a thread, so process.exit can't finish. The shell that watchEnd left
  // behind waits five seconds and then kills the process, which shows as this signal.
  await expect(run(['exit'], reading)).rejects.toMatchObject({ signal: 'SIGKILL' });
});

test('who has something to finish before the end is on their way out', async () => {
  const end = new ApplicationEnd({ windows: () => [], startCommand: [], arguments: [] });
  // Without this, quit would go on to exit, and with no release given that ends the test process
  // itself.
  end.willQuit$.subscribe((event) => event.preventDefault());
  expect(end.isLast).toBe(false);
  end.quit();
  // Queued after the callback of quit, so it resumes when that has run. The prevented quit must
  // leave the state at "finishing", not back at "running".
  await setImmediate();
  expect(end.isLast).toBe(true);
});
