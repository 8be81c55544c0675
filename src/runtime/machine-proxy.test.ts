import { once } from 'node:events';
import { createServer } from 'node:http';
import { type AddressInfo, connect } from 'node:net';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { patientFetch } from '#api/patient-fetch.ts';
import { findProxyTo, followMachineProxy } from './machine-proxy.ts';

beforeEach(() => {
  // Tests run on machines that have one, too.
  for (const name of ['http_proxy', 'https_proxy', 'no_proxy']) {
    vi.stubEnv(name, '');
    vi.stubEnv(name.toUpperCase(), '');
  }
});
afterEach(() => void vi.unstubAllEnvs());

test('requests reach the cloud through the proxy, and this machine without it', async () => {
  const server = createServer((_request, response) => response.end('hello')).listen(0, '127.0.0.1');
  await once(server, 'listening');
  const { port } = server.address() as AddressInfo;
  const asked: (string | undefined)[] = [];
  server.on('connect', ({ url }, socket) => {
    asked.push(url);
    const outgoing = connect(port, '127.0.0.1', () => {
      socket.write('HTTP/1.1 200 OK\r\n\r\n');
      socket.pipe(outgoing).pipe(socket);
    });
  });
  vi.stubEnv('HTTP_PROXY', `127.0.0.1:${port}`);
  await followMachineProxy();
  for (const request of [fetch, patientFetch]) {
    for (const host of ['cloud.test', `127.0.0.1:${port}`]) {
      expect(await (await request(`http://${host}/`)).text()).toBe('hello');
    }
  }
  expect(asked).toEqual(['cloud.test:80', 'cloud.test:80']);
  server.closeAllConnections();
  server.close();
});

test.each([
  ['cloud.test', 443, 'http://proxy.test:3128/'],
  ['inside.test', 443, undefined],
  ['deep.inside.test', 443, undefined],
  ['beside-inside.test', 443, 'http://proxy.test:3128/'],
  ['port.test', 8443, undefined],
  ['port.test', 443, 'http://proxy.test:3128/'],
  ['127.0.0.1', 443, undefined],
])('connections to %s:%d take the proxy %s', (host, port, proxy) => {
  vi.stubEnv('HTTPS_PROXY', 'proxy.test:3128');
  vi.stubEnv('NO_PROXY', '.inside.test, port.test:8443');
  expect(findProxyTo(host, port)?.href).toBe(proxy);
});

test.each([
  ['50%off', '50%off'],
  ['%ff', '%ff'],
  ['p%40ss', 'p@ss'],
])('the password "%s" of a proxy is read as "%s"', async (written, read) => {
  vi.stubEnv('HTTPS_PROXY', `http://maya:${written}@proxy.test:3128`);
  await followMachineProxy();
  expect(decodeURIComponent(findProxyTo('cloud.test', 443)?.password ?? '')).toBe(read);
});
