/*
 * Checks the late fallback of `openExternal` with shell scripts in a temporary folder, one
 * standing in for `xdg-open` and one for the browser that writes down what it was given.
 */
import { chmod, readFile, writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import { expect, test, vi } from 'vitest';
import { temporaryFolder } from '#test/desktop.ts';
import { createShell } from './shell.ts';

test('a page opens after all when the user’s browser refuses late, without what is set for us', async () => {
  await using folder = await temporaryFolder();
  const program = async (name: string, script: string) => {
    const path = join(folder.path, name);
    await writeFile(path, `#!/bin/sh\n${script}\n`);
    await chmod(path, 0o700);
    return path;
  };
  // Longer than anybody waits for it.
  await program('xdg-open', 'sleep 3; exit 1');
  const opened = join(folder.path, 'opened');
  // The variables come right before the arguments, so one left over, such as the 2, would keep the
  // line from starting with `--`.
  const script = `echo "$MALLOC_ARENA_MAX$npm_package_name$DESKTOP_STARTUP_ID$@" > '${opened}'`;
  vi.stubEnv('VESK_CHROMIUM', await program('chromium', script));
  const environment = {
    ...process.env,
    PATH: `${folder.path}:${process.env.PATH}`,
    // Of our own start.
    MALLOC_ARENA_MAX: '2',
    npm_package_name: 'vesk',
    DESKTOP_STARTUP_ID: 'vesk_TIME1',
  };
  const shell = createShell({ sessionBus: Promise.resolve(undefined), environment });

  await shell.openExternal('https://vesk.example/sign-in');
  // `openExternal` resolves after 2 s, but the script refuses only at 3 s. Until the browser has
  // written the file, reading fails and is tried again.
  await vi.waitFor(
    async () =>
      expect(await readFile(opened, 'utf8')).toMatch(/^--.*https:\/\/vesk.example\/sign-in\n$/),
    { timeout: 20_000 },
  );
  vi.unstubAllEnvs();
});
