import { once } from 'node:events';
import { mkdir, writeFile } from 'node:fs/promises';
import { createServer, request } from 'node:http';
import { type AddressInfo, connect } from 'node:net';
import { join } from 'node:path';
import { text } from 'node:stream/consumers';
import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import { WebSocket } from 'ws';
import { temporaryFolder } from '#test/desktop.ts';
import { type PageServer, type PageServerOptions, startPageServer } from './page-server.ts';

const origin = 'http://app.localhost';
const connected = vi.fn((_window: number, socket: WebSocket) => socket.close());
const linkOpened = vi.fn();
const stack = new AsyncDisposableStack();
let options: PageServerOptions;
let server: PageServer;
let outside: { port: number };

beforeAll(async () => {
  const folder = stack.use(await temporaryFolder());
  await mkdir(join(folder.path, 'pages/assets'), { recursive: true });
  await writeFile(join(folder.path, 'pages/index.html'), '<html><head><title>A</title></head>');
  await writeFile(join(folder.path, 'pages/assets/a.js'), '1');
  await writeFile(join(folder.path, 'secret.txt'), 'secret');
  await mkdir(join(folder.path, 'images'));
  await writeFile(join(folder.path, 'images/a.svg'), '<svg/>');
  await writeFile(join(folder.path, 'images/a.html'), '<script></script>');

  const other = createServer((incoming, response) => response.end(`outside ${incoming.url}`));
  other.listen(0, '127.0.0.1');
  await once(other, 'listening');
  stack.defer(() => void other.close());
  outside = { port: (other.address() as AddressInfo).port };

  options = {
    name: 'Test',
    pages: { folder: join(folder.path, 'pages') },
    imagesFolder: join(folder.path, 'images'),
    allowedHosts: [`127.0.0.1:${outside.port}`, 'cloud.test:443'],
    pageScript: async (id) => (id === 1 ? 'script of window 1' : undefined),
    hostPage: () => undefined,
    entryPath: () => '/index.html?window=1',
    connected,
    linkOpened,
  };
  server = await startPageServer(options);
  stack.defer(() => server.close());
});
afterAll(() => stack.disposeAsync());

/** Asks as our browser does: the server is its proxy. */
async function ask(address: string, headers: Record<string, string> = trusted()) {
  const outgoing = request({
    port: server.port,
    path: address,
    headers: { host: new URL(address, origin).host, ...headers },
    agent: false,
  });
  outgoing.end();
  const [response] = await once(outgoing, 'response');
  return { status: response.statusCode, headers: response.headers, text: await text(response) };
}
const trusted = () => ({ cookie: `${server.cookie.name}=${server.cookie.value}` });

test('pages get the script of their window before their own, and a policy without inline scripts', async () => {
  const page = await ask(`${origin}/index.html?window=1`);
  expect(page.text).toBe(
    '<html><head><script src="/host/page.js?window=1"></script><title>A</title></head>',
  );
  expect(page.headers['content-security-policy']).toContain("script-src 'self';");
  expect((await ask(`${origin}/host/page.js?window=1`)).text).toBe('script of window 1');
  expect((await ask(`${origin}/assets/a.js`)).headers['cache-control']).toContain('immutable');
});

test('any browser of this machine brings links, by the one address that is meant for them', async () => {
  const path = 'vesk/oauth-redirect?code=a%2Fb';
  expect((await fetch(server.linkAddress + path)).status).toBe(200);
  expect(linkOpened.mock.calls).toEqual([['vesk://oauth-redirect?code=a%2Fb']]);
  expect((await fetch(new URL('/index.html?window=1', server.linkAddress))).status).toBe(403);
});

test('images of the application are found, and nothing else beside them', async () => {
  const image = await ask(`${origin}/host/images/a.svg`);
  expect(image).toMatchObject({ text: '<svg/>', headers: { 'content-type': 'image/svg+xml' } });
  expect(image.headers['content-security-policy']).toContain("default-src 'none'");
  for (const name of ['a.html', 'b.svg', '..%2Fsecret.txt', '..%2Fpages%2Findex.html', '']) {
    expect((await ask(`${origin}/host/images/${name}`)).status).toBe(404);
  }
});

test.each<[string, () => Promise<{ status: number }>]>([
  ['no secret', () => ask(`${origin}/index.html`, {})],
  ['a wrong secret', () => ask(`${origin}/index.html`, { cookie: `${server.cookie.name}=x` })],
  ['a foreign page', () => ask(`${origin}/`, { ...trusted(), origin: 'http://evil.test' })],
  ['another name for us', () => ask('/', { ...trusted(), host: `evil.test:${server.port}` })],
  ['a host that is not allowed', () => ask('http://example.test/')],
  [
    'an allowed host without being its proxy',
    () => ask('/', { host: `127.0.0.1:${outside.port}` }),
  ],
  ['an unknown key', () => ask('/?key=x', { host: new URL(server.createEntryAddress()).host })],
  [
    'a name that others have too',
    () => ask('/', { ...trusted(), host: `localhost:${server.port}` }),
  ],
])('%s is refused', async (_, attempt) => {
  expect((await attempt()).status).toBe(403);
});

test.each(['/../secret.txt', '/%2e%2e/secret.txt', '/..%2fsecret.txt', '/assets', '/missing.js'])(
  'only files of the pages are served, not %s',
  async (path) => {
    expect((await ask(path, { ...trusted(), host: 'app.localhost' })).status).toBe(404);
  },
);

test('whoever is refused is cut off, whatever they go on sending', async () => {
  for (const path of ['/index.html', '/host/link?window=1']) {
    const socket = connect(server.port, '127.0.0.1').on('error', () => undefined);
    const upgrade = path.startsWith('/host') ? 'connection: upgrade\r\nupgrade: websocket\r\n' : '';
    const length = `content-length: ${2 ** 40}\r\n`;
    socket.write(`POST ${path} HTTP/1.1\r\nhost: app.localhost\r\n${upgrade || length}\r\n`);
    const sending = setInterval(() => socket.write(Buffer.alloc(65_536)), 1);
    socket.resume();
    await new Promise((resolve) => socket.once('close', resolve));
    clearInterval(sending);
  }
});

test('pages reach allowed hosts through us', async () => {
  const answer = await ask(`http://127.0.0.1:${outside.port}/data`);
  expect(answer).toMatchObject({ status: 200, text: 'outside /data' });
});

test('the printed address lets one browser in, which may open it again', async () => {
  const address = new URL(server.createEntryAddress());
  const host = { host: address.host };
  const path = address.pathname + address.search;
  const entry = await ask(path, host);
  expect(entry).toMatchObject({ status: 303, headers: { location: '/index.html?window=1' } });
  const [cookie = ''] = entry.headers['set-cookie'];
  expect(cookie).toMatch(/HttpOnly; SameSite=Strict/);
  // At a known name, servers of other users of this machine would get the secret as well.
  expect(address.hostname).toMatch(/^[\da-f]{32}\.localhost$/);
  const admitted = { ...host, cookie: cookie.split(';')[0] ?? '' };
  expect((await ask('/index.html?window=1', admitted)).status).toBe(200);
  expect((await ask(path, admitted)).headers.location).toBe('/index.html?window=1');
  expect((await ask(path, host)).status).toBe(403);
});

test('only our own pages connect', async () => {
  const connect = async (headers: Record<string, string>) => {
    const address = `ws://127.0.0.1:${server.port}/host/link?window=7`;
    const socket = new WebSocket(address, { headers: { host: 'app.localhost', ...headers } });
    const opened = once(socket, 'open').then(() => 'connected');
    const refused = once(socket, 'unexpected-response').then(([, { statusCode }]) => statusCode);
    const result = await Promise.race([opened, refused]);
    socket.on('error', () => undefined).terminate();
    return result;
  };
  expect(await connect({ ...trusted(), origin })).toBe('connected');
  expect(connected).toHaveBeenCalledExactlyOnceWith(7, expect.anything(), true);
  expect(await connect({ origin })).toBe(403);
  expect(await connect({ ...trusted(), origin: 'http://evil.test' })).toBe(403);
  expect(await connect(trusted())).toBe(403);
});

test('connections through us go to allowed hosts and to ourselves only', async () => {
  const tunnel = async (target: string) => {
    const outgoing = request({ port: server.port, method: 'CONNECT', path: target, agent: false });
    outgoing.end();
    const [response, socket] = await once(outgoing, 'connect');
    if (response.statusCode !== 200) {
      socket.destroy();
      return response.statusCode;
    }
    socket.write('GET /x HTTP/1.1\r\nhost: app.localhost\r\nconnection: close\r\n\r\n');
    return text(socket);
  };
  expect(await tunnel(`127.0.0.1:${outside.port}`)).toContain('outside /x');
  expect(await tunnel('app.localhost:80')).toContain('403 Forbidden');
  expect(await tunnel('example.test:443')).toBe(403);
  expect(await tunnel(`127.0.0.1:${server.port}`)).toBe(403);

  const proxy = createServer().on('connect', ({ url, headers }, socket) => {
    socket.write('HTTP/1.1 200 OK\r\n\r\n');
    socket.once('data', () => socket.end(`${url} ${headers['proxy-authorization']}`));
  });
  await once(proxy.listen(0, '127.0.0.1'), 'listening');
  stack.defer(() => void proxy.close());
  const { port } = proxy.address() as AddressInfo;
  vi.stubEnv('https_proxy', `http://maya:a%2Fb@127.0.0.1:${port}`);
  expect(await tunnel('cloud.test:443')).toBe(`cloud.test:443 Basic ${btoa('maya:a/b')}`);
  vi.unstubAllEnvs();
});

test('idle connections of strangers make room for others, and ours stay', async () => {
  const page = new WebSocket(`ws://app.localhost:${server.port}/host/link?window=7`, {
    headers: { host: 'app.localhost', origin, ...trusted() },
    lookup: (_name, _options, answer) => answer(null, [{ address: '127.0.0.1', family: 4 }]),
  });
  connected.mockImplementationOnce(() => undefined);
  await once(page, 'open');
  const first = connect(server.port, '127.0.0.1');
  const firstClosed = once(first, 'close');
  await once(first, 'connect');
  const others = Array.from({ length: 510 }, () => connect(server.port, '127.0.0.1'));
  await firstClosed;
  expect((await ask(`${origin}/assets/a.js`)).text).toBe('1');
  expect(page.readyState).toBe(WebSocket.OPEN);
  for (const socket of others) socket.destroy();
  page.terminate();
});

test('the next run takes over the address that a browser knows, unless others have its port by then', async () => {
  await using servers = new AsyncDisposableStack();
  const first = await startPageServer(options);
  const { host } = new URL(first.createEntryAddress());
  const visitorReturn = await first.handOver();
  const start = async () =>
    servers.adopt(await startPageServer({ ...options, visitorReturn }), (own) => own.close());
  const get = async ({ port }: PageServer, path: string) => {
    const outgoing = request({ port, path, headers: { host }, agent: false });
    const [response] = await once(outgoing.end(), 'response');
    return { status: response.statusCode, text: await text(response) };
  };

  const elsewhere = await start();
  expect(elsewhere.port).not.toBe(first.port);
  expect(await get(elsewhere, `/?key=${visitorReturn.key}`)).toMatchObject({ status: 403 });

  await first.close();
  const next = await start();
  expect(next.port).toBe(first.port);
  expect(await get(next, '/host/returned')).toEqual({ status: 200, text: visitorReturn.proof });
  expect(await get(next, `/?key=${visitorReturn.key}`)).toMatchObject({ status: 303 });
  expect(await get(next, `/?key=${visitorReturn.key}`)).toMatchObject({ status: 403 });
});
