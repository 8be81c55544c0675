/*
 * Checks the texts for times, lengths and file extensions against a clock that stands at noon,
 * local time, on January 14, 2027. Inputs are offsets from that moment, and the expected texts are
 * the English wording, so a changed translation fails here too.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import type { ShownResult } from '../shown-result.ts';
import { formatMediaTimestamp, formatTimeSpan } from './clock-times.ts';
import {
  type EventTimes,
  formatCalendarSubtitle,
  formatEventRelativeDuration,
  formatTimeToEvent,
} from './event-times.ts';
import { getUrlExtension } from './result-paths.ts';
import { formatDateAtTime, formatResultUpdated, formatUpdatedAgo } from './update-times.ts';

const minute = 60_000;
const hour = 60 * minute;
/** Noon here, whatever the time zone of the machine. */
const now = new Date(2027, 0, 14, 12).getTime();

beforeEach(() => {
  // Only `Date` is replaced; timers such as `setTimeout` keep running for real.
  vi.useFakeTimers({ now, toFake: ['Date'] });
});
afterEach(() => {
  vi.useRealTimers();
});

const at = (start: number, end: number): EventTimes => ({
  startTime: now + start,
  endTime: now + end,
});

// At exactly 60 minutes the text stays in minutes, and one minute more switches to hours. The
// event that began 30 seconds ago and is already over still counts as just started, because that
// check comes before the one for the end. The all-day row passes in any time zone, since midnight
// in UTC is first moved to midnight here.
it.each<[string, EventTimes, string]>([
  ['soon', at(25 * minute, 55 * minute), '12:25pm - 12:55pm · In 25 min'],
  ['for an hour', at(-60 * minute, hour), '11:00am - 1:00pm · 60 min ago'],
  ['for more than an hour', at(-61 * minute, hour), '10:59am - 1:00pm · 1 hour 1 min ago'],
  ['for hours', at(-2 * hour, hour), '10:00am - 1:00pm · 2 hours ago'],
  ['just begun and over', at(-30_000, -10_000), '11:59am - 11:59am · Just started'],
  ['over', at(-4 * hour, -3 * hour), '8:00am - 9:00am · 3 hours ago'],
  ['later today', at(3.5 * hour, 4 * hour), '3:30pm - 4:00pm · In 3 hr'],
  ['tomorrow', at(20 * hour, 21 * hour), '8:00am - 9:00am · Tomorrow'],
  ['without times', { startTime: 0 }, ''],
  ['without times, all day', { isAllDay: true }, 'All day'],
  [
    'all day today, as midnight in UTC',
    { isAllDay: true, startTime: Date.UTC(2027, 0, 14), endTime: Date.UTC(2027, 0, 15) },
    'All day · Now',
  ],
])('an event %s', (_, event, text) => {
  expect(formatCalendarSubtitle(event)).toBe(text);
});

it('half a minute before an event is a minute in one text and less than one in the other', () => {
  // Zero minutes are raised to 1 for upcoming events.
  expect(formatEventRelativeDuration('upcoming', 0, 0)).toBe('in 1 min');
  expect(formatTimeToEvent(now + 30_000, now + hour)).toBe('In less than a minute');
});

it('times of results', () => {
  const changed: ShownResult = { uuid: '1', title: 'Plan', providerUpdateAtMs: now - 5 * minute };
  const author = { email: 'ann@example.com' };
  const byAnn = { ...changed, filteredModifier: { author, modifiedAtMs: now - 2 * hour } };
  const folder = {
    ...changed,
    recordType: { '.tag': 'vesk_desktop_local_file' },
    desktopLocalFileMetadata: { type: 'folder', itemTypes: ['public.folder'], pathSegments: [] },
  };
  // The change two hours ago by the filtered person wins over the later one by anyone, and a
  // folder gets no text although it has a time.
  expect([changed, byAnn, folder].map(formatResultUpdated)).toEqual([
    'Updated 5 minutes ago',
    'Updated 2 hours ago',
    undefined,
  ]);
  expect(formatUpdatedAgo(now - 40 * 24 * hour, true)).toBe('Dec 5, 2026');
  expect(formatUpdatedAgo(0)).toBe('');
  expect(formatDateAtTime(now - 3 * hour)).toBe('Today at 9:00am');
  // Half a day ago, but on another day.
  expect(formatDateAtTime(now - 12.5 * hour)).toBe('Jan 13, 2027 at 11:30pm');
});

it('lengths of time', () => {
  // 26 hours lose their whole day and show as 2.
  const spans = [65, 3725, 26 * 3600].map((seconds) => formatTimeSpan(0, seconds * 1000));
  expect(spans).toEqual(['01:05', '01:02:05', '02:00:00']);
  expect([5, 65, 3725].map(formatMediaTimestamp)).toEqual(['0:05', '1:05', '1:02:05']);
});

// A last dot at index 0 or 1, or none at all, gives "folder"; in "a.b" it is at index 1.
it.each([
  ['report.final.pdf', 'pdf'],
  ['a.b', 'folder'],
  ['/home/ann/notes', 'folder'],
  [null, undefined],
])('the extension of %s is %s', (url, extension) => {
  expect(getUrlExtension({ uuid: '1', title: '', url })).toBe(extension);
});
