import { readdir, readFile } from 'node:fs/promises';
import { expect, test, vi } from 'vitest';
import { runProgram } from './run-program.ts';

const shell = (script: string, options: { timeoutMs?: number; input?: string } = {}) =>
  runProgram('sh', ['-c', script], { timeoutMs: 20_000, ...options });

test('gives input, environment and arguments as they are, and both outputs', async () => {
  const argument = '$(id) "; `ls` ü';
  const result = await runProgram('sh', ['-c', 'cat; echo "$1$X"; echo bad >&2', 'sh', argument], {
    timeoutMs: 20_000,
    input: 'text\n',
    env: { X: '!' },
  });
  expect(result).toEqual({ stdout: `text\n${argument}!\n`, stderr: 'bad\n' });
});

test('fails with what the program said', async () => {
  await expect(shell('echo no such disk >&2; exit 3')).rejects.toThrow(/code 3.*no such disk/);
  await expect(runProgram('/no/such/program', [], { timeoutMs: 20_000 })).rejects.toThrow('ENOENT');
  // A program needn't read what it is given.
  await expect(shell('exit 0', { input: 'x'.repeat(1_000_000) })).resolves.toBeDefined();
});

test('a program that takes too long ends with all that it started', async () => {
  // An odd number of seconds tells this process from others.
  const child = `300.${process.pid}${Date.now()}`;
  const run = shell(`sleep ${child} & wait`, { timeoutMs: 500 });
  await expect(run).rejects.toThrow('longer than 500 ms');
  await vi.waitFor(async () => expect(await commands()).not.toContain(child), { timeout: 20_000 });
});

/** Command lines of all processes. Those that ended have none, even while their number is kept. */
async function commands(): Promise<string> {
  const processes = (await readdir('/proc')).filter((name) => /^\d+$/.test(name));
  const lines = processes.map((id) => readFile(`/proc/${id}/cmdline`, 'utf8').catch(() => ''));
  return (await Promise.all(lines)).join('\n');
}
