/*
 * Checks guest summaries and whole-day ranges against their exact English texts. The ranges depend
 * on what today is, so that test fakes the clock at noon of a January 14.
 */
import { expect, test, vi } from 'vitest';
import { formatGuestSummary, formatMeetingTimeRange } from './event-texts.ts';

const named = (...names: string[]) => names.map((display_name) => ({ display_name }));

// With two unnamed guests a total of 3 wins, while a total of 0 gives way to the 2 that are
// listed.
test.each([
  [named('', ''), 3, '3 guests'],
  [named('', ''), 0, '2 guests'],
  [named('Maya Lindqvist'), 0, 'Maya L.'],
  [named('Maya Lindqvist', ''), 1, 'Maya L. and 1 other'],
  [named('Maya Lindqvist', 'Tomás Rivera'), 0, 'Maya L. and Tomás R.'],
  [named('Maya Lindqvist', 'Tomás Rivera'), 3, 'Maya L., Tomás R. and 1 other'],
  [named('Maya Lindqvist', 'Tomás Rivera', 'Mei'), 5, 'Maya L., Tomás R. and 3 others'],
])('guests %j of %i are "%s"', (attendees, total, summary) => {
  expect(formatGuestSummary(attendees, total)).toBe(summary);
});

test('whole days are named by the first and the last', () => {
  vi.useFakeTimers({ now: new Date(2027, 0, 14, 12) });
  // Months count from 0 and the second date is exclusive: [0, 14] to [0, 15] is January 14 alone.
  const days = (from: [number, number], to: [number, number]) =>
    formatMeetingTimeRange(+new Date(2027, ...from), +new Date(2027, ...to), true);
  expect(days([0, 14], [0, 15])).toBe('All-day, Today');
  expect(days([0, 16], [0, 17])).toBe('All-day, January 16');
  expect(days([0, 20], [0, 23])).toBe('All-day, January 20 - 22');
  // Today names no month, so the end has to name its own.
  expect(days([0, 14], [0, 17])).toBe('All-day, Today - January 16');
  expect(days([0, 30], [1, 2])).toBe('All-day, January 30 - February 1');
  vi.useRealTimers();
});
