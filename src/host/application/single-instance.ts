import { randomBytes } from 'node:crypto';
import { once } from 'node:events';
import { readFile, rename, rm, writeFile } from 'node:fs/promises';
import { type AddressInfo, connect, createServer, type Socket } from 'node:net';
import { join } from 'node:path';
import { setTimeout as delay } from 'node:timers/promises';
import { isOwnListener, isOwnPeer } from '#runtime/local-connections.ts';
import { isSameSecret } from '../is-same-secret.ts';
import { takeLock } from './instance-lock.ts';

/** What a second start tells the running application. */
export interface SecondStart {
  arguments: readonly string[];
  workingDirectory: string;
}

export type Instance =
  | { isFirst: true; release(): Promise<void> }
  /** `answer` is what the running application has to say to whoever started this one. */
  | { isFirst: false; answer: string };

/** How long a running application may take to answer, or to end, before we say that it doesn't. */
const answerTimeMs = 15_000;
const retryIntervalMs = 25;
/** Characters: more than a system lets any program be started with. */
const longestStart = 4 * 1024 * 1024;
const longestAnswer = 64 * 1024;
/** Others are turned away, so that nobody can fill this process with connections. */
const mostConnections = 100;

/**
 * Makes this the only running application of a user-data folder, or else tells the one that runs of
 * this start. Of several that start at once exactly one is first, and the others reach it.
 */
export async function becomeInstance(
  folder: string,
  start: SecondStart,
  startedAgain: (start: SecondStart) => string,
): Promise<Instance> {
  const deadline = performance.now() + answerTimeMs;
  for (;;) {
    const lock = takeLock(join(folder, 'instance.lock'));
    if (lock) {
      const end = await listen(join(folder, 'instance.json'), startedAgain);
      return {
        isFirst: true,
        async release() {
          await end();
          lock.release();
        },
      };
    }
    // The other one may just be starting or ending.
    const answer = await tell(join(folder, 'instance.json'), start).catch(() => undefined);
    if (answer !== undefined) return { isFirst: false, answer };
    if (performance.now() > deadline) {
      throw new Error('The application is running but does not answer. End it and start it again.');
    }
    await delay(retryIntervalMs);
  }
}

/** Where the running application listens, in a file that only this user can read. */
interface Address {
  port: number;
  key: string;
}

async function listen(file: string, startedAgain: (start: SecondStart) => string) {
  const key = randomBytes(32).toString('hex');
  const server = createServer({ allowHalfOpen: true }, (socket) => {
    socket.setTimeout(answerTimeMs, () => socket.destroy());
    answer(socket, key, startedAgain).catch(() => socket.destroy());
  });
  server.maxConnections = mostConnections;
  server.listen(0, '127.0.0.1');
  await once(server, 'listening');

  const address: Address = { port: (server.address() as AddressInfo).port, key };
  // In one step, so that nobody reads half of it.
  await writeFile(`${file}.new`, JSON.stringify(address), { mode: 0o600 });
  await rename(`${file}.new`, file);
  return async () => {
    await rm(file, { force: true });
    server.close();
  };
}

/** Every user of the machine can reach the port; their id and the key show that it's ours. */
async function answer(socket: Socket, key: string, startedAgain: (start: SecondStart) => string) {
  socket.on('error', () => {});
  if (!(await isOwnPeer(socket))) {
    socket.destroy();
    return;
  }
  const message = await readToEnd(socket, { key, limit: longestStart });
  socket.end(`${startedAgain(JSON.parse(message))}\n`);
}

async function tell(file: string, start: SecondStart): Promise<string> {
  const { port, key }: Address = JSON.parse(await readFile(file, 'utf8'));
  const socket = connect({ port, host: '127.0.0.1', allowHalfOpen: true });
  socket.setTimeout(answerTimeMs, () => socket.destroy(new Error('No answer')));
  try {
    await once(socket, 'connect');
    // After a crash the port is free for everybody, and links that are handed over may sign in.
    if (!(await isOwnListener(port))) throw new Error('Somebody else listens there');
    socket.end(key + JSON.stringify(start));
    const answer = await readToEnd(socket, { limit: longestAnswer });
    if (!answer.endsWith('\n')) throw new Error('The answer was cut off');
    return answer.slice(0, -1);
  } finally {
    socket.destroy();
  }
}

/**
 * Leaves the socket open for our own part, unlike what Node offers for reading a stream. Whoever doesn't
 * begin with the key isn't listened to any further; the answer comes without it.
 */
function readToEnd(
  socket: Socket,
  { key = '', limit }: { key?: string; limit: number },
): Promise<string> {
  return new Promise((resolve, reject) => {
    let text = '';
    let isKnown = key === '';
    socket.setEncoding('utf8');
    socket.on('data', (part) => {
      text += part;
      if (!isKnown && text.length >= key.length) {
        if (!isSameSecret(text.slice(0, key.length), key)) socket.destroy(new Error('Not our key'));
        isKnown = true;
        text = text.slice(key.length);
      }
      if (text.length > limit) socket.destroy(new Error('The message is too long'));
    });
    socket.once('end', () => (isKnown ? resolve(text) : reject(new Error('Not our key'))));
    socket.once('error', reject);
    socket.once('close', () => reject(new Error('The connection was closed')));
  });
}
