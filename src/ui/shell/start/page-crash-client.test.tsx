import { makeFetchTransport } from '@sentry/browser';
import { expect, test, vi } from 'vitest';
import { createWaitingCrashReporter } from '#runtime/errors/waiting-crash-reporter.ts';
import { startPageCrashClient } from './page-crash-client.ts';

test('failures from before the client was loaded arrive, without what is private', async () => {
  const waiting = createWaitingCrashReporter();
  waiting.setTag('window_name', 'Launcher');
  waiting.withScope((scope) => {
    scope.setExtra('accessToken', 'abc');
    waiting.getClient()?.captureException(new RangeError('too far at https://a.example/secret'));
  });
  waiting.getClient()?.captureException(new Error('Missing access token'));

  const sent = vi.fn<typeof fetch>(async () => new Response('{}'));
  const client = startPageCrashClient({
    dsn: 'https://key@collector.example/1',
    transport: (options) => makeFetchTransport(options, sent),
  });
  waiting.handOver(client);
  client.getClient()?.captureMessage('later', 'warning');

  const bodies = () => sent.mock.calls.map(([, init]) => String(init?.body));
  await expect.poll(() => bodies().join()).toContain('later');
  const report = bodies().find((body) => body.includes('RangeError'));
  expect(report).toContain('too far at [address]');
  expect(report).toContain('"window_name":"Launcher"');
  expect(report).toContain('"accessToken":"[hidden]"');
  expect(report).toContain('"filename":"/src/runtime/errors/waiting-crash-reporter.ts"');
  expect(bodies().join()).not.toContain('Missing access token');
});
