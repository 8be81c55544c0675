import { spawn } from 'node:child_process';
import { constants } from 'node:os';

/**
 * Runs a script as if it were this process: same input, output and signals.
 *
 * @param {string} node
 * @param {readonly string[]} args The script and its arguments.
 * @param {{ cwd?: string, env?: NodeJS.ProcessEnv }} [options]
 * @returns {Promise<number>} Its exit code.
 */
export function runProgram(node, args, options) {
  // node:sqlite still announces itself as new at each start.
  const child = spawn(node, ['--disable-warning=ExperimentalWarning', ...args], {
    ...options,
    stdio: 'inherit',
  });
  const forward = (/** @type {NodeJS.Signals} */ signal) => {
    // Ctrl+C in a terminal reaches the child as well; a second one would tell it to hurry.
    if (signal !== 'SIGINT' || !process.stdin.isTTY) child.kill(signal);
  };
  for (const signal of /** @type {const} */ (['SIGINT', 'SIGTERM', 'SIGHUP'])) {
    process.on(signal, forward);
  }
  // npm starts us through a shell, and a signal to npm ends that shell alone.
  const parent = process.ppid;
  const watch = setInterval(() => {
    if (process.ppid !== parent) child.kill('SIGTERM');
  }, 500);
  watch.unref();
  return new Promise((resolve, reject) => {
    child.on('error', reject);
    child.on('exit', (code, signal) => {
      resolve(code ?? 128 + (signal ? constants.signals[signal] : 0));
    });
  });
}
