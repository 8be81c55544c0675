/*
 * Exercises the loading of token keys against real files in a temporary folder, with a reversible
 * toy encryption in place of the host's secret storage. Each name passed to it acts as a different
 * key store, so loading the same path under another name plays a changed or unreachable store. The
 * first test is one sequence: every step relies on the files that the steps before it left.
 */
import { mkdir, readFile } from 'node:fs/promises';
import { join } from 'node:path';
import { expect, test } from 'vitest';
import { temporaryFolder } from '#test/desktop.ts';
import { loadTokenKey } from './token-key.ts';

/** Writes texts backwards, and reads only what begins with its name. */
const secretsOf = (name: string) => ({
  encrypt: async (text: string) => Buffer.from(name + [...text].reverse().join('')),
  async decrypt(encrypted: Uint8Array) {
    const text = Buffer.from(encrypted).toString();
    // An error without a code makes the loader take the key for lost, whereas ENOKEY makes it wait
    // for a later start.
    if (!text.startsWith(name)) throw new Error('Not encrypted here');
    return [...text.slice(name.length)].reverse().join('');
  },
});

test('the key stays the same for as long as the desktop can decrypt it', async () => {
  await using folder = await temporaryFolder();
  const path = join(folder.path, 'token.key');
  const key = await loadTokenKey(secretsOf('one'), path);
  expect(Buffer.from(key, 'base64')).toHaveLength(32);
  expect(await readFile(path, 'utf8')).not.toContain(key);
  expect(await loadTokenKey(secretsOf('one'), path)).toBe(key);

  // Without the desktop's key store another key serves, and both are there once it is back.
  const closed = {
    ...secretsOf('file'),
    async decrypt(encrypted: Uint8Array) {
      if (Buffer.from(encrypted).toString().startsWith('file')) {
        return secretsOf('file').decrypt(encrypted);
      }
      // The main key file begins with "one", so reading it ends here. The loader leaves that file
      // alone and puts a second key into `token.key.spare`.
      throw Object.assign(new Error('The key store is silent'), { code: 'ENOKEY' });
    },
  };
  const spare = await loadTokenKey(closed, path);
  expect(spare).not.toBe(key);
  expect(await loadTokenKey(closed, path)).toBe(spare);
  const open = {
    ...secretsOf('one'),
    decrypt: (encrypted: Uint8Array) =>
      secretsOf('one')
        .decrypt(encrypted)
        .catch(() => closed.decrypt(encrypted)),
  };
  // The main key comes first because new tokens are encrypted with the first; the spare follows so
  // that tokens from the closed session stay readable.
  expect(await loadTokenKey(open, path)).toBe(`${key},${spare}`);

  // Neither file begins with "two", so both keys count as lost: a new one replaces the main file,
  // and the spare is left out of the answer.
  const next = await loadTokenKey(secretsOf('two'), path);
  expect(next).not.toBe(key);
  expect(await loadTokenKey(secretsOf('two'), path)).toBe(next);
});

test('a folder where the key belongs is moved away', async () => {
  await using folder = await temporaryFolder();
  const path = join(folder.path, 'token.key');
  // Reading a folder fails with EISDIR, and a file can't be renamed onto it, so it must be gone
  // before the new key is written.
  await mkdir(join(path, 'something'), { recursive: true });
  const key = await loadTokenKey(secretsOf('one'), path);
  expect(await loadTokenKey(secretsOf('one'), path)).toBe(key);
});
