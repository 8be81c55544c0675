/*
 * Checks the made-up calendars: that each sample user's week has enough in it to show, that
 * colleagues see a shared meeting alike, and that clock times become the right moments in
 * different time zones. The dates are fixed, so the results don't depend on the day of the run.
 */
import { expect, it } from 'vitest';
import { sampleUsers } from '../sample-team.ts';
import { eventsOf } from './events.ts';
import { TimeZone } from './time-zone.ts';

const day = 24 * 60 * 60_000;
const monday = Date.parse('2026-03-23T00:00:00Z');

it.each(sampleUsers)('gives $givenName a lively week of their own', (user) => {
  const events = eventsOf(user, { start: monday, end: monday + 7 * day, timeZone: 'UTC' });
  for (let start = monday; start < monday + 7 * day; start += day) {
    const ofDay = events.filter((event) => event.start >= start && event.start < start + day);
    expect(ofDay.some(({ isAllDay }) => !isAllDay)).toBe(true);
  }
  const meetings = events.filter(({ isAllDay }) => !isAllDay);
  // Comparing neighbours is enough because the events are sorted by start. The last one is held
  // against Infinity and never overlaps.
  const overlaps = meetings.some((one, at) => one.end > (meetings[at + 1]?.start ?? Infinity));
  expect(overlaps).toBe(true);
  expect(events.some(({ isAllDay }) => isAllDay)).toBe(true);
  // Fewer series than meetings means that something repeats within the week.
  expect(new Set(meetings.map(({ seriesId }) => seriesId)).size).toBeLessThan(meetings.length);
  expect(meetings.some(({ guests, meetingUrl }) => guests.length > 1 && meetingUrl)).toBe(true);
  // Asked for an hour, it tells of the same events as for a week.
  for (const event of meetings) {
    // A range of one second inside the meeting, so it has to be found by overlap, not by its
    // start.
    const range = { start: event.start + 1000, end: event.start + 2000, timeZone: 'UTC' };
    expect(eventsOf(user, range)).toContainEqual(event);
  }
});

it('has a project’s meeting at the same time and place for all who are there', () => {
  const reviews = sampleUsers.flatMap((user) =>
    eventsOf(user, { start: monday, end: monday + 7 * day, timeZone: 'UTC' })
      .filter(({ title }) => title === 'Northern Utilities weekly call')
      .map((event) => [event.start, event.meetingUrl]),
  );
  // With a single meeting, the next check would hold without proving anything.
  expect(reviews.length).toBeGreaterThan(1);
  // A Set compares arrays by identity, so they are turned into strings first.
  expect(new Set(reviews.map(String)).size).toBe(1);
});

it.each([
  ['Europe/Paris', '2026-03-28', '2026-03-28T08:15:00Z'],
  // The clocks were put forward in the night.
  ['Europe/Paris', '2026-03-29', '2026-03-29T07:15:00Z'],
  ['America/Los_Angeles', '2026-03-28', '2026-03-28T16:15:00Z'],
  ['Nowhere/At_all', '2026-03-28', '2026-03-28T09:15:00Z'],
])('knows when it is a quarter past nine in %s on %s', (zone, date, time) => {
  expect(new Date(new TimeZone(zone).at(date, 9 * 60 + 15)).toISOString()).toBe(
    time.replace('Z', '.000Z'),
  );
});
