/*
 * Checks the waiting from the inside out: the request counter alone, then the joined state of the
 * page, then the measurement built on it. The first test runs on fake time, while the others wait
 * for real events and timers of a browser page.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { NetworkIdleObservable } from './network-idle.ts';
import { onTTVC } from './on-ttvc.ts';
import { AjaxIdleObservable } from './pending-work.ts';

// Runs after a failed test too, so fake time can't leak into the tests that really wait.
afterEach(() => vi.useRealTimers());

test('requests are busy until the last one is answered, or nobody waits any more', () => {
  vi.useFakeTimers();
  const requests = new AjaxIdleObservable();
  const states: string[] = [];
  requests.subscribe((state) => states.push(state));
  requests.increment();
  requests.increment();
  requests.decrement();
  requests.decrement();
  expect(states).toEqual(['BUSY', 'IDLE']);
  requests.increment();
  // Reaches the full waiting time, so the open request is dropped, the flag set and idle told
  // without any `decrement`.
  vi.advanceTimersByTime(60_000);
  expect(states).toEqual(['BUSY', 'IDLE', 'BUSY', 'IDLE']);
  expect([requests.pendingRequests, requests.didNetworkTimeOut]).toEqual([0, true]);
});

test('requests tell nothing while something else is still being loaded', async () => {
  const network = new NetworkIdleObservable();
  const states: string[] = [];
  network.subscribe((state) => states.push(state));
  const unwatch = network.watchPage();
  const image = new Image();
  // The time in the name keeps an earlier answer from being reused, so the image is still loading
  // when it is added.
  image.src = `/no-picture-${Date.now()}.png`;
  document.body.append(image);
  await vi.waitFor(() => expect(states.at(-1)).toBe('IDLE'));
  network.incrementAjaxCount();
  network.decrementAjaxCount();
  expect(states).toEqual(['BUSY', 'IDLE', 'BUSY', 'IDLE']);
  unwatch();
  image.remove();
});

test('a page is complete with the last change that is seen', async () => {
  const told = vi.fn();
  onTTVC(told);
  document.body.append('Now it is here');
  await vi.waitFor(() => expect(told).toHaveBeenCalledOnce());
  expect(told.mock.calls[0]?.[0].detail).toEqual({
    navigationType: 'script',
    didNetworkTimeOut: false,
  });
});
