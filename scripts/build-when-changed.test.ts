/*
 * Runs buildWhenChanged on a temporary checkout with a build that only records its id and links
 * `dist`. Each step changes the sources or leaves them, then counts the recorded builds.
 */
import { mkdir, rm, symlink, writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import { expect, test } from 'vitest';
import { temporaryFolder } from '#test/desktop.ts';
import { buildWhenChanged } from './build-when-changed.mjs';

test('builds once for each state of the sources, however many ask at once', async () => {
  await using folder = await temporaryFolder();
  const source = join(folder.path, 'src/main/main.ts');
  await mkdir(join(folder.path, 'src/main'), { recursive: true });
  await writeFile(source, 'first');
  const builds: string[] = [];
  const build = async (buildId: string) => {
    builds.push(buildId);
    await mkdir(join(folder.path, buildId), { recursive: true });
    await rm(join(folder.path, 'dist'), { force: true });
    // buildWhenChanged reads the id from the name of the folder that `dist` leads to, so the link
    // must point to a folder named by it.
    await symlink(join(folder.path, buildId), join(folder.path, 'dist'));
  };
  const start = () => buildWhenChanged(folder.path, build);

  await Promise.all([start(), start(), start()]);
  await start();
  expect(builds).toHaveLength(1);

  await writeFile(join(folder.path, 'src/main/main.test.ts'), 'tests are no part of it');
  await start();
  expect(builds).toHaveLength(1);

  // The text is longer than "first", so the size alone already gives a new id.
  await writeFile(source, 'second state');
  // A failed build leaves `dist` at the old state, so the next start has to build again.
  await expect(
    buildWhenChanged(folder.path, () => Promise.reject(new Error('no'))),
  ).rejects.toThrow();
  await start();
  expect(new Set(builds).size).toBe(2);
});
