/*
 * Checks when `batchedIntervalFunc` hands over what it collected: after its interval, at once with
 * `flush`, and when a page changes its visibility. The module looks for `document` as it loads, so
 * each test imports it anew after its set-up, and `vi.resetModules` drops the loaded copy between
 * tests.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';

beforeEach(() => vi.useFakeTimers());
afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
  vi.resetModules();
});

test('items travel together, and at once when asked', async () => {
  const { batchedIntervalFunc } = await import('./batched-interval.ts');
  const batches: unknown[] = [];
  const add = batchedIntervalFunc<string>((items, flush) => batches.push([items, flush]), 1000);

  add('a');
  vi.advanceTimersByTime(999);
  add('b');
  expect(batches).toEqual([]);
  vi.advanceTimersByTime(1);
  expect(batches.splice(0)).toEqual([[['a', 'b'], undefined]]);
  // The timer doesn't repeat: without a new item nothing is handed over, not even an empty batch.
  vi.advanceTimersByTime(5000);
  expect(batches).toEqual([]);

  add('c');
  add('d', true);
  // A flush calls back even with nothing waiting, hence the empty second batch.
  add(undefined, true);
  expect(batches.splice(0)).toEqual([
    [['c', 'd'], true],
    [[], true],
  ]);
  add('e');
  vi.advanceTimersByTime(1000);
  expect(batches).toEqual([[['e'], undefined]]);
});

test('a page that is shown or hidden hands over all batches', async () => {
  const document = new EventTarget();
  vi.stubGlobal('document', document);
  const { batchedIntervalFunc } = await import('./batched-interval.ts');
  const received: string[] = [];
  const adders = [1, 2].map(() =>
    batchedIntervalFunc<string>((items) => received.push(...items), 1000),
  );
  for (const add of adders) add('waiting');

  document.dispatchEvent(new Event('visibilitychange'));

  expect(received).toEqual(['waiting', 'waiting']);
});
