import { existsSync } from 'node:fs';
import { cp, lstat, mkdir, readdir, rename, rm, stat, symlink, utimes } from 'node:fs/promises';
import { join, resolve } from 'node:path';
import { build } from 'vite';
import { foldersInUse } from './open-files.ts';

/**
 * Builds into a folder of its own, named by the sources that went in, and points `dist` to it once
 * all is there. An application that runs keeps the files that it was started from.
 */
const root = resolve(import.meta.dirname, '..');
const builds = join(root, '.builds');
/** Builds that stay in any case. Further ones stay while an application runs that was started from them. */
const keptBuilds = 5;

const [buildId] = process.argv.slice(2);
if (!buildId) throw new Error('This is called by "npm run build"');

// Tests that start the application call this with their own, and users would get it from then on: pages that are
// larger by half, and slower.
process.env.NODE_ENV = 'production';

const unfinished = join(builds, `${buildId}.unfinished`);
const finished = join(builds, buildId);
// Back to sources that were built before: an application may be running from that build.
if (existsSync(finished)) await utimes(finished, new Date(), new Date());
else {
  await buildAll().catch((error: Error) => {
    console.error(error.message);
    process.exit(1);
  });
}
await pointDistTo(finished);
await removeOldBuilds();

async function buildAll(): Promise<void> {
  await rm(unfinished, { recursive: true, force: true });
  await mkdir(unfinished, { recursive: true });
  await Promise.all([
    copyResources(),
    buildPart('vite.config.ts', 'pages'),
    buildPart('vite.backend.config.ts', 'main'),
    buildPart('vite.bridge.config.ts', 'bridge'),
  ]);
  await rename(unfinished, finished);
}

async function buildPart(configFile: string, folder: string): Promise<void> {
  await build({
    configFile: join(root, configFile),
    logLevel: 'warn',
    build: { outDir: join(unfinished, folder), reportCompressedSize: false },
  });
}

/** Files that the main process hands to the desktop, such as the icon, and samples of the stand-in cloud. */
async function copyResources(): Promise<void> {
  await cp(join(root, 'src/main/resources'), join(unfinished, 'resources'), { recursive: true });
  await cp(join(root, 'cloud/files/samples'), join(unfinished, 'cloud-samples'), {
    recursive: true,
  });
}

async function pointDistTo(folder: string): Promise<void> {
  const dist = join(root, 'dist');
  const next = join(builds, 'next');
  await rm(next, { force: true });
  await symlink(folder, next, 'junction');
  // Only POSIX systems replace a link by renaming, and none a folder that a hand-made build left.
  const before = await lstat(dist).catch(() => undefined);
  if (before && (process.platform === 'win32' || !before.isSymbolicLink())) {
    await rm(dist, { recursive: true });
  }
  await rename(next, dist);
}

async function removeOldBuilds(): Promise<void> {
  const entries = (await readdir(builds)).filter((name) => name !== 'development');
  const dated = await Promise.all(
    entries.map(async (name) => {
      const path = join(builds, name);
      return { path, time: (await stat(path)).mtimeMs };
    }),
  );
  dated.sort((a, b) => b.time - a.time);
  const old = dated.slice(keptBuilds).map(({ path }) => path);
  const inUse = foldersInUse(old);
  for (const path of old) if (!inUse.has(path)) await rm(path, { recursive: true, force: true });
}
