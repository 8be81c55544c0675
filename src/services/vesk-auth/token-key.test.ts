import { readFile } from 'node:fs/promises';
import { join } from 'node:path';
import { expect, test } from 'vitest';
import { temporaryFolder } from '#test/desktop.ts';
import { loadTokenKey } from './token-key.ts';

/** Writes texts backwards, and reads only what begins with its name. */
const secretsOf = (name: string) => ({
  encrypt: async (text: string) => Buffer.from(name + [...text].reverse().join('')),
  async decrypt(encrypted: Uint8Array) {
    const text = Buffer.from(encrypted).toString();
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

  const next = await loadTokenKey(secretsOf('two'), path);
  expect(next).not.toBe(key);
  expect(await loadTokenKey(secretsOf('two'), path)).toBe(next);
});
