/*
 * Runs hand-built search hits through the display pipeline and checks which are dropped, joined or
 * reordered. The list cases compare whole arrays of titles or uuids, so a changed order fails just
 * as a missing event does. The remaining cases cover the cleaning of descriptions, titles and
 * attendee names.
 */
import { expect, test } from 'vitest';
import type { SearchHit } from '#api/records/search-hit.ts';
import { stripLeadingTitle } from './calendar-event.ts';
import { normalizeCalendarEventsForDisplay } from './shown-events.ts';

/**
 * Months count from zero, so this is a day in January; hour 24 rolls over to the next midnight.
 */
const at = (hour: number, minute = 0) => Date.UTC(2027, 0, 14, hour, minute);
/**
 * `more` is spread last, so it can replace the uuid that otherwise equals the title.
 */
const event = (title: string, start: number, end: number, more: SearchHit = {}): SearchHit => ({
  uuid: title,
  title,
  start_time: start,
  end_time: end,
  ...more,
});

test('what is shown of a calendar, and in which order', () => {
  const records = [
    event('Standup', at(8), at(8, 15)),
    event('Short standup', at(8), at(8, 10)),
    event('OOO', at(9), at(10)),
    event('Fair', at(11), at(19), { is_all_day: true }),
    event('OOO', at(0), at(24), { is_all_day: true }),
    event('office', at(0), at(24), { is_all_day: true }),
    event('Buy milk', at(8), at(9), { file_type_info: { id: 'task' } }),
    event('Open house', at(9), at(17)),
  ];
  const shown = normalizeCalendarEventsForDisplay(records)?.map(({ title, allDay }) => [
    title,
    allDay,
  ]);
  // Status titles match by exact text and only for whole days: lowercase "office" stays, the
  // all-day "OOO" goes, the one from 9 to 10 stays. Equal starts are ordered by end, 8:10 before
  // 8:15.
  expect(shown).toEqual([
    ['office', true],
    ['Fair', true],
    ['Short standup', false],
    ['Standup', false],
    ['OOO', false],
    ['Open house', false],
  ]);
  expect(normalizeCalendarEventsForDisplay(undefined)).toBeUndefined();
});

test('an event that is in two calendars is one, and what repeats is not', () => {
  const link = { conference_links: [{ link: 'https://meet.example/sync' }] };
  const records = [
    event('Sync', at(8), at(9), { id_3p: 'sync', uuid: 'a' }),
    event('Sync', at(8), at(9), { id_3p: 'sync', uuid: 'b', ...link }),
    event('Sync', at(8), at(9), { id_3p: 'sync of another app', uuid: 'c', ...link }),
    event('Other', at(8), at(9), link),
    event('Sync', at(10), at(11), { id_3p: 'sync', uuid: 'd', ...link }),
  ];
  const idsOf = (list: SearchHit[]) =>
    normalizeCalendarEventsForDisplay(list)?.map(({ uuid }) => uuid);
  // "b" matches "a" by id and "c" by title and link, and beats "a" because it has a link. "d" has
  // the same id, but its times differ and they are part of the compared name.
  expect(idsOf(records)).toEqual(['b', 'Other', 'd']);
  // "Other" and "b" start and end together, so the stable sort keeps their input order; which copy
  // survives doesn't depend on it.
  expect(idsOf(records.toReversed())).toEqual(['Other', 'b', 'd']);
});

test.each([
  ['Plan (v+1)', '## Plan (v+1)\nAgenda', 'Agenda'],
  ['Plan (v+1)', '<strong>Plan (v+1)</strong> Agenda', 'Agenda'],
  ['Plan', 'Planning', 'Planning'],
  ['', '# Agenda ', '# Agenda'],
])('the description of "%s" without its heading', (title, description, content) => {
  expect(stripLeadingTitle(title, description)).toBe(content);
});

test('titles and names say what their letters do', () => {
  // U+202E makes the text after it display right to left, so the first title would read as
  // "exe.png".
  const titles = ['\u202Egnp.exe\u202C', ' \u200b\u200e ', '👋 שלום'];
  const shown = normalizeCalendarEventsForDisplay(
    titles.map((title) => event(title, at(8), at(9))),
  );
  expect(shown?.map(({ title }) => title)).toEqual(['gnp.exe', '', '👋 שלום']);
  const attendees = [{ display_name: '\u202Eecila', email: 'a@b.example' }];
  const [call] = normalizeCalendarEventsForDisplay([{ title: 'Call', attendees }]) ?? [];
  expect(call?.attendees).toEqual([{ display_name: 'ecila', email: 'a@b.example' }]);
});
