import { createHash } from 'node:crypto';
import { unlinkSync } from 'node:fs';
import { connect, createServer } from 'node:net';
import { tmpdir } from 'node:os';
import { join } from 'node:path';

/**
 * Does a task that may run only once at a time on this machine; whoever comes later waits.
 *
 * The holder listens at an address that belongs to the name. The system frees it even when the
 * holder is killed, and those who wait are connected to it, so they hear of the end at once.
 *
 * @template T
 * @param {string} name
 * @param {() => T | Promise<T>} task
 * @returns {Promise<T>}
 */
export async function oneAtATime(name, task) {
  const address = addressOf(name);
  let free = await take(address);
  while (!free) {
    await holderEnds(address);
    free = await take(address);
  }
  try {
    return await task();
  } finally {
    free();
  }
}

/** @param {string} name */
function addressOf(name) {
  const id = `vesk-${createHash('sha256').update(name).digest('hex').slice(0, 24)}`;
  if (process.platform === 'linux') return `\0${id}`;
  if (process.platform === 'win32') return `\\\\.\\pipe\\${id}`;
  return join(tmpdir(), id);
}

/**
 * @param {string} address
 * @returns {Promise<(() => void) | undefined>} What frees it; undefined when somebody else has it.
 */
function take(address) {
  return new Promise((resolve, reject) => {
    /** @type {Set<import('node:net').Socket>} */
    const waiting = new Set();
    const server = createServer((socket) => {
      waiting.add(socket);
      socket.on('error', () => {});
      socket.on('close', () => waiting.delete(socket));
    });
    server.on('error', (error) => {
      if ('code' in error && error.code === 'EADDRINUSE') resolve(undefined);
      else reject(error);
    });
    server.listen(address, () =>
      resolve(() => {
        server.close();
        for (const socket of waiting) socket.destroy();
      }),
    );
  });
}

/** @param {string} address */
function holderEnds(address) {
  return new Promise((resolve) => {
    const socket = connect(address);
    socket.on('error', (error) => {
      // Only where addresses are files: one that a killed holder left behind.
      if (address.startsWith(tmpdir()) && 'code' in error && error.code === 'ECONNREFUSED') {
        unlinkSync(address);
      }
    });
    socket.on('close', resolve);
    socket.resume();
  });
}
