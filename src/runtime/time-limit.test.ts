/*
 * Checks a promise raced against a timer, on a fake clock, so no test really waits.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { neverSettles, withTimeLimit } from './time-limit.ts';

beforeEach(() => {
  vi.useFakeTimers();
});

afterEach(() => {
  vi.useRealTimers();
});

test('what comes in time passes, and no timer is left', async () => {
  expect(await withTimeLimit(Promise.resolve(1), 500)).toBe(1);
  await expect(withTimeLimit(Promise.reject(new TypeError('broken')), 500)).rejects.toThrow(
    new TypeError('broken'),
  );
  // Covers both calls above: the timer has to go after a rejection too.
  expect(vi.getTimerCount()).toBe(0);
});

test('what takes longer fails', async () => {
  // The expectation is attached before the clock moves, so the rejection finds a handler when it
  // comes.
  const result = expect(withTimeLimit(neverSettles, 500)).rejects.toThrow(
    new Error('Time limit exceeded: timeoutMs=500'),
  );
  await vi.advanceTimersByTimeAsync(500);
  await result;
});
