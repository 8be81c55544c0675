import { spawnSync } from 'node:child_process';
import { createHash } from 'node:crypto';
import { existsSync, mkdtempSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { basename, delimiter, dirname, join } from 'node:path';
import { oneAtATime } from './one-at-a-time.mjs';

/**
 * Installs what the lock file says unless that was done before, and answers where the Node is that
 * the application runs on. Runs on the machine's own Node and needs no package.
 *
 * @param {string} root Folder of the checkout.
 * @returns {Promise<string>}
 */
export async function installPackages(root) {
  const lockFile = readFileSync(join(root, 'package-lock.json'));
  const wanted = createHash('sha256').update(lockFile).digest('hex');
  const stamp = join(root, 'node_modules', '.vesk-installed');
  /** @type {Record<string, LockedPackage>} */
  const packages = JSON.parse(lockFile.toString()).packages;
  const isComplete = () => findSkipped(root, packages).length === 0;
  const isInstalled = () =>
    existsSync(stamp) && readFileSync(stamp, 'utf8') === wanted && isComplete();

  const node = findPinnedNode(packages);
  if (!isInstalled()) {
    await oneAtATime(`install ${root}`, () => {
      // Another start may have done it meanwhile.
      if (isInstalled()) return;
      console.log('Installing packages. This happens once.');
      install(root, node);
      const skipped = findSkipped(root, packages);
      if (skipped.length > 0) {
        throw new Error(
          `Packages are missing: ${skipped.join(', ')}. Is this machine connected? Then start again.`,
        );
      }
      writeFileSync(stamp, wanted);
    });
  }
  return node ? join(root, node.path) : process.execPath;
}

/**
 * What npm leaves out without a word when it can't fetch it. Programs for this very system are among
 * it, Node itself and the bundler.
 *
 * @param {string} root
 * @param {Record<string, LockedPackage>} packages
 */
function findSkipped(root, packages) {
  return Object.entries(packages)
    .filter(([, locked]) => locked.optional && isForThisMachine(locked))
    .map(([folder]) => folder)
    .filter((folder) => !existsSync(join(root, folder, 'package.json')))
    .map((folder) => folder.replace(/^.*node_modules\//, ''));
}

/** @param {LockedPackage} locked */
function isForThisMachine({ os = process.platform, cpu = process.arch, libc = 'glibc' }) {
  return (
    [os].flat().includes(process.platform) &&
    [cpu].flat().includes(process.arch) &&
    // The C library of the Node that comes with us.
    [libc].flat().includes('glibc')
  );
}

/**
 * @typedef {{ version: string, integrity: string, optional?: boolean, os?: string | string[],
 *   cpu?: string | string[], libc?: string | string[], bin?: Record<string, string> }} LockedPackage
 * @typedef {{ name: string, path: string, locked: LockedPackage }} PinnedNode
 */

/**
 * @param {Record<string, LockedPackage>} packages
 * @returns {PinnedNode | undefined} Undefined when this machine's own Node has to do.
 */
function findPinnedNode(packages) {
  for (const [folder, locked] of Object.entries(packages)) {
    const program = locked.bin?.node;
    const fits =
      [locked.os].flat().includes(process.platform) && [locked.cpu].flat().includes(process.arch);
    if (program && fits) return { name: basename(folder), path: join(folder, program), locked };
  }
  if (Number.parseInt(process.versions.node, 10) >= 24) return undefined;
  throw new Error(
    `There is no packaged Node for ${process.platform} on ${process.arch}: install Node 24 or later.`,
  );
}

/**
 * @param {string} root
 * @param {PinnedNode | undefined} node
 */
function install(root, node) {
  // Packages for newer versions of Node are silently left out by an older one, the bundler's own
  // program among them. So an older one first gets the pinned one and lets that install the rest.
  const first =
    node && Number.parseInt(process.versions.node, 10) < 24 ? fetchNode(node) : undefined;
  try {
    // An application that runs from this checkout keeps its files when only the changes are made.
    const command = existsSync(join(root, 'node_modules')) ? ['install', '--no-save'] : ['ci'];
    npm(first?.program ?? process.execPath, command, root);
  } finally {
    if (first) rmSync(first.folder, { recursive: true, force: true, maxRetries: 5 });
  }
}

/** @param {PinnedNode} node */
function fetchNode({ name, path, locked }) {
  const folder = mkdtempSync(join(tmpdir(), 'vesk-node-'));
  const dependencies = { [name]: locked.version };
  const lockFile = {
    lockfileVersion: 3,
    packages: { '': { dependencies }, [`node_modules/${name}`]: locked },
  };
  writeFileSync(join(folder, 'package.json'), JSON.stringify({ private: true, dependencies }));
  // With the lock file the program that we are about to run is checked against its known hash.
  writeFileSync(join(folder, 'package-lock.json'), JSON.stringify(lockFile));
  npm(process.execPath, ['ci'], folder);
  return { folder, program: join(folder, path) };
}

/**
 * @param {string} node
 * @param {string[]} args
 * @param {string} cwd
 */
function npm(node, args, cwd) {
  // None of the packages needs its install script. NODE_ENV=production would leave out the tools.
  const scope = ['--ignore-scripts', '--include=dev', '--include=optional'];
  const options = [...scope, '--loglevel=error', '--no-update-notifier'];
  const env = { ...process.env, PATH: `${dirname(node)}${delimiter}${process.env.PATH}` };
  const script = process.env.npm_execpath;
  const result = script?.endsWith('npm-cli.js')
    ? spawnSync(node, [script, ...args, ...options], { cwd, env, stdio: 'inherit' })
    : spawnSync('npm', [...args, ...options], {
        cwd,
        env,
        stdio: 'inherit',
        shell: process.platform === 'win32',
      });
  if (result.error) throw result.error;
  if (result.status !== 0) throw new Error(`npm ${args.join(' ')} failed: see above.`);
}
