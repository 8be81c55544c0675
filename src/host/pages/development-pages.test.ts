import { once } from 'node:events';
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { expect, test } from 'vitest';
import { WebSocket, WebSocketServer } from 'ws';
import { DevelopmentPages } from './development-pages.ts';

test('a server that builds pages sends them, their files and the news of them', async () => {
  await using building = await start((request) => `<p>${request.url}</p>`);
  const news = new WebSocketServer({ server: building.server });
  news.on('connection', (socket, { url }) => socket.send(`changed ${url}`));
  const pages = new DevelopmentPages(building.address);

  await using serving = await start();
  serving.server.on('request', (request, response) => {
    void pages.send(request, response, request.url ?? '', (html) => `<script></script>${html}`);
  });
  serving.server.on('upgrade', (request, socket, head) => pages.connect(request, socket, head));
  const ask = async (path: string) => (await fetch(new URL(path, serving.address))).text();
  expect(await ask('/a.html?window=1')).toBe('<script></script><p>/a.html?window=1</p>');
  expect(await ask('/a.ts')).toBe('<p>/a.ts</p>');
  const socket = new WebSocket(new URL('/news', serving.address.replace('http', 'ws')));
  const [message] = await once(socket, 'message');
  expect(String(message)).toBe('changed /news');
  socket.terminate();
});

async function start(answer?: (request: { url?: string }) => string) {
  const server = createServer();
  if (answer) server.on('request', (request, response) => response.end(answer(request)));
  server.listen(0, '127.0.0.1');
  await once(server, 'listening');
  const { port } = server.address() as AddressInfo;
  return {
    server,
    address: `http://127.0.0.1:${port}`,
    async [Symbol.asyncDispose]() {
      server.close();
      server.closeAllConnections();
    },
  };
}
