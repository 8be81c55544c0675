/*
 * Checks the time limits of `cloudFetch` against a real HTTP server on the local machine: silence
 * in the middle of an answer, and extra time for a large body.
 */
import { once } from 'node:events';
import { createServer, type RequestListener } from 'node:http';
import type { AddressInfo } from 'node:net';
import { expect, test, vi } from 'vitest';
import { cloudFetch } from './cloud-fetch.ts';

// Hoisted above the imports, so that the environment is set before `cloud-fetch.ts` and its build
// settings are loaded.
vi.hoisted(() => {
  process.env.VESK_ANSWER_SILENCE_LIMIT_MS = '100';
  process.env.VESK_SLOWEST_UPLOAD = '10';
});
vi.setConfig({ testTimeout: 60_000 });

async function serve(answer: RequestListener) {
  const server = createServer(answer).listen(0, '127.0.0.1');
  await once(server, 'listening');
  const { port } = server.address() as AddressInfo;
  return {
    url: `http://127.0.0.1:${port}`,
    async [Symbol.asyncDispose]() {
      // `close` waits for open connections, and the half answer of the first test would keep one
      // open.
      server.closeAllConnections();
      server.close();
      await once(server, 'close');
    },
  };
}

test('an answer that falls silent in its middle fails', async () => {
  await using server = await serve((_, response) => void response.write('{"half":'));
  // The head arrives at once and its limit is long, so it is the silence that ends the body.
  const response = await cloudFetch(30_000)(server.url);
  await expect(response.text()).rejects.toThrow();
});

test('a large body has the time that it needs', async () => {
  await using server = await serve((request, response) => {
    request.resume().on('end', () => {
      if (Number(request.headers['content-length']) > 1)
        setTimeout(() => response.end('stored'), 50);
    });
  });
  // A limit of 1 ms is too short for either request by itself. The empty body adds nothing and
  // never gets an answer. The 1000 characters add 1000 / 10 * 1000 = 100000 ms, plenty for an
  // answer that comes after 50 ms.
  const send = (body: string) => cloudFetch(1)(server.url, { method: 'POST', body });
  await expect(send('')).rejects.toThrow('due to timeout');
  expect(await (await send('x'.repeat(1000))).text()).toBe('stored');
});
