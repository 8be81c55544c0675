import { execFile, spawn } from 'node:child_process';
import { once } from 'node:events';
import { promisify } from 'node:util';
import { expect, test, vi } from 'vitest';
import { openDesktop, temporaryFolder } from './desktop.ts';

const run = promisify(execFile);

test('the start command shows the application, once, and takes it along when it ends', async () => {
  await using desktop = await openDesktop();
  await using userData = await temporaryFolder();
  const env = { ...desktop.env, VESK_USER_DATA: userData.path };
  const visibleWindows = async () => {
    const search = ['search', '--onlyvisible', '--name', '^Vesk'];
    // It fails when it finds none.
    const { stdout } = await run('xdotool', search, { env }).catch(() => ({ stdout: '' }));
    return stdout.split('\n').filter(Boolean);
  };
  // npm puts a shell in between as well.
  const command = `"${process.execPath}" scripts/run.mjs start; exit $?`;
  const start = () => spawn('sh', ['-c', command], { env, stdio: 'inherit' });

  const first = start();
  try {
    const windows = await vi.waitUntil(
      async () => {
        if (first.exitCode !== null) throw new Error(`It ended with ${first.exitCode}`);
        const found = await visibleWindows();
        return found.length > 0 && found;
      },
      { timeout: 100_000, interval: 200 },
    );

    const [exitCode] = await once(start(), 'exit');
    expect(exitCode).toBe(0);
    expect(await visibleWindows()).toEqual(windows);
  } finally {
    first.kill();
  }
  await expect.poll(visibleWindows, { timeout: 30_000, interval: 200 }).toEqual([]);
}, 150_000);
