/*
 * Runs the installer twice in a temporary checkout, with a small script in place of npm that first
 * does nothing and then creates the missing package.
 */
import { mkdir, writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import { expect, test, vi } from 'vitest';
import { temporaryFolder } from '#test/desktop.ts';
import { installPackages } from './install-packages.mjs';

test('what npm has left out is asked for again at the next start', async () => {
  await using folder = await temporaryFolder();
  const missing = 'node_modules/for-this-system';
  // Neither entry has a `bin`, so no pinned Node is found and the answer is the running one.
  const packages = {
    [missing]: { optional: true, os: [process.platform], cpu: [process.arch] },
    'node_modules/for-another': { optional: true, os: ['another'] },
  };
  await writeFile(join(folder.path, 'package-lock.json'), JSON.stringify({ packages }));
  await mkdir(join(folder.path, 'node_modules'));
  // The installer runs `npm_execpath` only if it ends in `npm-cli.js`; otherwise it would call the
  // machine's npm.
  const npm = join(folder.path, 'npm-cli.js');
  vi.stubEnv('npm_execpath', npm);

  // Without a network npm ends well all the same.
  await writeFile(npm, '');
  await expect(installPackages(folder.path)).rejects.toThrow('for-this-system');
  await writeFile(
    npm,
    `const fs = require('node:fs');
    fs.mkdirSync('${missing}');
    fs.writeFileSync('${missing}/package.json', '{}');`,
  );
  expect(await installPackages(folder.path)).toBe(process.execPath);
});
