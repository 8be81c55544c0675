/*
 * Starts a service with functions that succeed or fail, and compares what the caller gets with the
 * recorded metrics and the message sent to a window. Error handling is set up once for all tests,
 * so they share one `send` mock, which is cleared before each. A table of errors then goes through
 * the classification directly.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { setupErrorHandlingContext } from './errors/report.ts';
import { classifyStartupFailure, startService } from './service-starter.ts';
import { collectTelemetry } from './test-telemetry.ts';

const takeTelemetry = collectTelemetry();
const send = vi.fn();
/**
 * One window that says it isn't destroyed, so that reports have a page to go to.
 */
const openWindows = { all: () => [{ isDestroyed: () => false, page: { send } }] };
setupErrorHandlingContext({ app: 'pelloc', process: 'main', openWindows });

beforeEach(() => {
  send.mockClear();
});

test('a service that starts is counted and measured', async () => {
  await expect(startService('settings', async () => 7, 'fatal')).resolves.toBe(7);
  const { counters, stats } = await takeTelemetry();

  expect(counters).toEqual([
    {
      metric: { ns: 'service_startup', name: 'startup_success' },
      value: 1,
      tags: { service_name: 'settings', failure_level: 'fatal' },
    },
  ]);
  expect(stats).toEqual([
    {
      metric: { ns: 'service_startup', name: 'startup_duration_ms' },
      value: expect.any(Number),
      tags: { service_name: 'settings' },
    },
  ]);
});

// Each row has the level as callers write it, the same level as the metrics tag it, and the text
// that the window receives.
test.each([
  [
    'fatal',
    'fatal',
    'Something went wrong with the settings service and Vesk is unlikely to function.',
  ],
  ['nonFatal', 'non_fatal', 'Something went wrong with the settings service'],
  ['logOnly', 'log_only', 'Failed to start service settings'],
] as const)('a failure is reported as %s', async (level, failure_level, message) => {
  // Throws a string, and does so before there is a promise. `startService` calls it inside its
  // `try`, so this is handled like a rejection.
  const start = () => {
    throw 'request timed out';
  };
  const started = startService('settings', start, level);
  // The caller gets the thrown string itself, not the Error that was made of it for the report.
  if (level === 'fatal') await expect(started).rejects.toBe('request timed out');
  else await expect(started).resolves.toBeUndefined();
  const { counters, stats } = await takeTelemetry();

  const tags = { service_name: 'settings', failure_level };
  // In the order of recording: the startup's own counter, then that of the error handling, and a
  // crash for 'fatal' alone. The kind is found because the string has become the message of an
  // Error.
  expect(counters).toMatchObject([
    {
      metric: { name: 'startup_failure' },
      tags: { ...tags, startup_failure_kind: 'network_or_timeout' },
    },
    { metric: { ns: 'error_handling', name: failure_level }, tags },
    ...(level === 'fatal' ? [{ metric: { name: 'crash' } }] : []),
  ]);
  // A failed start is measured as well.
  expect(stats).toHaveLength(1);
  expect(send.mock.calls).toMatchObject([
    [
      'error:main-to-renderer',
      { severity: level, message, error: { message: 'request timed out' } },
    ],
  ]);
});

test('the user reads it in their language', async () => {
  const { i18n } = await import('#i18n/i18n.ts');
  // The language changes after the module has loaded, so this passes only if the text is looked up
  // when the failure happens.
  i18n.addMessages('ja', { failed_to_start_service: '{{serviceName}}が起動しません' });
  await i18n.changeLanguage('ja');
  await startService('settings', () => Promise.reject(new Error('x')), 'nonFatal');
  expect(send.mock.lastCall?.[1]).toMatchObject({ message: 'settingsが起動しません' });
});

const named = (name: string, message = '') => Object.assign(new Error(message), { name });
// Several rows fit more than one kind and fix which wins: an AbortError that says 'timeout' counts
// as a network failure, one without a message as an abort. The last row is a bare string, which
// isn't read at all.
test.each([
  [named('ChunkLoadError'), 'dynamic_import_load_failure'],
  [named('SyntaxError', 'Unexpected EOF'), 'dynamic_import_load_failure'],
  [named('SyntaxError', 'Unexpected token'), 'unknown'],
  [new Error('Loading chunk 7 failed'), 'dynamic_import_load_failure'],
  [new TypeError('Importing a module script failed.'), 'dynamic_import_load_failure'],
  [
    new TypeError('Failed to fetch dynamically imported module: x.js'),
    'dynamic_import_load_failure',
  ],
  [new TypeError('Failed to fetch'), 'network_or_timeout'],
  [new Error('Failed to fetch'), 'unknown'],
  [new Error('It Timed Out'), 'network_or_timeout'],
  [named('AbortError', 'timeout'), 'network_or_timeout'],
  [named('AbortError'), 'abort'],
  [new Error('x', { cause: { code: 'ECONNRESET' } }), 'network_or_timeout'],
  [Object.assign(new Error('x'), { code: 'EACCES' }), 'unknown'],
  ['timeout', 'unknown'],
])('%s is "%s"', (failure, kind) => {
  expect(classifyStartupFailure(failure)).toBe(kind);
});
