import { expect, test } from 'vitest';
import { nextTime } from './next-time.ts';

/** A Thursday; the clocks of Stockholm go forward on the 29th. */
const after = Date.parse('2026-03-26T08:30:00Z');

test.each([
  ['0 9 * * *', '2026-03-26T09:00:00Z'],
  ['0 8 * * *', '2026-03-27T08:00:00Z'],
  ['CRON_TZ=Europe/Stockholm 0 9 * * 1', '2026-03-30T07:00:00Z'],
  ['CRON_TZ=Europe/Stockholm 0 9 * * 5,6', '2026-03-27T08:00:00Z'],
  // Clocks skip these hours: there is no midnight on that day in Santiago.
  ['CRON_TZ=Europe/Stockholm 0 2 29 3 *', '2026-03-29T01:00:00Z'],
  ['CRON_TZ=America/Santiago 0 0 6 9 *', '2026-09-06T04:00:00Z'],
  ['0 17,9 * * *', '2026-03-26T09:00:00Z'],
  ['*/20 8-10 * * 1-5', '2026-03-26T08:40:00Z'],
  ['0 0 29 2 *', '2028-02-29T00:00:00Z'],
  ['@hourly', '2026-03-26T09:00:00Z'],
  ['@weekly', '2026-03-29T00:00:00Z'],
  ['@every 2h', '2026-03-26T10:30:00Z'],
])('%s comes next at %s', (rule, expected) => {
  expect(nextTime(rule, after)).toBe(Date.parse(expected));
});

test('what never comes has no time, and what is no rule is refused', () => {
  expect(nextTime('0 0 31 2 *', after)).toBeUndefined();
  for (const rule of ['', '0 24 * * *', '0 9 * *', '*/0 * * * *', '@never']) {
    expect(() => nextTime(rule, after), rule).toThrow('bad_schedule');
  }
});
