import { chmod, readFile, writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import { expect, test, vi } from 'vitest';
import { temporaryFolder } from '#test/desktop.ts';
import { createShell } from './shell.ts';

test('a page opens after all when the user’s browser refuses late', async () => {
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
  vi.stubEnv('VESK_CHROMIUM', await program('chromium', `echo "$@" > '${opened}'`));
  const environment = { ...process.env, PATH: `${folder.path}:${process.env.PATH}` };
  const shell = createShell({ sessionBus: Promise.resolve(undefined), environment });

  await shell.openExternal('https://vesk.example/sign-in');
  await vi.waitFor(
    async () => expect(await readFile(opened, 'utf8')).toContain('https://vesk.example/sign-in\n'),
    { timeout: 20_000 },
  );
  vi.unstubAllEnvs();
});
