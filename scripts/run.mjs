/**
 * All commands of package.json start here, on whatever Node the machine has and without any
 * package. This sees to what the command needs, then hands over to the Node that comes with us.
 */
import { spawn } from 'node:child_process';
import { constants } from 'node:os';
import { dirname, join } from 'node:path';
import { fileURLToPath } from 'node:url';
import { buildWhenChanged } from './build-when-changed.mjs';
import { installPackages } from './install-packages.mjs';
import { provideSystemPackages } from './system-packages.mjs';

const root = dirname(dirname(fileURLToPath(import.meta.url)));
const [command = 'start', ...commandArguments] = process.argv.slice(2);

/** @type {Record<string, (node: string) => Promise<number>>} */
const commands = {
  start: async (node) => {
    await provideSystemPackages(hasDisplay() ? 'desktop' : 'headless');
    await build(node);
    return run(node, 'dist/main/main.js', commandArguments);
  },
  dev: async (node) => {
    await provideSystemPackages(hasDisplay() ? 'desktop' : 'headless');
    return run(node, 'scripts/dev.ts', commandArguments);
  },
  test: async (node) => {
    await provideSystemPackages('test');
    return run(node, 'scripts/test.ts', commandArguments);
  },
  bench: async (node) => {
    await provideSystemPackages('test');
    await build(node);
    return run(node, 'scripts/bench.ts', commandArguments);
  },
  build: async (node) => {
    await build(node);
    return 0;
  },
  check: (node) => run(node, 'scripts/check.ts', commandArguments),
  gallery: (node) => run(node, 'scripts/gallery.ts', commandArguments),
  generate: (node) => run(node, 'scripts/generate.ts', commandArguments),
};

try {
  const start = commands[command];
  if (!start) throw new Error(`Unknown command: ${command}`);
  process.exitCode = await start(await installPackages(root));
} catch (error) {
  console.error(error instanceof Error ? error.message : error);
  process.exitCode = 1;
}

/** @param {string} node */
function build(node) {
  return buildWhenChanged(root, async (buildId) => {
    if ((await run(node, 'scripts/build.ts', [buildId])) !== 0) {
      throw new Error('The build failed: see above.');
    }
  });
}

function hasDisplay() {
  return process.platform !== 'linux' || Boolean(process.env.DISPLAY);
}

/**
 * @param {string} node
 * @param {string} script
 * @param {string[]} args
 * @returns {Promise<number>} The exit code.
 */
function run(node, script, args) {
  // node:sqlite still announces itself as new at each start.
  const options = ['--disable-warning=ExperimentalWarning', join(root, script)];
  const child = spawn(node, [...options, ...args], { cwd: root, stdio: 'inherit' });
  const forward = (/** @type {NodeJS.Signals} */ signal) => {
    // Ctrl+C in a terminal reaches the child as well; a second one would tell it to hurry.
    if (signal !== 'SIGINT' || !process.stdin.isTTY) child.kill(signal);
  };
  for (const signal of /** @type {const} */ (['SIGINT', 'SIGTERM', 'SIGHUP'])) {
    process.on(signal, forward);
  }
  return new Promise((resolve, reject) => {
    child.on('error', reject);
    child.on('exit', (code, signal) => {
      resolve(code ?? 128 + (signal ? constants.signals[signal] : 0));
    });
  });
}
