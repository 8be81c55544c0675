/*
 * Damages the stored data in three ways and checks that a cloud still starts, reports the damage
 * once and keeps the unreadable files under another name. Each case gets a folder of its own, and
 * its `damage` runs before the start that has to cope with it.
 */
import { mkdir, open, readdir, writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import { expect, test } from 'vitest';
import { temporaryFolder } from '#test/desktop.ts';
import { signIn } from '../sign-in.ts';
import { startCloud } from '../start-cloud.ts';

/** As after a crash of the machine: some pages were written, others not. */
async function losePages(file: string) {
  const cloud = await startCloud({ file });
  await cloud.close();
  const opened = await open(file, 'r+');
  const { size } = await opened.stat();
  // Zeroes the middle half: of 40,960 bytes, 20,480 from offset 10,240 on. The beginning stays, so
  // the file can still be recognised as a database.
  await opened.write(Buffer.alloc(size / 2), 0, size / 2, size / 4);
  await opened.close();
  // The log that a run leaves when it couldn't close its database.
  await writeFile(`${file}-wal`, '');
}

test.each([
  ['something else', (file: string) => writeFile(file, 'no database')],
  ['a folder', (file: string) => mkdir(file)],
  ['a database with lost pages', losePages],
])('%s in place of the stored data is set aside', async (_, damage) => {
  await using folder = await temporaryFolder();
  const file = join(folder.path, 'cloud.sqlite');
  await damage(file);
  const cloud = await startCloud({ file });
  expect(cloud.wasDamaged).toBe(true);
  await signIn(cloud, 'maya.lindqvist@brightwater.example');
  await cloud.close();
  expect(await readdir(folder.path)).toContainEqual(expect.stringMatching(/^cloud\..*\.corrupt$/));

  // The start before left a new database at the same path, so this one has nothing to set aside.
  const next = await startCloud({ file });
  expect(next.wasDamaged).toBe(false);
  await next.close();
});
