/*
 * Checks the growth of the delays and the abort of a wait with real timers.
 */
import { expect, test } from 'vitest';
import { Backoff, retryWithBackoff } from './retry-with-backoff.ts';

test('waits longer from time to time, until it works', async () => {
  const delays: number[] = [];
  const answer = retryWithBackoff(
    async (attempt) => {
      if (attempt < 5) throw new Error('busy');
      return attempt;
    },
    {
      numAttempts: 5,
      backoff: new Backoff(1, 5),
      logError: (_failure, _attempt, _numAttempts, delayMs) => void delays.push(delayMs),
    },
  );
  expect(await answer).toBe(5);
  // 1 doubles to 2 and 4, then 8 is cut to the ceiling of 5. The fifth attempt succeeds and logs
  // nothing.
  expect(delays).toEqual([1, 2, 4, 5]);
});

test('the wait ends with its signal', async () => {
  const controller = new AbortController();
  const answer = retryWithBackoff(() => Promise.reject(new Error('busy')), {
    numAttempts: 2,
    backoff: new Backoff(3_600_000, 3_600_000),
    // Logging comes before the wait. The microtask puts the abort off until the wait has begun, so
    // its listener is tested and not the check at its start.
    logError: () => queueMicrotask(() => controller.abort(new Error('not needed'))),
    signal: controller.signal,
  });
  await expect(answer).rejects.toThrow('not needed');
});
