/*
 * Opens a file in one of two folders and checks that just this folder counts as in use, until the
 * file is closed.
 */
import { mkdir, open, writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import { expect, test } from 'vitest';
import { temporaryFolder } from '#test/desktop.ts';
import { foldersInUse } from './open-files.ts';

test.runIf(process.platform === 'linux')(
  'a folder is in use while a file in it is open',
  async () => {
    await using root = await temporaryFolder();
    // One name begins with the other: without the slash in the comparison, `build` would be found
    // for a file in `build-2`.
    const folders = ['build', 'build-2'].map((name) => join(root.path, name));
    for (const folder of folders) {
      await mkdir(join(folder, 'main'), { recursive: true });
      await writeFile(join(folder, 'main/main.js'), '');
    }
    const file = await open(join(root.path, 'build-2/main/main.js'));
    expect([...foldersInUse(folders)]).toEqual([join(root.path, 'build-2')]);
    await file.close();
    expect([...foldersInUse(folders)]).toEqual([]);
  },
);
