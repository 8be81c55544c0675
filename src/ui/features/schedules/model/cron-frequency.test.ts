/*
 * Checks the translation between cron texts and the frequencies that pages show, in both
 * directions. Tables feed texts through the reader, first those whose result doesn't depend on the
 * machine's zone, then those that count in UTC, under a mocked offset. The last tests write a
 * frequency and read it back, which has to give the same value.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { parseScheduleFrequency, toCronSchedule } from './cron-frequency.ts';
import type { ScheduleFrequency } from './schedule.ts';

afterEach(() => vi.restoreAllMocks());

const none = { kind: 'none' };
const every = (minutes: number) => ({ kind: 'every_n_minutes', minutes });

test.each([
  ['@every 1h', { kind: 'hourly' }],
  ['@every 60m', every(60)],
  ['@every 30m', every(30)],
  ['@every 2h', every(120)],
  ['@every 29m', none],
  ['@every 0h', none],
  ['@yearly', none],
  ['0 * * * *', { kind: 'hourly' }],
  ['0 * * * 1', none],
  [
    'CRON_TZ=Asia/Tokyo 0 9 * * 5,1',
    { kind: 'weekly', daysOfWeek: [5, 1], hourOfDay: 9, timeZone: 'Asia/Tokyo' },
  ],
  ['TZ=UTC 0 9 * * *', { kind: 'daily', hourOfDay: 9, timeZone: 'UTC' }],
  ['*/5 9 * * *', none],
  ['0 9 1 * *', none],
  ['0 24 * * *', none],
  ['0 9 * * 7', none],
  ['0 9 * * 1-5', none],
  ['0 9 * * 1,', none],
  ['0 0 9 * * *', none],
  ['', none],
])('%s reads as %j', (cron_expression, expected) => {
  expect(parseScheduleFrequency({ cron_expression })).toEqual(expected);
});

// The offset has the sign of getTimezoneOffset: negative east of UTC. At -120, 23:00 UTC is 1:00
// on the next day, so Saturday and Sunday (6,0) become Sunday and Monday (0,1). At 480, Sunday
// midnight falls on Saturday at 16:00.
test.each([
  [-120, '0 23 * * 6,0', { kind: 'weekly', daysOfWeek: [0, 1], hourOfDay: 1 }],
  [480, '@weekly', { kind: 'weekly', daysOfWeek: [6], hourOfDay: 16 }],
  [480, '@daily', { kind: 'daily', hourOfDay: 16 }],
  // Half past two in the afternoon is no whole hour.
  [-330, '0 9 * * *', none],
])('%i minutes from UTC, %s reads as %j', (offset, cron_expression, expected) => {
  vi.spyOn(Date.prototype, 'getTimezoneOffset').mockReturnValue(offset);
  expect(parseScheduleFrequency({ cron_expression })).toEqual(expected);
});

test.each<ScheduleFrequency>([
  { kind: 'none' },
  { kind: 'hourly' },
  { kind: 'every_n_minutes', minutes: 60 },
  { kind: 'weekly', daysOfWeek: [3, 1], hourOfDay: 23, timeZone: 'UTC' },
  { kind: 'daily', hourOfDay: 9, timeZone: 'Asia/Tokyo' },
])('%j is read as it was written', (frequency) => {
  expect(parseScheduleFrequency(toCronSchedule(frequency))).toEqual(frequency);
});

// Without a zone, the writer puts in that of the machine, so what is read back has one more field
// than what was written.
test('a time that the user chooses counts by their own clocks', () => {
  const { timeZone } = Intl.DateTimeFormat().resolvedOptions();
  const frequency = { kind: 'daily', hourOfDay: 0 } as const;
  expect(parseScheduleFrequency(toCronSchedule(frequency))).toEqual({ ...frequency, timeZone });
});
