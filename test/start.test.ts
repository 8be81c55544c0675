/*
 * Runs the application on a desktop that both tests share, and counts its windows with xdotool.
 * The first test gives the start command twice and then ends it; the second begins with data that
 * a newer version left. Each has its own data folder within the common one. Both must leave no
 * window behind, because the counts take in whatever "Vesk" window is visible.
 */
import { execFile, spawn } from 'node:child_process';
import { once } from 'node:events';
import { mkdir, readFile, writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import { promisify } from 'node:util';
import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import { startApplication } from './application.ts';
import { type Desktop, openDesktop, type TemporaryFolder, temporaryFolder } from './desktop.ts';

const patience = { timeout: 60_000, interval: 200 };
/**
 * Filled by beforeAll and emptied by afterAll, the folder first and then the desktop.
 */
const stack = new AsyncDisposableStack();
let desktop: Desktop;
let folder: TemporaryFolder;

beforeAll(async () => {
  desktop = stack.use(await openDesktop());
  folder = stack.use(await temporaryFolder());
});
afterAll(() => stack.disposeAsync());

async function visibleWindows(): Promise<string[]> {
  const search = ['search', '--onlyvisible', '--name', '^Vesk'];
  // The search fails when it finds none.
  const { stdout } = await promisify(execFile)('xdotool', search, { env: desktop.env }).catch(
    () => ({ stdout: '' }),
  );
  // The output ends with a line break, so "123\n" splits into "123" and an empty text, which is
  // dropped.
  return stdout.split('\n').filter(Boolean);
}

test('the start command shows the application, once, and takes it along when it ends', async () => {
  const env = { ...desktop.env, VESK_USER_DATA: join(folder.path, 'command') };
  // npm puts a shell in between as well.
  const command = `"${process.execPath}" scripts/run.mjs start; exit $?`;
  const start = () => spawn('sh', ['-c', command], { env, stdio: 'inherit' });

  const first = start();
  try {
    // Gives back the first value that isn't false, here the ids of the windows.
    const windows = await vi.waitUntil(
      async () => {
        // waitUntil stops at the first error, unlike waitFor, so a failed start is told at once
        // and not after 100 seconds.
        if (first.exitCode !== null) throw new Error(`It ended with ${first.exitCode}`);
        const found = await visibleWindows();
        return found.length > 0 && found;
      },
      { timeout: 100_000, interval: 200 },
    );

    const [exitCode] = await once(start(), 'exit');
    expect(exitCode).toBe(0);
    // The same ids as before: the second start neither added a window nor replaced the first one.
    expect(await visibleWindows()).toEqual(windows);
  } finally {
    // The signal goes to the shell alone, which stays as the parent because "exit" follows the
    // command. The application has to notice by itself that its starter is gone. In finally, so
    // that a failed check leaves nothing running for the next test.
    first.kill();
  }
  await expect.poll(visibleWindows, patience).toEqual([]);
});

test('after a newer version it clears what that left and starts again, once', async () => {
  const userDataPath = join(folder.path, 'downgrade');
  const lastRun = join(userDataPath, 'last-run.json');
  await mkdir(userDataPath);
  await writeFile(lastRun, JSON.stringify({ version: '99.1.0' }));
  await writeFile(join(userDataPath, 'pelloc.db'), 'in a form of the future');

  await using application = await startApplication({ desktop, userDataPath });
  await expect.poll(visibleWindows, patience).toHaveLength(1);
  expect(JSON.parse(await readFile(lastRun, 'utf8')).version).not.toBe('99.1.0');
  // Two ids would mean that the process which did the clearing still runs beside its successor.
  expect(await application.processIds()).toHaveLength(1);

  // Both windows have their page, and a second start calls up the one that it names.
  await application.page('main');
  await application.page('launcher');
  expect(await application.startAgain('--launcher')).toBe(0);
  // The main window stays, and the launcher comes as the second.
  await expect.poll(visibleWindows, patience).toHaveLength(2);

  await application.quit();
  expect(await application.processIds()).toEqual([]);
});
