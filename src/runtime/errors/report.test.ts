/*
 * Drives the report functions through to what they leave behind: counters, log lines, calls to a
 * fake crash reporter, messages to other processes and the stores of a page. The error handling
 * context and the recent errors belong to the modules and outlive a test. The order of the tests
 * therefore matters, and each one that depends on the kind of process sets it first.
 */
import { getDefaultStore } from 'jotai/vanilla';
import { beforeEach, expect, test, vi } from 'vitest';
import { attachPort, createPortPair, provide } from '#mesh/services.ts';
import { setEnvironmentContext } from '#runtime/environment.ts';
import type { EnvironmentContext } from '#runtime/environment-context.ts';
import { collectTelemetry } from '#runtime/test-telemetry.ts';
import { type CrashReporterClient, setCrashReporterClient } from './crash-reporter.ts';
import { currentFatalReport, currentNonFatalReport } from './current-reports.ts';
import { getRecentErrors } from './recent-errors.ts';
import {
  ensureErrorObject,
  reportFatalError,
  reportLogOnlyError,
  reportNonFatalError,
  reportNonFatalErrorSilently,
  setupErrorHandlingContext,
} from './report.ts';

const takeTelemetry = collectTelemetry();

const environment: EnvironmentContext = {
  version: '1.0.0',
  platform: 'linux',
  environment: 'production',
  buildChannel: 'production',
  surface: 'desktop',
  veskExperience: 'vesk_native',
  appPath: '/',
  discoveryProfilerEnabled: false,
};

/**
 * One list takes tags, context names and errors alike, so that a test can compare the order across
 * the different calls.
 */
const captured: unknown[] = [];
const crashReporter: CrashReporterClient = {
  withScope: (run) =>
    run({
      setTag: (key, value) => captured.push([key, value]),
      setContext: (name) => captured.push(name),
      setExtra: () => {},
    }),
  setTag: () => {},
  getClient: () => ({
    captureException: (error) => captured.push(error),
    captureMessage: () => {},
    setUser: () => {},
  }),
};

beforeEach(async () => {
  // Takes away what an earlier test left, so that each test compares only its own counters and
  // lines.
  await takeTelemetry();
  setEnvironmentContext(environment);
  // Set anew each time, as the test of the windows puts a client-less reporter in its place.
  setCrashReporterClient(crashReporter);
  // Emptied in place, because the fake reporter's closures push to this very array.
  captured.length = 0;
});

test('a fatal error of a worker is counted, logged, captured and sent to the main process', async () => {
  const parentPort = { postMessage: vi.fn() };
  setupErrorHandlingContext({ process: 'worker', workerName: 'search', parentPort });
  // The second call adds to the first: the log line below expects `ring` next to the process and
  // the worker's name.
  setupErrorHandlingContext({ ring: 3 });
  const error = new TypeError('Failed to fetch');
  // In this production setting the empty tag is dropped without an error, so that `service_name`
  // alone reaches counters, log and crash reporter.
  reportFatalError(error, 'Search is gone', { service_name: 'search', empty: '' });
  const { counters, lines } = await takeTelemetry();

  const origin = { app: 'pelloc', process: 'worker', workerName: 'search' };
  const tags = { service_name: 'search' };
  const serialized = expect.objectContaining({ name: 'TypeError', message: 'Failed to fetch' });
  // The failure counter gets only application, process and the caller's tags, while the crash
  // counter gets the worker's name and path but not those tags.
  expect(counters).toEqual([
    {
      metric: { ns: 'error_handling', name: 'fatal' },
      value: 1,
      tags: { app: 'pelloc', process: 'worker', ...tags },
    },
    {
      metric: { ns: 'crash_free_rate', name: 'crash' },
      value: 1,
      tags: { ...origin, path: 'none', firstCrashThisSession: true },
    },
  ]);
  // The crash is recorded before the error is logged, hence this order of the lines.
  expect(lines).toMatchObject([
    { message: 'Fatal error/Crash recorded', remote: true },
    {
      message: 'Fatal error',
      level: 'error',
      label: 'error-handling',
      remote: true,
      extra: [serialized, { ...origin, ring: 3, message: 'Search is gone', tags }],
    },
  ]);
  expect(captured).toEqual([
    ['error_handling_severity', 'fatal'],
    ['error_handling_source', 'error-handling'],
    ['service_name', 'search'],
    'error_handling_context',
    error,
  ]);
  const report = {
    severity: 'fatal',
    error: serialized,
    message: 'Search is gone',
    context: { ...origin, ring: 3 },
    timestamp: expect.any(Number),
  };
  // An exact match of the whole list, which holds only while no earlier test in this file has
  // emitted a report.
  expect(getRecentErrors()).toEqual([report]);
  expect(parentPort.postMessage.mock.calls).toEqual([
    [{ type: 'error:worker-to-main', workerName: 'search', error: report }],
  ]);
  // A real port clones what it is given and throws on functions. The context holds `parentPort`
  // with its `postMessage`, so this would fail if the channels were left in the report.
  expect(() => structuredClone(parentPort.postMessage.mock.lastCall)).not.toThrow();
});

test('errors of the main process reach every window that lives', async () => {
  // Shared by the destroyed window and the living one: a single recorded call shows that the
  // destroyed one was passed over.
  const send = vi.fn();
  const windowWith = (page: { send: typeof send } | undefined, isDestroyed = false) => ({
    page,
    isDestroyed: () => isDestroyed,
  });
  const broken = vi.fn(() => {
    throw new Error('crashed');
  });
  // The window that throws comes first, so the last one gets the report only if the failure of one
  // doesn't end the round.
  const windows = [
    windowWith({ send: broken }),
    windowWith({ send }, true),
    windowWith(undefined),
    windowWith({ send }),
  ];
  setupErrorHandlingContext({ process: 'main', openWindows: { all: () => windows } });
  // Without a client the capture fails. That is caught and logged, and the windows are still told
  // afterwards.
  setCrashReporterClient({ ...crashReporter, getClient: () => undefined });
  reportNonFatalError(new Error('no tray'));
  const { lines } = await takeTelemetry();

  expect(send.mock.calls).toEqual([
    ['error:main-to-renderer', expect.objectContaining({ severity: 'nonFatal' })],
  ]);
  expect(lines.map(({ message }) => message)).toEqual([
    'Non-fatal error',
    'Failed to report an error to the crash reporter',
    'Failed to send error to renderer',
  ]);
});

test('a page shows its own errors', () => {
  setupErrorHandlingContext({ process: 'renderer', path: '/chat' });
  const store = getDefaultStore();
  const shown = () =>
    [currentFatalReport, currentNonFatalReport].map((report) => store.get(report)?.error.message);
  // Earlier tests have left reports in the list, so only the difference from this count means
  // anything.
  const known = getRecentErrors().length;

  // A silent report is still recorded but skips `emitErrorReport`, so it reaches neither the two
  // stores nor the recent errors.
  reportNonFatalErrorSilently(new Error('silent'));
  expect([...shown(), getRecentErrors().length]).toEqual([undefined, undefined, known]);
  reportLogOnlyError(new Error('for developers'));
  expect(shown()).toEqual([undefined, undefined]);
  reportNonFatalError(new Error('notice'));
  reportFatalError(new Error('the end'));
  expect(shown()).toEqual(['the end', 'notice']);

  // In development a log-only error is shown as well. It takes the place of 'notice' in the
  // non-fatal store and leaves the fatal one alone.
  setEnvironmentContext({ ...environment, environment: 'development' });
  reportLogOnlyError(new Error('for developers'));
  expect(shown()).toEqual(['the end', 'for developers']);
});

test('developers learn of empty tags before anything is recorded', async () => {
  setEnvironmentContext({ ...environment, buildChannel: 'development' });
  // The tags are checked before the first counter, so the call throws with nothing counted, logged
  // or captured. The message names `b`, the first empty tag; `a` is filled and passes.
  expect(() => reportFatalError(new Error('x'), undefined, { a: 1, b: '' })).toThrow(
    'Invalid empty tag provided to error handling: b',
  );
  const { counters, lines } = await takeTelemetry();
  expect([counters, lines, captured]).toEqual([[], [], []]);
});

test('the mesh reports its troubles, too', async () => {
  setupErrorHandlingContext({ process: 'renderer' });
  provide('pelloc-worker-health', {} as never, { dependencies: [] });
  const [here, there] = createPortPair();
  // Detaches the port when the test ends, even if an expectation fails.
  using _link = { [Symbol.dispose]: attachPort(here) };
  there.start();
  there.postMessage('no message of the mesh');
  const { lines } = await takeTelemetry();

  // Both come by routes that `setupErrorHandlingContext` lays: the reporters attached to the
  // runtime, and the hook for invalid messages.
  expect(lines).toMatchObject([
    { message: 'LogOnly error' },
    { label: 'discovery', message: 'Invalid discovery message filtered out', remote: true },
  ]);
});

test('whatever was thrown can be reported', () => {
  const error = new Error('as it is');
  // An error comes back as the same object, so its stack and identity are kept.
  expect(ensureErrorObject(error)).toBe(error);
  const made = ensureErrorObject(404);
  expect(made.message).toBe('404');
  // The helper keeps itself out of the stack of an error it makes.
  expect(made.stack).not.toContain('ensureErrorObject');
});
