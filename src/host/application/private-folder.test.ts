/*
 * Checks makePrivateFolder on real folders, by its result and by the mode left on disk.
 */
import { chmod, mkdir, stat } from 'node:fs/promises';
import { join } from 'node:path';
import { expect, test } from 'vitest';
import { temporaryFolder } from '#test/desktop.ts';
import { makePrivateFolder } from './private-folder.ts';

test('a folder of our own is closed to others, one that they use stays open', async () => {
  await using folder = await temporaryFolder();
  const modeOf = async (path: string) => (await stat(path)).mode & 0o7777;
  const own = join(folder.path, 'own');
  await mkdir(own);
  // Set by chmod because the umask would take bits from a mode given to mkdir. Others may read but
  // not write, so the folder gets closed.
  await chmod(own, 0o755);
  expect(await makePrivateFolder(own)).toBe(true);
  expect(await modeOf(own)).toBe(0o700);

  const shared = join(folder.path, 'shared');
  await mkdir(shared);
  // Writable for others, which is enough to leave it alone.
  await chmod(shared, 0o1777);
  expect(await makePrivateFolder(shared)).toBe(false);
  expect(await modeOf(shared)).toBe(0o1777);
});
