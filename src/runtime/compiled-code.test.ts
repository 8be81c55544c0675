/*
 * Runs keepCompiledCode in fresh Node processes, because the compile cache belongs to a whole
 * process, and reads the folder in use from their output.
 */
import { execFile } from 'node:child_process';
import { chmod } from 'node:fs/promises';
import { join } from 'node:path';
import { promisify } from 'node:util';
import { expect, test } from 'vitest';
import { temporaryFolder } from '#test/desktop.ts';

test('compiled code lies where no other user can put any', async () => {
  await using folder = await temporaryFolder();
  const program = `
    const { keepCompiledCode } = await import(${JSON.stringify(new URL('./compiled-code.ts', import.meta.url))});
    keepCompiledCode();
    console.log((await import('node:module')).getCompileCacheDir());`;
  const start = async () => {
    // With an inherited value keepCompiledCode would return before it gets to the folder under
    // XDG_CACHE_HOME.
    const { NODE_COMPILE_CACHE: _, ...env } = process.env;
    const args = ['--input-type=module', '--eval', program];
    const options = { env: { ...env, XDG_CACHE_HOME: folder.path } };
    return (await promisify(execFile)(process.execPath, args, options)).stdout.trim();
  };
  const own = join(folder.path, 'vesk', 'code');
  expect(await start()).toContain(own);
  // Now mode & 0o022 is 0o022 instead of 0, so isOurs refuses the folder and no cache is enabled.
  await chmod(own, 0o777);
  expect(await start()).toBe('undefined');
});
