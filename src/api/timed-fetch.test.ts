/*
 * Checks the time limit on a fake clock, both before the answer begins and after it.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { timedFetch } from './timed-fetch.ts';

beforeEach(() => vi.useFakeTimers());
afterEach(() => vi.useRealTimers());

test('an answer that does not begin in time fails as a time-out', async () => {
  const fetch = timedFetch(10_000, (_, init) => aborted(init?.signal));
  // Handled before the clock moves, so the rejection finds its handler. `String` joins the error's
  // name and message for the comparison.
  const failure = fetch('https://cloud.example').catch(String);
  vi.advanceTimersByTime(9_999);
  expect(vi.getTimerCount()).toBe(1);
  vi.advanceTimersByTime(1);
  expect(await failure).toBe('TimeoutError: The operation was aborted due to timeout');
});

test('once it has begun there is no limit, but the caller can still end it', async () => {
  const caller = new AbortController();
  let signal: AbortSignal | null | undefined;
  const fetch = timedFetch(10_000, async (_, init) => {
    signal = init?.signal;
    return new Response();
  });
  await fetch('https://cloud.example', { signal: caller.signal });
  // The timer was cleared when the answer came, so six times the limit passes without an abort.
  vi.advanceTimersByTime(60_000);
  expect(signal?.aborted).toBe(false);
  caller.abort('enough');
  expect(signal?.reason).toBe('enough');
});

/**
 * Never answers and fails only with the signal's reason. It listens for the event alone, so the
 * signal must not be aborted before the call.
 */
function aborted(signal?: AbortSignal | null): Promise<never> {
  return new Promise((_, reject) => {
    signal?.addEventListener('abort', () => reject(signal.reason));
  });
}
