import { randomBytes, timingSafeEqual } from 'node:crypto';
import { once } from 'node:events';
import { readFile, rename, rm, writeFile } from 'node:fs/promises';
import { type AddressInfo, connect, createServer, type Socket } from 'node:net';
import { join } from 'node:path';
import { setTimeout as delay } from 'node:timers/promises';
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

/** How long a running application may take to answer before we say that it doesn't. */
const answerTimeMs = 10_000;
const retryIntervalMs = 25;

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

/** Every user of the machine can reach the port; the key shows that it's ours. */
async function answer(socket: Socket, key: string, startedAgain: (start: SecondStart) => string) {
  const message = await readToEnd(socket);
  const expected = Buffer.from(key);
  const given = Buffer.from(message.slice(0, key.length));
  if (given.length !== expected.length || !timingSafeEqual(given, expected)) socket.destroy();
  else socket.end(`${startedAgain(JSON.parse(message.slice(key.length)))}\n`);
}

async function tell(file: string, start: SecondStart): Promise<string> {
  const { port, key }: Address = JSON.parse(await readFile(file, 'utf8'));
  const socket = connect({ port, host: '127.0.0.1', allowHalfOpen: true });
  socket.setTimeout(answerTimeMs, () => socket.destroy(new Error('No answer')));
  socket.end(key + JSON.stringify(start));
  const answer = await readToEnd(socket);
  if (!answer.endsWith('\n')) throw new Error('The answer was cut off');
  return answer.slice(0, -1);
}

/** Leaves the socket open for our own part, unlike what Node offers for reading a stream. */
function readToEnd(socket: Socket): Promise<string> {
  return new Promise((resolve, reject) => {
    let text = '';
    socket.setEncoding('utf8');
    socket.on('data', (part) => {
      text += part;
    });
    socket.once('end', () => resolve(text));
    socket.once('error', reject);
    socket.once('close', () => reject(new Error('The connection was closed')));
  });
}
