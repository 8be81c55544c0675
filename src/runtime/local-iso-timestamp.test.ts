/*
 * Checks the local time and its signed distance from UTC against a frozen clock and a mocked zone,
 * whatever zone the machine has.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { localIsoTimestamp } from './local-iso-timestamp.ts';

afterEach(() => {
  vi.useRealTimers();
  vi.restoreAllMocks();
});

// Minutes are negative east of UTC: -330 becomes +05:30 and moves 23:05 to 04:35 of the next day.
test.each([
  ['London', 0, '2027-01-31T23:05:09.007+00:00'],
  ['Kolkata', -330, '2027-02-01T04:35:09.007+05:30'],
  ["St. John's", 210, '2027-01-31T19:35:09.007-03:30'],
])('in %s', (_, minutesToUtc, text) => {
  vi.useFakeTimers({ now: new Date('2027-01-31T23:05:09.007Z') });
  vi.spyOn(Date.prototype, 'getTimezoneOffset').mockReturnValue(minutesToUtc);
  expect(localIsoTimestamp()).toBe(text);
});
