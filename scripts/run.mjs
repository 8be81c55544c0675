/**
 * All commands of package.json start here, on whatever Node the machine has and without any
 * package. This sees to what the command needs, then hands over to the Node that comes with us.
 */
import { dirname, join } from 'node:path';
import { fileURLToPath } from 'node:url';
import { buildWhenChanged } from './build-when-changed.mjs';
import { installPackages } from './install-packages.mjs';
import { runProgram } from './run-program.mjs';
import { provideSystemPackages } from './system-packages.mjs';

const root = dirname(dirname(fileURLToPath(import.meta.url)));
const [command = 'start', ...commandArguments] = process.argv.slice(2);
const hasDisplay = process.platform !== 'linux' || Boolean(process.env.DISPLAY);

/**
 * What each command runs, and what has to be there before.
 *
 * @type {Record<string, { script?: string, needs?: 'desktop' | 'headless' | 'test' | 'pictures', build?: true }>}
 */
const commands = {
  start: {
    script: 'dist/main/main.js',
    needs: hasDisplay ? 'desktop' : 'headless',
    build: true,
  },
  dev: { script: 'scripts/dev.ts', needs: hasDisplay ? 'desktop' : 'headless' },
  test: { script: 'scripts/test.ts', needs: 'test' },
  bench: { script: 'scripts/bench.ts', needs: 'test', build: true },
  build: { build: true },
  check: { script: 'scripts/check.ts' },
  gallery: { script: 'scripts/gallery.ts' },
  look: { script: 'scripts/look.ts', needs: 'pictures' },
  generate: { script: 'scripts/generate.ts' },
};

try {
  const chosen = commands[command];
  if (!chosen) throw new Error(`There is no command "${command}".`);
  refuseUnusableFolder();
  const node = await installPackages(root);
  if (chosen.needs) await provideSystemPackages(chosen.needs);
  if (chosen.build) await build(node);
  if (chosen.script) process.exitCode = await run(node, chosen.script, commandArguments);
} catch (error) {
  console.error(error instanceof Error ? error.message : error);
  process.exitCode = 1;
}

/** The tools of the build take these signs for something else, and fail by hundreds of other errors. */
function refuseUnusableFolder() {
  const [sign] = root.match(/[#?'"]|\$[\w&${]/) ?? [];
  if (sign)
    throw new Error(`Below a folder with ${sign} in its name nothing can be built: ${root}`);
}

/** @param {string} node */
function build(node) {
  return buildWhenChanged(root, async (buildId) => {
    if ((await run(node, 'scripts/build.ts', [buildId])) !== 0) {
      throw new Error('The build failed: see above.');
    }
  });
}

/**
 * @param {string} node
 * @param {string} script
 * @param {string[]} args
 */
function run(node, script, args) {
  // A build keeps its compiled code with it: the next start is quicker, and both go away together.
  // With its many threads the application would hold 50 MB more in as many pools of free memory.
  const compileCache = join(root, 'dist', 'compile-cache');
  if (!script.startsWith('dist/')) return runProgram(node, [script, ...args], { cwd: root });
  const env = { ...process.env, NODE_COMPILE_CACHE: compileCache, MALLOC_ARENA_MAX: '2' };
  // In MB. The start would make room for 16 of what soon goes away, and most of that would stay.
  return runProgram(node, ['--max-semi-space-size=1', script, ...args], { cwd: root, env });
}
