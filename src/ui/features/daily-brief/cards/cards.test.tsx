/*
 * Checks the way of a brief from the JSON a model writes to the cards on the page: parsing and
 * normalizing, merging and deduplicating, and the calendar card that is built from events. The
 * card tests go through parseDailyBriefResponse, so they cover normalization too. The calendar
 * tests share one fixed evening as the current time, which keeps them independent of the day they
 * run on.
 */
import { expect, test } from 'vitest';
import type { CalendarEvent } from '#meeting-model/calendar-event.ts';
import { buildCalendarBriefCard, describeCalendarDay, eventsOfToday } from './calendar-card.ts';
import { dedupeSuggestedTasks, mergeDailyBriefCards } from './merge-cards.ts';
import { parseDailyBriefResponse } from './parse-cards.ts';

/**
 * The least that is accepted as a card: without a string id and type and a finite priority it
 * would be dropped. The given fields come last and so can replace these.
 */
const raw = (fields: Record<string, unknown>) => ({
  id: 'a',
  type: 'news',
  priority: 1,
  ...fields,
});
/**
 * Wraps the cards in chat_response, as a cloud answer may. Undefined becomes an empty list here,
 * so tests that must tell "no cards at all" from "none to show" call the parser themselves.
 */
const parse = (...cards: object[]) =>
  parseDailyBriefResponse(JSON.stringify({ chat_response: { cards } }))?.cards ?? [];

// Each row has the fields of one card and the part of the result that matters. In the first, the
// empty summary hides highlightText, and content is read instead. In the fourth, 0.9 becomes 90.
test.each([
  [{ summary: '', content: '**Due** today [1]', highlightText: 'No' }, { summary: 'Due today' }],
  [
    { items: [{ label: 'Plan', summary: 'late', title: 'Atlas', joinUrl: 'https://a.example' }] },
    { items: [{ title: 'Plan: late', sourceLabel: 'Atlas', url: 'https://a.example' }] },
  ],
  [{ items: [{ title: 'Bug', source: 'Jira' }] }, { items: [{ iconKey: 'jira' }] }],
  [
    { title: 'T', reasoning: { reasoning: 'Why', confidence: 0.9, priorityLabel: 'odd' } },
    { reasoning: { reasoning: 'Why', confidence: 90, signals: [] } },
  ],
  [
    { type: 'app-activity', title: 'T', updatedBy: 'Mei', updatedTimeAgo: '2h ago' },
    { footer: { attribution: 'Updated 2h ago by Mei', avatarName: 'Mei', variant: 'inline' } },
  ],
  [{ title: 'T', teammateName: 'Mei', updatedAt: 'now' }, { footer: { avatarName: 'Mei' } }],
])('what a model writes as %j is read', (fields, expected) => {
  // Only the named keys are compared, so rows needn't repeat id or layout. The array around them
  // still demands exactly one card.
  expect(parse(raw(fields))).toMatchObject([expected]);
});

test('only what can be shown is taken, the most important first', () => {
  // The card "empty" is well formed but has no items to show, while "x" has neither type nor
  // priority and is no card to begin with.
  const cards = parse(
    ...[raw({ id: 'late', title: 'B', priority: 9 }), raw({ id: 'first', title: 'A' })],
    ...[raw({ id: 'empty', type: 'action-required', title: 'C' }), { id: 'x', title: 'No type' }],
  );
  // The smaller number is the more important: 1, the default of raw, comes before 9.
  expect(cards.map(({ id }) => id)).toEqual(['first', 'late']);
  // The first list that is there counts, also an empty one.
  expect(parse(raw({ type: 'suggested-tasks', items: [], tasks: [{ title: 'T' }] }))).toEqual([]);
  // Valid JSON whose cards are no list and text that isn't JSON both give undefined, not an empty
  // response.
  expect(parseDailyBriefResponse('{"cards": "none"}')).toBeUndefined();
  expect(parseDailyBriefResponse('# Your day')).toBeUndefined();
});

test('one list is made of several, and nothing stands in two', () => {
  const item = (name: string) => ({ title: name, url: `https://${name}.example` });
  // Both action-required cards become one. It keeps the id of "a", whose priority 1 beats 3, and
  // the items of "a" come first: two, three, then one from "b", whose own "two" is a repeat.
  const cards = mergeDailyBriefCards(
    parse(
      raw({ id: 'b', type: 'action-required', priority: 3, items: [item('one'), item('two')] }),
      raw({ id: 'a', type: 'action-required', items: [item('two'), item('three')] }),
      raw({ id: 'c', type: 'suggested-tasks', items: [item('two'), item('one')] }),
    ),
  );
  const titles = (list: typeof cards | readonly (typeof cards)[number][]) =>
    list.map(({ id, items }) => [id, ...(items ?? []).map(({ title }) => title)]);
  expect(titles(cards)).toEqual([
    ['a', 'two', 'three', 'one'],
    ['c', 'two', 'one'],
  ]);
  // With a limit of 2, only "two" and "three" are shown in the first card. So "c" loses "two" but
  // keeps "one", which is third there and out of sight.
  expect(titles(dedupeSuggestedTasks(cards, 2))[1]).toEqual(['c', 'one']);
});

test('cards and what they list are told apart, whatever a model repeats', () => {
  const task = { title: 'Sign', url: 'https://notes.example/1' };
  // The first two share a link and differ in title, so both must stay. The third repeats the first
  // and must go.
  const items = [task, { ...task, title: 'Read' }, task];
  // Parsed one by one, as two answers would be, which is how both cards come to have the same id.
  // News cards aren't joined, so the second gets a new id instead.
  const cards = mergeDailyBriefCards([
    ...parse(raw({ id: 'card-1', title: 'A', items })),
    ...parse(raw({ id: 'card-1', title: 'B' })),
  ]);
  expect(cards.map(({ title }) => title)).toEqual(['A', 'B']);
  expect(new Set(cards.map(({ id }) => id)).size).toBe(2);
  expect(cards[0]?.items?.map(({ title }) => title)).toEqual(['Sign', 'Read']);
});

/**
 * Eight in the evening, local time. Months count from 0, so this is in January.
 */
const now = new Date(2027, 0, 14, 20).getTime();
/**
 * Hours outside the day roll over: -3 is 21:00 of the day before, and 25 is 01:00 of the next day.
 */
const event = (title: string, hour: number, hours = 1, more = {}): CalendarEvent => {
  const startTime = new Date(2027, 0, 14, hour).getTime();
  const endTime = startTime + hours * 60 * 60_000;
  return { uuid: title, title, startTime, endTime, allDay: false, ...more };
};

test('the calendar of the day has no meeting of tomorrow, and tells which overlap', () => {
  const events = [
    ...[event('Night shift', -3, 24), event('Late call', 21), event('Focus time', 20)],
    event('Night flight', 23, 7),
    ...[event('Review', 21.5), event('Lunch with Mei', 12), event('Tomorrow', 25)],
  ];
  // The first event, the night shift, is left out here and has its own check at the end. It would
  // run until 21:00 today.
  const { meetings = [], summary } = buildCalendarBriefCard(
    eventsOfToday(events.slice(1), now),
    'googleCalendar',
    now,
  );
  // The focus time isn't listed as a meeting, and tomorrow's event is gone. The flight stays
  // because it begins today, though it ends at six the next morning.
  expect(meetings.map(({ title, status, hasConflict }) => [title, status, hasConflict])).toEqual([
    ['Lunch with Mei', 'ended', undefined],
    ['Late call', 'future', true],
    ['Review', 'future', true],
    ['Night flight', 'future', undefined],
  ]);
  expect(summary).toBe('4 meetings today, ~5h of focus time');
  // The list is empty here as well, but the day failed to load, so the text must not claim that
  // there are no meetings.
  const unknownDay = buildCalendarBriefCard([], 'googleCalendar', now, 'failed');
  expect(unknownDay.summary).toMatch(/^We couldn’t load your meetings/);
  // The first event began yesterday and is still running.
  expect(eventsOfToday(events.slice(0, 1), now)).toHaveLength(1);
});

test('whole days, such as a birthday, are in no meeting’s way', () => {
  // The two overlap for 23 hours, which would be a conflict if they were ordinary meetings.
  const days = [
    event('Mei’s birthday', 0, 23, { allDay: true }),
    event('Fair', 0, 24, { allDay: true }),
  ];
  const { meetings } = buildCalendarBriefCard(days, 'googleCalendar', now);
  expect(meetings?.map(({ isAllDay, hasConflict }) => [isAllDay, hasConflict])).toEqual([
    [true, undefined],
    [true, undefined],
  ]);
});

// The focus hours fit a day of eight: 8 - 1 leaves 7, and 8 - 5.2 leaves 2.8, which is told as 3.
test.each([
  [0, 3, 'No meetings today – a clear day to focus'],
  [1, 1, 'Light day: 1 meeting, ~7h of focus time ahead'],
  [4, 5.2, 'Busy day: 4 meetings, ~5h in meetings, ~3h focus time'],
])('%i meetings of %d hours', (count, hours, text) => {
  expect(describeCalendarDay(count, hours * 60 * 60_000)).toBe(text);
});
