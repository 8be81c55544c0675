/*
 * Starts writers as processes of their own and then reads what they left on the disk. One test
 * kills a writer midway and compares the numbers it printed with those stored. The other lets four
 * writers open one new database together and counts the rows of each.
 */
import { type ChildProcess, spawn } from 'node:child_process';
import { once } from 'node:events';
import { join } from 'node:path';
import { createInterface } from 'node:readline';
import { expect, test, vi } from 'vitest';
import { temporaryFolder } from '#test/desktop.ts';
import { JsonFileStore } from './json-file-store.ts';
import { openKvStorage } from './kv-database.ts';

// Processes start slowly on a busy machine.
vi.setConfig({ testTimeout: 60_000 });

const program = join(import.meta.dirname, '../testing/write-numbers.ts');

function startWriter(path: string, namespace: string, last: number) {
  const options = ['--disable-warning=ExperimentalWarning'];
  return spawn(process.execPath, [...options, program, path, namespace, String(last)], {
    stdio: ['ignore', 'pipe', 'inherit'],
  });
}

test.each(['store.json', 'local.db'])(
  '%s holds what was stored when its process was killed',
  async (name) => {
    await using folder = await temporaryFolder();
    const path = join(folder.path, name);
    const writer = startWriter(path, 'numbers', 1000);
    const acknowledged: number[] = [];
    for await (const line of createInterface({ input: writer.stdout })) {
      acknowledged.push(Number(line));
      // Lines already in the pipe still arrive after the kill, so the list can grow past 200. The
      // file is opened here after the loop, which ends when the output closes.
      if (acknowledged.length === 200) writer.kill('SIGKILL');
    }

    const namespace = name.endsWith('.json')
      ? new JsonFileStore(path).namespace('numbers')
      : (await openKvStorage(path))('numbers');
    const numbers = Object.values((await namespace.getAll()) ?? {});

    expect(acknowledged.length).toBeGreaterThanOrEqual(200);
    // Extra stored numbers are allowed, as the kill can fall between a write and its line.
    expect(numbers).toEqual(expect.arrayContaining(acknowledged));
  },
);

test('four processes open a new database at once and write to it side by side', async () => {
  await using folder = await temporaryFolder();
  const path = join(folder.path, 'local.db');
  const names = ['main', 'auth', 'native', 'typeahead'];
  // All four are started before the first exit is awaited, so that they overlap.
  const exits = names.map((name) => exitCode(startWriter(path, name, 200)));

  expect(await Promise.all(exits)).toEqual([0, 0, 0, 0]);
  const storage = await openKvStorage(path);
  const sizes = names.map(async (name) => Object.keys((await storage(name).getAll()) ?? {}).length);
  expect(await Promise.all(sizes)).toEqual([200, 200, 200, 200]);
});

async function exitCode(child: ChildProcess): Promise<unknown> {
  // Unread output could fill the pipe and keep the writer from ending.
  child.stdout?.resume();
  const [code] = await once(child, 'exit');
  return code;
}
