/*
 * Covers the path from startCrashReporting through the shared crashReporterClient to a local HTTP
 * server. Besides scopes and ignored errors, it checks the release and dist that are worked out
 * from the environment.
 */
import { once } from 'node:events';
import { createServer } from 'node:http';
import { json } from 'node:stream/consumers';
import { afterEach, expect, test, vi } from 'vitest';
import { crashReporterClient } from './crash-reporter.ts';
import { startCrashReporting } from './crash-reporting.ts';

// The stubbed variables belong to the whole process and would otherwise reach later tests.
afterEach(() => vi.unstubAllEnvs());

test('reports carry what was set for them', async () => {
  const received: unknown[] = [];
  await using server = createServer(async (request, response) => {
    received.push(await json(request));
    response.end();
  });
  await once(server.listen(0, '127.0.0.1'), 'listening');
  const address = server.address();
  const port = typeof address === 'object' ? address?.port : undefined;
  // With "darwin" here the processor is given as x86_64 whatever machine runs the test, and
  // VESK_ENTERPRISE adds the suffix: "darwin-x86_64-enterprise". Both are read at each capture, so
  // they must be set before the first one.
  vi.stubEnv('PLATFORM', 'darwin');
  vi.stubEnv('VESK_ENTERPRISE', '1');
  // Must precede the calls below, because crashReporterClient throws until a client is set.
  startCrashReporting({ endpoint: `http://127.0.0.1:${port}/`, ignoreErrors: ['expected'] });

  crashReporterClient.setUser({ id: '7' });
  crashReporterClient.withScope((scope) => {
    scope.setTag('worker', 'search');
    scope.setContext('start', { accessToken: 'abc', step: 2 });
    crashReporterClient.captureException(new Error('as expected'));
    // Tags and contexts are gathered before the capture first waits, so the scope may close while
    // the request is still under way.
    crashReporterClient.captureException(new RangeError('too far'), { extra: { attempt: 3 } });
  });
  await vi.waitFor(() => expect(received).toHaveLength(1), 20_000);
  crashReporterClient.captureMessage('Worker exited', 'warning', { tags: { code: 3 } });
  await vi.waitFor(() => expect(received).toHaveLength(2), 20_000);

  const common = {
    release: 'pelloc-production@unknown',
    dist: 'darwin-x86_64-enterprise',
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
