/*
 * Runs the transport against real files in temporary folders, with the clock set by hand. Since
 * `log` returns only after its write, the tests can read the folder right after the call.
 */
import { mkdir, readdir, readFile, rm, utimes, writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { LogRecord } from '#runtime/logging/log-record.ts';
import { temporaryFolder } from '#test/desktop.ts';
import { FileLogTransport, type FileLogTransportOptions } from './file-log-transport.ts';

beforeEach(() => {
  // Only `Date` is faked; timers stay real. The UTC day, which names the files, ends one minute
  // later.
  vi.useFakeTimers({ toFake: ['Date'], now: new Date('2026-03-04T23:59:00Z') });
});
afterEach(() => {
  vi.useRealTimers();
});

const record = (message: string): LogRecord => ({
  message,
  extra: [],
  date: new Date(),
  level: 'info',
  label: 'test',
});

/**
 * Records with other one-letter messages give the same length. A file with one line is thus
 * exactly at the limit, not above it.
 */
const oneLine = Buffer.byteLength(`${JSON.stringify(record('a'))}\n`);

/** Each file holds two lines of one letter, the second of which goes over the limit. */
function open(folder: string, options?: Partial<FileLogTransportOptions>) {
  return new FileLogTransport({
    folder,
    sizeLimit: oneLine,
    fileLimit: 10,
    archive: async (text) => Buffer.from(text),
    dialogs: { saveFile: async () => undefined },
    ...options,
  });
}

/** The messages in each file. */
async function read(folder: string): Promise<Record<string, string>> {
  const names = await readdir(folder);
  const entries = names.sort().map(async (name) => {
    const text = await readFile(join(folder, name), 'utf8');
    // Leaves `ab` of two lines with `a` and `b`. Relies on `message` being the first key.
    return [name, text.replace(/\{"message":"(.*?)".*\n/g, '$1')] as const;
  });
  return Object.fromEntries(await Promise.all(entries));
}

test('files follow each other by size and day', async () => {
  await using folder = await temporaryFolder();
  // Number 10 is the last file though `9` sorts after it as text. It is empty, so `a` and `b` go
  // there, and `c` opens 11.
  await writeFile(join(folder.path, '2026-03-04.9.log'), '');
  await writeFile(join(folder.path, '2026-03-04.10.log'), '');
  const transport = open(folder.path);
  for (const message of ['a', 'b', 'c']) transport.log([record(message)]);
  // The open file is kept past midnight: `d` is the second line of 11 and fills it, so only `e`
  // gets a file of the new day.
  vi.setSystemTime(new Date('2026-03-05T00:01:00Z'));
  for (const message of ['d', 'e']) transport.log([record(message)]);
  // As after a restart: the last file has exactly the size that a file may have.
  open(folder.path).log([record('f')]);

  expect(await read(folder.path)).toEqual({
    '2026-03-04.9.log': '',
    '2026-03-04.10.log': 'ab',
    '2026-03-04.11.log': 'cd',
    '2026-03-05.0.log': 'e',
    '2026-03-05.1.log': 'f',
  });
});

test('the oldest files go when there are too many, nothing else does', async () => {
  await using folder = await temporaryFolder();
  const kept = [
    '2026-03-03.2.log',
    ...[8, 9, 10, 11, 12, 13, 14].map((n) => `2026-03-04.${n}.log`),
  ];
  const others = ['notes.log', '2026-03-01.0.log.txt'];
  for (const name of ['2026-03-02.11.log', '2026-03-03.1.log', ...kept, ...others]) {
    await writeFile(join(folder.path, name), 'x'.repeat(oneLine));
  }
  // File 14 is full, so 15 is created as the eleventh. That is over 10, and the cleanup leaves the
  // nine newest.
  open(folder.path).log([record('a')]);
  expect((await readdir(folder.path)).sort()).toEqual(
    [...kept, '2026-03-04.15.log', ...others].sort(),
  );
});

test('lines are written again as soon as that is possible', async () => {
  await using folder = await temporaryFolder();
  const path = join(folder.path, 'logs');
  // A file in the folder's place makes opening fail, and the batch is dropped.
  await writeFile(path, 'in the way');
  const transport = open(path, { sizeLimit: 5000 });
  transport.log([record('lost')]);
  await rm(path);
  transport.log([record('a')]);
  expect(await read(path)).toEqual({ '2026-03-04.0.log': 'a' });

  // The transport still holds its path here, so the write itself has to bring back the folder and
  // the file.
  await rm(path, { recursive: true });
  transport.log([record('b')]);
  expect(await read(path)).toEqual({ '2026-03-04.0.log': 'b' });
});

test('the user saves all files as one, oldest first', async () => {
  await using folder = await temporaryFolder();
  const logs = join(folder.path, 'logs');
  await mkdir(logs);
  // The times run against the numbers: file 1 is from 2 March, file 0 from 3 March, so file 1
  // comes first.
  for (const [name, day] of Object.entries({ '2026-03-04.0.log': 3, '2026-03-04.1.log': 2 })) {
    await writeFile(join(logs, name), name);
    await utimes(join(logs, name), new Date(2026, 2, day), new Date(2026, 2, day));
  }
  const target = join(folder.path, 'saved');
  const saveFile = vi.fn(async () => target);
  await open(logs, { dialogs: { saveFile } }).exportLogs();
  expect(await readFile(target, 'utf8')).toBe('2026-03-04.1.log\n2026-03-04.0.log');
  expect(saveFile).toHaveBeenCalledWith({
    title: 'Save Exported Logs',
    defaultPath: `vesk-file-transport.${Date.now()}.log.gz`,
  });
});
