import { afterEach, expect, test, vi } from 'vitest';
import { localIsoTimestamp } from './local-iso-timestamp.ts';

afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllEnvs();
});

test.each([
  ['UTC', '2027-01-31T23:05:09.007+00:00'],
  ['Asia/Kolkata', '2027-02-01T04:35:09.007+05:30'],
  ['America/St_Johns', '2027-01-31T19:35:09.007-03:30'],
])('in %s', (zone, text) => {
  vi.stubEnv('TZ', zone);
  vi.useFakeTimers({ now: new Date('2027-01-31T23:05:09.007Z') });
  expect(localIsoTimestamp()).toBe(text);
});
