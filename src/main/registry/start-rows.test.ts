/*
 * Runs startPhases over small plans whose rows go only as far as a test lets them. The start
 * functions from createStarts note that they have begun, then hang until end or fail settles them,
 * so the list of events shows which row waits for which.
 */
import { expect, test } from 'vitest';
import { startCrashReporting } from '#runtime/errors/crash-reporting.ts';
import { setupErrorHandlingContext } from '#runtime/errors/report.ts';
import { type Phase, startPhases } from './start-rows.ts';

startCrashReporting();
setupErrorHandlingContext({ app: 'pelloc', process: 'main', openWindows: { all: () => [] } });

/**
 * Long enough not to matter in the first two tests, which settle their awaited rows by hand. The
 * last one passes 1 instead.
 */
const timeLimitMs = 60_000;

/** Starts when told, and keeps a list of what has begun and ended. */
function createStarts() {
  const events: string[] = [];
  const ends = new Map<string, PromiseWithResolvers<unknown>>();
  return {
    events,
    start: (name: string) => async () => {
      events.push(`${name} begins`);
      const end = Promise.withResolvers<unknown>();
      ends.set(name, end);
      const value = await end.promise;
      events.push(`${name} ends`);
      return value;
    },
    async end(name: string, value: unknown = name) {
      // The row may begin only some turns later. One that never begins makes the test fail here.
      await expect.poll(() => ends.has(name)).toBe(true);
      ends.get(name)?.resolve(value);
    },
    async fail(name: string) {
      await expect.poll(() => ends.has(name)).toBe(true);
      ends.get(name)?.reject(new Error(`${name} fails`));
    },
  };
}

test('groups run side by side, phases one after the other, and only awaited rows hold up', async () => {
  const { events, start, end } = createStarts();
  const phases: Phase<undefined>[] = [
    [
      [
        { service: 'settings', level: 'fatal', isAwaited: true, start: start('settings') },
        { service: 'logging', level: 'logOnly', start: start('logging') },
      ],
      [{ worker: 'auth', isAwaited: true, start: start('auth') }],
    ],
    [[{ service: 'sessions', level: 'nonFatal', start: start('sessions') }]],
  ];
  const starting = startPhases(phases, undefined, timeLimitMs);
  await end('auth');
  await end('settings');
  await starting;
  // auth ends while settings is still open, as their groups run together. logging has to wait for
  // settings above it, but sessions begins and startPhases resolves although logging hasn't ended.
  expect(events).toEqual([
    'settings begins',
    'auth begins',
    'auth ends',
    'settings ends',
    'logging begins',
    'sessions begins',
  ]);
});

test('without a fatal service there is no application, without others there is', async () => {
  const { events, start, end, fail } = createStarts();
  const row = { isAwaited: true } as const;
  const others: Phase<undefined>[] = [
    [[{ ...row, service: 'logging', level: 'logOnly', start: start('logging') }]],
    [
      [
        { service: 'sessions', level: 'nonFatal', needs: 'logging', start: start('sessions') },
        { service: 'onboarding', level: 'nonFatal', start: start('onboarding') },
      ],
    ],
  ];
  const starting = startPhases(others, undefined, timeLimitMs);
  await fail('logging');
  await starting;
  // It stands below sessions in the group: that it begins shows that a row left out doesn't stop
  // the next.
  await end('onboarding');
  expect(events).not.toContain('sessions begins');

  const fatal = startPhases(
    [[[{ ...row, service: 'settings', level: 'fatal', start: start('settings') }]]],
    undefined,
    timeLimitMs,
  );
  // Both run together, because fatal rejects only after fail. The expectation comes first so that
  // the rejection finds a handler.
  await Promise.all([expect(fatal).rejects.toThrow('settings fails'), fail('settings')]);
});

test('a service that hangs does not keep the user from beginning', async () => {
  const { events, start } = createStarts();
  const phases: Phase<undefined>[] = [
    [[{ service: 'logging', level: 'logOnly', isAwaited: true, start: start('logging') }]],
    [[{ service: 'sessions', level: 'nonFatal', start: start('sessions') }]],
  ];
  // Nobody ends logging, so only the limit of 1 ms lets the second phase begin.
  await startPhases(phases, undefined, 1);
  expect(events).toEqual(['logging begins', 'sessions begins']);
});
