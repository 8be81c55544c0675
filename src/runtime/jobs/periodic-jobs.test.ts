/*
 * Checks when registered jobs run and which status they then show. Fake timers stand in for the
 * clock, so advancing them by some milliseconds fires just the runs due in that span and lets
 * their promises settle. The interval overrides are put into the environment ahead of the imports,
 * because the module that holds them parses its setting once, when it loads.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';

// Before the settings are read.
vi.hoisted(() => vi.stubEnv('VESK_JOB_INTERVALS', 'quick=10, never=0'));

import {
  getPeriodicJobStatuses,
  registerPeriodicJob,
  unregisterPeriodicJob,
} from './periodic-jobs.ts';

/**
 * Asks again on each call, so it shows the status of that moment, or undefined for a job that
 * isn't registered.
 */
const status = (name: string) => getPeriodicJobStatuses().get(name);

beforeEach(() => {
  vi.useFakeTimers();
});

// Failure counts outlive this cleanup, as unregistering drops only the schedule and the status. A
// test that counts failures needs a job name that no other test has let fail.
afterEach(() => {
  for (const name of getPeriodicJobStatuses().keys()) unregisterPeriodicJob(name);
  vi.useRealTimers();
});

test('a job runs at its interval, until it is unregistered', async () => {
  const early = vi.fn(async () => {});
  const late = vi.fn(async () => {});
  registerPeriodicJob('early', 1000, true, early);
  registerPeriodicJob('late', 1000, false, late);
  expect(status('late')).toBe('operational');
  await vi.advanceTimersByTimeAsync(999);
  expect([early, late].map((job) => job.mock.calls.length)).toEqual([1, 0]);
  // Now at 2000 ms: "early" ran at 0, 1000 and 2000, "late" at 1000 and 2000.
  await vi.advanceTimersByTimeAsync(1001);
  expect([early, late].map((job) => job.mock.calls.length)).toEqual([3, 2]);

  unregisterPeriodicJob('early');
  unregisterPeriodicJob('unknown');
  await vi.advanceTimersByTimeAsync(1000);
  expect([early, late].map((job) => job.mock.calls.length)).toEqual([3, 3]);
  expect(status('early')).toBeUndefined();
});

test('failures show in the status, also after the job was registered again', async () => {
  let isFailing = true;
  const job = async () => {
    if (isFailing) throw new Error('offline');
  };
  const runOnce = async () => {
    await vi.advanceTimersByTimeAsync(1000);
    return status('sync');
  };
  registerPeriodicJob('sync', 1000, false, job);
  const early = [await runOnce(), await runOnce(), await runOnce(), await runOnce()];
  expect(early).toEqual(['degraded', 'degraded', 'degraded', 'degraded']);
  // Registering sets the status to "operational" but keeps the count of four, so the next failure
  // is the fifth in a row and means "outage".
  registerPeriodicJob('sync', 1000, false, job);
  expect([await runOnce(), await runOnce()]).toEqual(['outage', 'outage']);
  isFailing = false;
  expect(await runOnce()).toBe('operational');
  // The success before set the count back to 0, so this failure is the first again.
  isFailing = true;
  expect(await runOnce()).toBe('degraded');
});

test('a run that hangs fails after a while, unless it has no time limit', async () => {
  const hang = () => new Promise(() => {});
  const limited = vi.fn(hang);
  const unlimited = vi.fn(hang);
  registerPeriodicJob('limited', 1000, true, limited);
  registerPeriodicJob('unlimited', 1000, true, unlimited, false);
  // The ticks at 1000 and 2000 ms are dropped for "limited", whose first run still hangs.
  await vi.advanceTimersByTimeAsync(2500);
  expect(limited).toHaveBeenCalledOnce();
  await vi.advanceTimersByTimeAsync(10_000);
  expect(status('limited')).toBe('degraded');
  expect(limited.mock.calls.length).toBeGreaterThan(1);
  // Its runs never end, so no result is recorded. They start side by side at 0, 1000 and so on up
  // to 12,000 ms, which makes 13.
  expect(status('unlimited')).toBe('operational');
  expect(unlimited).toHaveBeenCalledTimes(13);
});

test('developers can change the interval of a job or leave it out', async () => {
  const quick = vi.fn(async () => {});
  const never = vi.fn(async () => {});
  registerPeriodicJob('quick', 1000, false, quick);
  registerPeriodicJob('never', 1000, true, never);
  await vi.advanceTimersByTimeAsync(100);
  // The override of 10 ms replaces the 1000: runs at 10, 20 and so on up to 100.
  expect(quick).toHaveBeenCalledTimes(10);
  expect(never).not.toHaveBeenCalled();
  // An override of 0 returns before anything is stored, so there is no status either.
  expect(status('never')).toBeUndefined();
});
