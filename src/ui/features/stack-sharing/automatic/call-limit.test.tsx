/*
 * Uses up a day's calls under a faked date, then checks that the next one fails and that the count
 * starts again when the window ends.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { checkAutostackCallLimit, mostCallsInWindow } from './call-limit.ts';

beforeEach(() => {
  localStorage.clear();
  vi.useFakeTimers({ toFake: ['Date'], now: new Date(2027, 0, 5) });
  return () => vi.useRealTimers();
});

test('a day has a limited number of questions, whose count begins anew with the next one', async () => {
  for (let call = 0; call < mostCallsInWindow; call += 1) await checkAutostackCallLimit();
  vi.setSystemTime(new Date(2027, 0, 5, 23, 59));
  await expect(checkAutostackCallLimit()).rejects.toThrow('50/50 calls in 24h window');
  // Exactly 24 hours after the first call; the limit compares with >=, so this moment already
  // belongs to a new window.
  vi.setSystemTime(new Date(2027, 0, 6));
  await checkAutostackCallLimit();
  expect(JSON.parse(localStorage.getItem('autostackCalls') ?? '')).toEqual({
    callCount: 1,
    windowExpiresAt: new Date(2027, 0, 7).getTime(),
  });
});
