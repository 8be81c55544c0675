/*
 * Runs the timer on a fake clock and checks that it tells of an absence once, and not at all when
 * the window has the focus or is gone as the time runs out.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { InactivityTimer, inactivityTimeMs } from './inactivity-timer.ts';
import { FakeHost, FakeWindow } from './testing/fake-host.ts';

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

test('tells once when the user stays away', async () => {
  const onInactivity = vi.fn();
  const window = new FakeWindow(new FakeHost(), {});
  const timer = new InactivityTimer(window, onInactivity);
  expect(timer.getTimeSinceActiveMs()).toBe(0);

  timer.start();
  vi.advanceTimersByTime(inactivityTimeMs - 1);
  // Starting again begins the wait anew: almost twice the limit passes in all, yet nothing is
  // told.
  timer.start();
  vi.advanceTimersByTime(inactivityTimeMs - 1);
  expect(onInactivity).not.toHaveBeenCalled();
  expect(timer.getTimeSinceActiveMs()).toBe(inactivityTimeMs - 1);
  // Passes the limit more than once to show that the timer doesn't repeat.
  vi.advanceTimersByTime(2 * inactivityTimeMs);
  expect(onInactivity).toHaveBeenCalledOnce();

  timer.start();
  // The focus is back when the time is up, so the callback isn't called.
  await window.focus();
  vi.advanceTimersByTime(inactivityTimeMs);
  await window.blur();
  timer.start();
  window.destroy();
  vi.advanceTimersByTime(inactivityTimeMs);
  expect(onInactivity).toHaveBeenCalledOnce();
  // The timer found its window destroyed and stopped itself, which resets the time to 0.
  expect(timer.getTimeSinceActiveMs()).toBe(0);
});
