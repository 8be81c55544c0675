/*
 * Plays several starts of the application within one process, on a real lock file, address file
 * and local socket in a temporary folder. The winner of the lock listens and writes its port and
 * key to instance.json; the others read them there and get its answer. Each test releases the
 * winner before its folder goes away.
 */
import { readFile, stat, writeFile } from 'node:fs/promises';
import { connect } from 'node:net';
import { join } from 'node:path';
import { text } from 'node:stream/consumers';
import { expect, test, vi } from 'vitest';
import { temporaryFolder } from '#test/desktop.ts';
import { becomeInstance } from './single-instance.ts';

const start = (name: string) => ({ arguments: [name], workingDirectory: '/' });

test('of eight starts at once one is first and hears of the others', async () => {
  await using folder = await temporaryFolder();
  const heard: unknown[] = [];
  const names = ['a', 'b', 'c', 'd', 'e', 'f', 'g', 'h'];
  // Each call opens the lock through its own database connection, so they exclude one another even
  // inside one process. Losers try again until the winner's address can be read.
  const instances = await Promise.all(
    names.map((name) =>
      becomeInstance(folder.path, start(name), ({ arguments: [other] }) => {
        heard.push(other);
        return `hello ${other}`;
      }),
    ),
  );
  const first = instances.findIndex((instance) => instance.isFirst);
  const others = names.filter((_, index) => index !== first);
  expect(instances.filter((instance) => instance.isFirst)).toHaveLength(1);
  // Any of the eight may win, and the others arrive in any order, hence the sorting. The answers
  // below need none, because Promise.all keeps the order of the names.
  expect(heard.sort()).toEqual(others);
  expect(instances.flatMap((instance) => (instance.isFirst ? [] : [instance.answer]))).toEqual(
    others.map((name) => `hello ${name}`),
  );
  for (const instance of instances) if (instance.isFirst) await instance.release();
});

test('who does not know the key is not heard', async () => {
  await using folder = await temporaryFolder();
  const heard = vi.fn(() => '');
  const instance = await becomeInstance(folder.path, start('first'), heard);
  const file = join(folder.path, 'instance.json');
  expect((await stat(file)).mode & 0o077).toBe(0);
  const { port, key } = JSON.parse(await readFile(file, 'utf8'));

  // Stays half open so that an answer could still be read after the message is sent. A connection
  // that is cut off counts as an empty answer.
  const answerTo = async (message: string) => {
    const socket = connect({ port, host: '127.0.0.1', allowHalfOpen: true });
    socket.end(message + JSON.stringify(start('other')));
    return text(socket).catch(() => '');
  };
  expect(await answerTo('x'.repeat(key.length))).toBe('');
  // One character short: the first brace of the JSON fills the 64 characters that are compared,
  // and they differ from the key.
  expect(await answerTo(key.slice(1))).toBe('');
  expect(heard).not.toHaveBeenCalled();

  // Whoever never ends is cut off at once, not collected.
  for (const beginning of ['x', key]) {
    const socket = connect({ port, host: '127.0.0.1' }).on('error', () => {});
    socket.write(beginning);
    const closed = new Promise((resolve) => socket.on('close', resolve));
    const flood = () => {
      // Writes until the buffer is full, then goes on at each drain, so only the other side can
      // stop it.
      while (!socket.destroyed && socket.write('x'.repeat(65_536)));
    };
    socket.on('drain', flood);
    flood();
    await closed;
    // Well above the limit for a message, since the buffers on the way take in more than the
    // listener reads.
    expect(socket.bytesWritten).toBeLessThan(64 * 1024 * 1024);
  }
  expect(heard).not.toHaveBeenCalled();
  if (instance.isFirst) await instance.release();
});

test('a damaged lock keeps nobody out, and still lets one in', async () => {
  await using folder = await temporaryFolder();
  // Not a database, so takeLock has to empty the file and try once more, while the other starts do
  // the same.
  await writeFile(join(folder.path, 'instance.lock'), 'x'.repeat(5000));
  const starts = ['a', 'b', 'c'].map((name) => becomeInstance(folder.path, start(name), () => ''));
  const instances = await Promise.all(starts);
  expect(instances.filter((instance) => instance.isFirst)).toHaveLength(1);
  for (const instance of instances) if (instance.isFirst) await instance.release();
});
