import { createHash } from 'node:crypto';
import { existsSync, readdirSync, realpathSync, statSync } from 'node:fs';
import { basename, join } from 'node:path';
import { oneAtATime } from './one-at-a-time.mjs';

/** What the built application is made of, and what makes it. */
const inputs = [
  'src',
  'cloud',
  'scripts/build.ts',
  'scripts/pages',
  'tsconfig.json',
  'package-lock.json',
];

/**
 * Builds the application unless `dist` holds a build of just these sources. It is on the way of
 * every start, so it looks at sizes and times of the files, not into them.
 *
 * @param {string} root Folder of the checkout.
 * @param {(buildId: string) => Promise<void>} build
 */
export async function buildWhenChanged(root, build) {
  const buildId = identify(root);
  const isBuilt = () => existsSync(join(root, 'dist')) && builtId(root) === buildId;
  if (isBuilt()) return;
  await oneAtATime(`build ${root}`, async () => {
    // Another start may have done it meanwhile.
    if (!isBuilt()) await build(buildId);
  });
}

/** @param {string} root */
function builtId(root) {
  return basename(realpathSync(join(root, 'dist')));
}

/** @param {string} root */
function identify(root) {
  const hash = createHash('sha256');
  const configs = readdirSync(root).filter((name) => /^vite\..*config\.ts$/.test(name));
  const visit = (/** @type {string} */ path) => {
    const stats = statSync(join(root, path), { throwIfNoEntry: false });
    if (stats?.isDirectory()) {
      for (const name of readdirSync(join(root, path)).sort()) visit(`${path}/${name}`);
    } else if (stats && !/\.test\.tsx?$/.test(path)) {
      hash.update(`${path} ${stats.size} ${stats.mtimeMs}\n`);
    }
  };
  for (const input of [...inputs, ...configs]) visit(input);
  return hash.digest('hex').slice(0, 16);
}
