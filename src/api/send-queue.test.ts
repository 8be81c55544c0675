/*
 * Runs a `SendQueue` against a mocked `send` and fake timers, so minutes of waiting pass at once.
 * What the mock resolves or rejects with plays the cloud's answer, and the keys it was called with
 * show what was sent and in which order.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { ApiResponseError } from './api-response-error.ts';
import { SendQueue } from './send-queue.ts';

const send = vi.fn<(key: string) => Promise<void>>();
let queue: SendQueue;

beforeEach(() => {
  vi.useFakeTimers();
  send.mockReset().mockResolvedValue();
  queue = new SendQueue(send);
});
afterEach(() => {
  // Comes before the real timers return, because a retry that still waits was set on the fake
  // clock.
  queue.clear();
  vi.useRealTimers();
});

const offline = new Error('offline');
const sentKeys = () => send.mock.calls.map(([key]) => key);

test('ten changes during the first call cost two calls, and others don’t wait for them', async () => {
  const first = Promise.withResolvers<void>();
  // Holds the first call open, so the later changes of 'a' have to share the one call after it.
  send.mockReturnValueOnce(first.promise);
  for (let change = 0; change < 10; change += 1) queue.add('a');
  await vi.advanceTimersByTimeAsync(0);
  queue.add('a');
  queue.add('b');
  const last = queue.send('a');
  await vi.advanceTimersByTimeAsync(0);
  expect(sentKeys()).toEqual(['a', 'b']);
  first.resolve();
  await last;
  expect(sentKeys()).toEqual(['a', 'b', 'a']);
  expect(await queue.sendAll()).toEqual([]);
});

test('what fails is sent until the cloud is back, and at once when it answers somebody else', async () => {
  // A plain error is no refusal, so 'a' and 'b' are marked as failed and the timer sends them
  // again.
  send.mockRejectedValue(offline);
  await expect(queue.send('a')).rejects.toThrow(offline);
  queue.add('b');
  await vi.advanceTimersByTimeAsync(120_000);
  const tries = send.mock.calls.length;
  expect(tries).toBeGreaterThan(6);
  expect(tries).toBeLessThan(40);
  expect(await queue.sendAll()).toEqual(['a', 'b']);

  send.mockReset().mockResolvedValue();
  // The success of 'c' sends 'a' and 'b' again without waiting for the timer, so advancing by 0 ms
  // is enough.
  await queue.send('c');
  await vi.advanceTimersByTimeAsync(0);
  expect(sentKeys().toSorted()).toEqual(['a', 'b', 'c']);
  expect(await queue.sendAll()).toEqual([]);
});

test('what the cloud refuses waits for the next change, and counts as unsent', async () => {
  // Status 403 counts as a refusal and sets no timer: two minutes bring one call. `sendAll` tries
  // it once more and still reports it.
  send.mockRejectedValue(new ApiResponseError('save', 403, {}));
  queue.add('a');
  await vi.advanceTimersByTimeAsync(120_000);
  expect(send).toHaveBeenCalledOnce();
  expect(await queue.sendAll()).toEqual(['a']);
  queue.clear();
  expect(await queue.sendAll()).toEqual([]);
});
