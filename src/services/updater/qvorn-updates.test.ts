/*
 * Feeds events by hand into QvornUpdates and looks at what reaches the user, when the application
 * is told to quit, and which metric an error counts as. The updater is the absent one with its
 * event stream replaced, so its calls do nothing.
 */
import { Subject } from 'rxjs';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { collectTelemetry } from '#runtime/test-telemetry.ts';
import { absentQvornUpdater, type QvornEvent } from './qvorn-updater.ts';
import { QvornUpdates } from './qvorn-updates.ts';

const takeTelemetry = collectTelemetry();

beforeEach(() => {
  // Fakes the date alone: setImmediate and the timers of waitFor have to keep running.
  vi.useFakeTimers({ toFake: ['Date'] });
});
afterEach(() => {
  vi.useRealTimers();
});

/**
 * An idle time of 0 stands for a user who is active right now.
 */
function start(idleMs = 0) {
  const events$ = new Subject<QvornEvent>();
  const notify = vi.fn();
  const quitForInstall = vi.fn();
  const updates = new QvornUpdates({
    updater: { ...absentQvornUpdater, events$ },
    notify,
    linkUpdater: async () => {},
    getTimeSinceActiveMs: async () => idleMs,
    idleThresholdMs: 1000,
    longestBlockMs: 5000,
    reportInstallFailure: () => {},
    quitForInstall,
  });
  return { updates, notify, quitForInstall, emit: (event: QvornEvent) => events$.next(event) };
}

test('users hear of the checks that they asked for, and of no others', async () => {
  const { updates, notify, emit } = start();
  emit({ type: 'checking-for-updates' });
  expect(notify).not.toHaveBeenCalled();
  await updates.checkManually();
  emit({ type: 'checking-for-updates' });
  emit({ type: 'no-update' });
  // 'no-update' has ended the manual check, so this one has to stay silent.
  emit({ type: 'checking-for-updates' });
  expect(notify.mock.calls.flat()).toEqual([
    'update-check-starting',
    'checking-for-update',
    'update-not-available',
  ]);
});

test('an active user puts an update off, but not for ever', async () => {
  const { quitForInstall, emit } = start();
  const signal = async () => {
    emit({ type: 'flush-and-terminate', isBackground: true });
    // Lets the awaited idle time arrive, and the decision after it fall.
    await new Promise(setImmediate);
  };
  await signal();
  // The first signal started the clock. After 4999 ms the limit of 5000 still blocks; one more
  // millisecond reaches it.
  vi.setSystemTime(Date.now() + 4999);
  await signal();
  expect(quitForInstall).not.toHaveBeenCalled();
  vi.setSystemTime(Date.now() + 1);
  await signal();
  expect(quitForInstall).toHaveBeenCalledOnce();

  // Idle for exactly the threshold of 1000 ms is enough to quit at the first signal.
  const unused = start(1000);
  unused.emit({ type: 'flush-and-terminate', isBackground: true });
  await vi.waitFor(() => expect(unused.quitForInstall).toHaveBeenCalledOnce(), 20_000);
});

test.each([
  ['UpdateError', '', 'update-error'],
  ['PromotionError', 'failed: -60006', 'promotion-cancelled'],
  ['PromotionError', 'failed: -1', 'promotion-error'],
  ['TypeError', '', 'unknown-error'],
])('%s "%s" counts as %s', async (name, message, metric) => {
  // Empties the counters, so that those read below come from this error.
  await takeTelemetry();
  start().emit({ type: 'error', error: Object.assign(new Error(message), { name }) });
  const { counters } = await takeTelemetry();
  expect(counters.map((counter) => counter.metric.name)).toEqual([metric]);
});
