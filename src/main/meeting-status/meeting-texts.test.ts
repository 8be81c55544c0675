/*
 * Checks the texts that meetings turn into at fixed moments: a table for the title, then one test
 * for the menu. The time is handed in as an argument, so no clock is replaced. Sample times are
 * local, as are the day borders that the menu draws.
 */
import { expect, test, vi } from 'vitest';
import type { Meeting } from './meeting.ts';
import { buildMenuItems } from './meeting-menu.ts';
import { describeMeetings } from './meeting-title.ts';

/** Local time on the 10th of March; hours may run into other days. */
const at = (hours: number, minutes = 0, seconds = 0) =>
  new Date(2026, 2, 10, hours, minutes, seconds).getTime();
const meeting = (title: string, startTime: number, endTime: number, allDay = false): Meeting => ({
  uuid: title,
  title,
  startTime,
  endTime,
  allDay,
});
/**
 * Spans the whole day, so it would count as running in each case that has it if all-day events
 * were not left out.
 */
const holiday = meeting('Holiday', at(0), at(24), true);
const review = meeting('Review', at(10), at(10, 30));

// At 10:29:40 the 20 seconds left round to 0 and are raised to 1. The workshop lasts 8 hours, over
// the limit of 6, so it gives way to a later meeting. 90 minutes are 1.5 hours, cut to 1. In the
// last case the emoji counts as one: 28 + 1 + 2 = 31, of which 29 stay before the ellipsis.
test.each<[string, Meeting[], number, string]>([
  ['never 0 minutes left', [holiday, review], at(10, 29, 40), 'Review · 1 min left'],
  [
    'one that runs before the next',
    [review, meeting('B', at(10, 10), at(11))],
    at(10, 5),
    'Review · 25 min left',
  ],
  [
    'a workshop behind the meetings of its day',
    [meeting('Workshop', at(9), at(17)), review],
    at(9, 30),
    'Review in 30 min',
  ],
  ['a workshop alone', [meeting('Workshop', at(9), at(17))], at(16), 'Workshop · 60 min left'],
  ['a private one', [meeting('', at(10), at(10, 30))], at(9, 55), 'Untitled in 5 min'],
  ['seconds before', [review], at(9, 59, 40), 'Review in 0 min'],
  ['nearly an hour before', [review], at(9, 0, 31), 'Review in 59 min'],
  ['90 minutes before', [review], at(8, 30), 'Review in 1 hr'],
  ['150 minutes before', [review], at(7, 30), 'Review in 2 hrs'],
  ['only past and all-day ones', [holiday, review], at(10, 31), ''],
  [
    '30 characters',
    [meeting('x'.repeat(30), at(11), at(12))],
    at(10, 50),
    `${'x'.repeat(30)} in 10 min`,
  ],
  [
    '31 characters',
    [meeting(`${'x'.repeat(28)}👩‍💻yz`, at(11), at(12))],
    at(10, 50),
    `${'x'.repeat(28)}👩‍💻… in 10 min`,
  ],
])('title: %s', (_, meetings, now, title) => {
  expect(describeMeetings(meetings, now)).toBe(title);
});

test('the menu has what is left of today, then tomorrow', () => {
  const join = vi.fn();
  const prepare = vi.fn();
  const list = (meetings: Meeting[], now: number) => {
    // A menu that is not empty must be exactly one submenu and a separator after it.
    const [first, last, ...others] = buildMenuItems(meetings, now, { join, prepare });
    if (first) expect([last, others]).toEqual([{ type: 'separator' }, []]);
    // Separators have no label and are listed by their type; the leading time is cut off.
    return first?.submenu?.map(({ type, label = type }) => label?.replace(/^\d.* - /, ''));
  };
  const meetings = [
    holiday,
    meeting('Late', at(-1), at(1)),
    meeting('Early', at(8), at(9)),
    meeting('Long', at(9), at(10)),
    meeting('Midnight', at(24), at(25)),
    meeting('In two days', at(48), at(49)),
  ];
  // Late began at 23:00 the day before and runs until 1:00, so at 0:30 it still comes first.
  expect(list(meetings, at(0, 30))?.[0]).toBe('Late');
  expect(list(meetings, at(9, 5))).toEqual(['Long', 'separator', 'Tomorrow', 'Midnight']);
  // With nothing left today, the separator and heading still come before tomorrow's entries.
  expect(list(meetings, at(11))).toEqual(['separator', 'Tomorrow', 'Midnight']);
  expect(list([holiday, meeting('In two days', at(48), at(49))], at(11))).toBeUndefined();

  const [menu] = buildMenuItems([review], at(9), { join, prepare });
  const [entry] = menu?.submenu ?? [];
  expect(entry?.label).toMatch(/^10:00.* - Review$/);
  // Clicks both entries; each action must get the meeting exactly once.
  for (const { click } of entry?.submenu ?? []) click?.();
  expect([join, prepare].map(({ mock }) => mock.calls)).toEqual([[[review]], [[review]]]);
});
