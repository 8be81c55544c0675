/*
 * Checks when a refresh is due and who wins when two claim it at once. The first part runs the
 * pure schedule check over a table of times. The second runs the real claim against an in-memory
 * store with a faked clock, so that the waiting time passes at once.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { startTestProcess } from '#runtime/test-process.ts';
import { requestRefreshLock, setRefreshLock } from './autostack-settings.ts';
import { type AutostackSchedule, isAutostackRefreshDue } from './autostack-types.ts';

const patiently = { timeout: 20_000 };

const at = (day: number, hour: number, minute = 0) =>
  new Date(2027, 0, day, hour, minute).getTime();
const hourly: AutostackSchedule = { kind: 'interval', minuteInterval: 60 };
const daily: AutostackSchedule = { kind: 'daily', hourOfDay: 9 };
/** The 4th is one. */
const mondays: AutostackSchedule = { kind: 'weekly', dayOfWeek: 1, hourOfDay: 9 };

// On Wednesday the 6th the latest Monday slot is (3 - 1 + 7) % 7 = 2 days back, the 4th at 9:00. A
// refresh on the 3rd is older than that and one on the 4th at 10:00 is not.
test.each<[AutostackSchedule, last: number | undefined, now: number, boolean]>([
  [hourly, at(4, 8, 1), at(4, 9), false],
  [hourly, at(4, 8), at(4, 9), true],
  [hourly, undefined, at(4, 9), true],
  [daily, 0, at(4, 8, 59), false],
  [daily, 0, at(4, 9), true],
  [daily, at(4, 9), at(4, 12), false],
  [mondays, 0, at(4, 8), false],
  [mondays, at(3, 9), at(6, 1), true],
  [mondays, at(4, 10), at(6, 1), false],
])('%o, last at %i, is due at %i: %s', (schedule, last, now, isDue) => {
  expect(isAutostackRefreshDue(schedule, last, now)).toBe(isDue);
});

beforeEach(() => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'Date'], now: at(5, 12) });
  return () => vi.useRealTimers();
});

test('of two that claim a refresh the last one gets it', async () => {
  using main = startTestProcess();
  const stored: Record<string, string> = {};
  main.provide('user-metadata', {
    getUserMetadata: async () => ({ ...stored }),
    setUserMetadata: async (values) => void Object.assign(stored, values),
  });
  // Writes version 1 and then waits. The other device's write makes it 2 with an old time, so the
  // second claim finds the refresh due and writes 3.
  const first = requestRefreshLock('TOPICAL');
  await vi.waitFor(() => expect(stored.VESK_AUTOSTACK_04).toContain('version'), patiently);
  // Another device, which has read the settings before.
  await setRefreshLock('TOPICAL', at(1, 0));
  const second = requestRefreshLock('TOPICAL');
  await vi.waitFor(
    () => expect(JSON.parse(JSON.parse(stored.VESK_AUTOSTACK_04 ?? '')).version).toBe(3),
    patiently,
  );
  await vi.advanceTimersByTimeAsync(10_000);
  // Both read version 3 after the wait, which matches just the second claim.
  expect(await Promise.all([first, second])).toEqual([false, true]);
  // The winner's time lies after this week's slot, so this returns without a wait.
  expect(await requestRefreshLock('TOPICAL')).toBe(false);
});
