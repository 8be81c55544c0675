/*
 * Leaves a detached process behind on purpose and checks through /proc that only the group whose
 * run led to it finds and kills it.
 */
import { readFile } from 'node:fs/promises';
import { expect, test } from 'vitest';
import { ProgramGroup } from './program-group.ts';

test.runIf(process.platform === 'linux')(
  'ends also what a program started detached and left running',
  async () => {
    const programs = new ProgramGroup();
    const others = new ProgramGroup();
    // The child ignores its output, so it holds no end of the pipe that `run` reads to its close,
    // and `run` can return while the child lives on.
    const leaveOneRunning = `
    const { spawn } = require('node:child_process');
    const child = spawn(process.execPath, ['--eval', 'setInterval(() => {}, 1000)'], {
      detached: true,
      stdio: 'ignore',
    });
    child.once('spawn', () => process.exit(3));
    process.stdout.write('left ' + child.pid);`;
    const { exitCode, output } = await programs.run(['--eval', leaveOneRunning], {
      output: 'kept',
    });
    expect(exitCode).toBe(3);
    const processId = Number(output.replace('left ', ''));

    expect(await others.end()).toEqual([]);
    expect(await commandLineOf(processId)).not.toBe('');
    expect(await programs.end()).toEqual([expect.stringContaining('setInterval')]);
    // SIGKILL is only sent when `end` returns, so the process may take a moment to go.
    await expect.poll(() => commandLineOf(processId), { timeout: 60_000 }).toBe('');
  },
);

async function commandLineOf(processId: number): Promise<string> {
  // Empty for one that has ended and waits for its parent to notice.
  return readFile(`/proc/${processId}/cmdline`, 'utf8').catch(() => '');
}
