/*
 * Runs the shell script in the README against a fresh cloud and checks what it prints, so that
 * instructions which stop working fail here.
 */
import { execFile, spawnSync } from 'node:child_process';
import { readFile } from 'node:fs/promises';
import { promisify } from 'node:util';
import { expect, it } from 'vitest';
import { startCloud } from './start-cloud.ts';

const hasCurl = spawnSync('curl', ['--version']).status === 0;

// Many small programs, one after the other.
it.runIf(hasCurl)('can be used by hand, as the README says', async () => {
  const readme = await readFile(new URL('README.md', import.meta.url), 'utf8');
  // Without a match the script is empty and prints nothing, which fails the expectation.
  const script = readme.match(/```sh\n(cloud=.*?)```/s)?.[1] ?? '';
  const cloud = await startCloud();
  try {
    // `-e` stops at a failing command, which rejects the promise.
    const { stdout } = await promisify(execFile)('sh', ['-euc', script], {
      // No settings of a proxy, which wouldn't find this machine.
      env: { PATH: process.env.PATH, cloud: cloud.origin },
    });
    expect(stdout).toMatch(
      /"access_token".*"email":"maya\.lindqvist@brightwater\.example".*"invalid_access_token"/s,
    );
  } finally {
    await cloud.close();
  }
});
