/*
 * Runs the client against a local HTTP server and compares the JSON bodies that arrive. One report
 * is captured inside a scope and one after it, which shows what a scope adds and that it ends.
 */
import { once } from 'node:events';
import { createServer } from 'node:http';
import { json } from 'node:stream/consumers';
import { expect, test, vi } from 'vitest';
import { createCrashReportingClient } from './crash-reporting-client.ts';

test('reports carry what was set for them', async () => {
  const received: unknown[] = [];
  await using server = createServer(async (request, response) => {
    received.push(await json(request));
    response.end();
  });
  // Port 0 lets the system choose a free port, which can be read once the server listens.
  await once(server.listen(0, '127.0.0.1'), 'listening');
  const address = server.address();
  const port = typeof address === 'object' ? address?.port : undefined;
  const client = createCrashReportingClient({
    endpoint: `http://127.0.0.1:${port}/`,
    release: 'pelloc-production@1.0.0',
    dist: 'darwin-x86_64',
    ignoreErrors: ['expected'],
  });
  const capture = client.getClient();

  // Goes to the outermost scope. A scope copies its outer tags when it opens, so this has to come
  // before withScope.
  client.setTag('vesk_app', 'pelloc');
  capture?.setUser({ id: '7' });
  client.withScope((scope) => {
    scope.setTag('worker', 'search');
    scope.setContext('start', { accessToken: 'abc', step: 2 });
    // Dropped because its message contains "expected", so one request arrives from this scope, not
    // two.
    capture?.captureException(new Error('as expected'));
    capture?.captureException(new RangeError('too far'), { extra: { attempt: 3 } });
  });
  await vi.waitFor(() => expect(received).toHaveLength(1), 10_000);
  // Sent after the first has arrived, since two requests under way could arrive in either order.
  capture?.captureMessage('Worker exited', 'warning', { tags: { code: 3 } });
  await vi.waitFor(() => expect(received).toHaveLength(2), 10_000);

  const common = {
    release: 'pelloc-production@1.0.0',
    dist: 'darwin-x86_64',
    timestamp: expect.any(Number),
    user: { id: '7' },
  };
  expect(received).toEqual([
    {
      ...common,
      error: { name: 'RangeError', message: 'too far', stack: expect.any(String) },
      level: 'error',
      tags: { vesk_app: 'pelloc', worker: 'search' },
      contexts: { start: { accessToken: '[hidden]', step: 2 } },
      extra: { attempt: 3 },
    },
    {
      ...common,
      message: 'Worker exited',
      level: 'warning',
      tags: { vesk_app: 'pelloc', code: 3 },
      contexts: {},
      extra: {},
    },
  ]);
});
