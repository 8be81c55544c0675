/*
 * Calls both handlers directly and compares the counters and crash reports that each failure
 * leaves behind.
 */
import { expect, test } from 'vitest';
import { setCrashReporterClient } from '#runtime/errors/crash-reporter.ts';
import { collectTelemetry } from '#runtime/test-telemetry.ts';

// Has to be set before the handlers' module is evaluated. A static import would run ahead of this
// line, hence the dynamic one below.
Reflect.set(globalThis, 'IS_LAUNCHER', true);
const { handleUnhandledRejection, handleWindowError } = await import('./last-resort-handlers.ts');

const takeTelemetry = collectTelemetry();
const captured: unknown[] = [];
// Without a client the handlers would skip capturing; this one keeps only the message and tags.
setCrashReporterClient({
  withScope: (run) => run({ setTag() {}, setContext() {}, setExtra() {} }),
  setTag() {},
  getClient: () => ({
    captureException: ({ message }, details) => void captured.push([message, details?.tags]),
    captureMessage() {},
    setUser() {},
  }),
});

test('failures that nobody handles are told of, and late layouts are none', async () => {
  handleWindowError('ResizeObserver loop limit exceeded');
  handleWindowError('Uncaught Error: broken', 'main.js', 1, 2, new Error('broken'));
  // Neither a text nor an error: the handler makes up 'Unknown renderer error'.
  handleWindowError('');
  const rejected = Promise.reject('late');
  // Handled here, so that the test runner doesn't see a real unhandled rejection.
  rejected.catch(() => {});
  handleUnhandledRejection(
    new PromiseRejectionEvent('unhandledrejection', { promise: rejected, reason: 'late' }),
  );

  const { counters } = await takeTelemetry();
  const crash = { app: 'pelloc', process: 'renderer-launcher', path: '/' };
  // The layout message leaves nothing, the two window errors leave two counters apiece, and the
  // rejection leaves one, as it isn't counted as a crash.
  expect(counters.map(({ metric, tags }) => [metric.name, tags])).toEqual([
    ['error', { process: 'renderer-launcher' }],
    ['crash', { ...crash, firstCrashThisSession: true }],
    ['error', { process: 'renderer-launcher' }],
    ['crash', { ...crash, firstCrashThisSession: false }],
    ['rejection', { process: 'renderer' }],
  ]);
  expect(captured).toEqual([
    ['broken', { errorType: 'uncaughtException' }],
    ['Unknown renderer error', { errorType: 'uncaughtException' }],
    ['late', { errorType: 'unhandledRejection' }],
  ]);
});
