/*
 * Starts real processes that compete for one name and note in a shared file when their turns begin
 * and end. One is killed while it holds the name, and the order of the notes shows whether the
 * rest still ran one by one.
 */
import { spawn } from 'node:child_process';
import { randomUUID } from 'node:crypto';
import { once } from 'node:events';
import { readFile } from 'node:fs/promises';
import { join } from 'node:path';
import { expect, test, vi } from 'vitest';
import { temporaryFolder } from '#test/desktop.ts';
import { oneAtATime } from './one-at-a-time.mjs';

test('processes take turns, also after one that was killed during its turn', async () => {
  await using folder = await temporaryFolder();
  const diary = join(folder.path, 'diary');
  // A random name keeps runs of this test on one machine from waiting for each other.
  const name = randomUUID();
  const program = (turn: string) => `
    import { appendFileSync } from 'node:fs';
    import { oneAtATime } from ${JSON.stringify(new URL('./one-at-a-time.mjs', import.meta.url))};
    await oneAtATime(${JSON.stringify(name)}, async () => {
      appendFileSync(${JSON.stringify(diary)}, 'begin ');
      ${turn}
      appendFileSync(${JSON.stringify(diary)}, 'end ');
    });`;
  const start = (turn: string) =>
    spawn(process.execPath, ['--input-type=module', '--eval', program(turn)], { stdio: 'inherit' });

  const killed = start('await new Promise((resolve) => setTimeout(resolve, 3_600_000));');
  // The first must hold the name before the others start, or one of them could go first.
  await vi.waitFor(async () => expect(await readFile(diary, 'utf8')).toBe('begin '), 60_000);
  const others = [1, 2, 3].map(() => start('await new Promise(setImmediate);'));
  // Listens before the kill, so that no exit is missed.
  const ended = Promise.all(others.map((child) => once(child, 'exit')));
  killed.kill('SIGKILL');
  await ended;

  // The killed one leaves a "begin " without its end; overlapping turns would put two more side by
  // side.
  expect(await readFile(diary, 'utf8')).toBe(`begin ${'begin end '.repeat(3)}`);
  // A task that fails makes room as well.
  await expect(oneAtATime(name, () => Promise.reject(new Error('no')))).rejects.toThrow('no');
  expect(await oneAtATime(name, () => 'free')).toBe('free');
});
