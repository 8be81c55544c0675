/*
 * Renders the whole calendar in a browser against mocked services and checks what the user reads
 * as connections, events and their state of knowledge change. The mocks read module-level
 * variables and subjects, which each test sets before rendering and changes again to play the next
 * step. The clock stands at noon on January 14, 2027, and event times are minutes from there. Only
 * part of the shared state is reset between tests, so each test sends the connections it needs.
 */
import { QueryClientProvider } from '@tanstack/react-query';
import { MemoryRouter } from 'react-router';
import { BehaviorSubject, NEVER, of, Subject } from 'rxjs';
import { beforeEach, expect, test, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import { ApiResponseError } from '#api/api-response-error.ts';
import type { SearchHit } from '#api/records/search-hit.ts';
import { startTestProcess } from '#runtime/test-process.ts';
import type { CalendarKnowledge } from '#services/calendar-events/contract.ts';
import { renderInTheme } from '#ui/design/testing/render-in-theme.tsx';
import type { ConnectorConnection } from '#ui/features/connectors/entry.ts';
import { queryClient } from '#ui/page/queries/query-client.ts';
import { CalendarModule } from './calendar-module.tsx';

const minuteMs = 60_000;
/**
 * Built from local parts, so it is noon on the 14th in whatever time zone the tests run, and the
 * mocked API can look days up by local date.
 */
const noon = new Date(2027, 0, 14, 12).getTime();
/**
 * Each meeting lasts 30 minutes unless fields overrides it: -60 gives 11:00 to 11:30, and 90 gives
 * 13:30 to 14:00. The title doubles as uuid, so two meetings with one title share their identity.
 */
const meeting = (title: string, minutes: number, fields: SearchHit = {}): SearchHit => ({
  uuid: title,
  title,
  start_time: noon + minutes * minuteMs,
  end_time: noon + (minutes + 30) * minuteMs,
  ...fields,
});
const calendarApp = (last_successful_sync_time: string): ConnectorConnection => ({
  id_attributes: { id: 'c', connector: { type: 'googleCalendar' } },
  sync_status: { sync_progress: { last_successful_sync_time } },
});

/**
 * A BehaviorSubject hands its latest value to late subscribers, so connections and knowledge can
 * be set before rendering. The plain Subject of next events keeps nothing: send through it only
 * once the calendar is on screen and listening.
 */
const connections = new BehaviorSubject<ConnectorConnection[]>([]);
const nextEvents = new Subject<SearchHit[]>();
const knowledge = new BehaviorSubject<CalendarKnowledge>('current');
let cachedEvents: SearchHit[] = [];
/** By the day that is asked for. */
let days: Record<string, SearchHit[]> = {};
/**
 * Read on each call to the API. beforeEach leaves it alone, so the test that turns it on turns it
 * off again.
 */
let isRefused = false;
const main = startTestProcess();
main.provide('vesk-connectors', {
  listenForConnections: () => connections,
  getConnections: async () => connections.value,
  getCachedOrListConnectors: async () => [],
});
main.provide('calendar-events', {
  getCachedCalendarEvents: async () => cachedEvents,
  calendarEventsUpdates: () => nextEvents,
  calendarKnowledge: () => knowledge,
  startRefreshCalendarEvents() {},
  stopRefreshCalendarEvents() {},
  refreshCalendarEvents: async () => {},
});
main.provide('hvk-api', {
  callApiV2: (async (_route: string, { start_datetime }: { start_datetime: string }) => {
    // The flag is checked when the call is made, so switching it affects later requests and not an
    // answer already given.
    if (isRefused) throw new ApiResponseError('nzqGetCalendarEvents', 401, {});
    // Only the day of the month counts, so January 15 and December 15 would get the same list. A
    // day without an entry answers with an empty list, which is a free day and not a failure.
    return { events: days[new Date(start_datetime).getDate()] ?? [] };
  }) as never,
});
main.provide('product-logging', { reportQepEvent: async () => undefined });
main.provide('meeting-brief', { briefUpdates: () => NEVER, getCachedBrief: async () => undefined });
main.provide('user-metadata', { getUserMetadata: async () => ({}) });
main.provide('vesk-auth', { listenForSignIn: () => NEVER });
main.provide('experimentation', {
  getAllCachedOrFetchFeatureFlags: async () => [],
  listenForFeatures: () => of([]),
});

beforeEach(() => {
  // The query client is shared by the whole page; without clearing it, a day fetched in one test
  // could show up in the next.
  queryClient.clear();
  knowledge.next('current');
  days = {};
  cachedEvents = [meeting('Critique', 5)];
  // Only Date is faked. Real timers go on running, which the polling expectations need, while the
  // clock stands still until a test moves it.
  vi.useFakeTimers({ now: noon, toFake: ['Date'] });
  // Vitest runs the returned function after each test, which also undoes a clock that the test has
  // moved on.
  return () => void vi.useRealTimers();
});

const renderCalendar = () =>
  renderInTheme(
    <MemoryRouter>
      <QueryClientProvider client={queryClient}>
        <CalendarModule />
      </QueryClientProvider>
    </MemoryRouter>,
  );

test('a calendar can be connected, and shows the day as soon as it has been read', async () => {
  connections.next([]);
  // At noon Stand-up is over (11:00 to 11:30), Critique begins at 12:05:30 and Review at 13:30.
  // This gives one past event, one that is about to start and one upcoming. The half minute shows
  // that the countdown is cut to 5 and not rounded up to 6.
  days = { 14: [meeting('Stand-up', -60), meeting('Critique', 5.5), meeting('Review', 90)] };
  const screen = await renderCalendar();
  await expect.element(screen.getByRole('button', { name: 'Connect your calendar' })).toBeVisible();
  connections.next([calendarApp('')]);
  await expect.element(screen.getByText('Connect your calendar')).not.toBeInTheDocument();
  await expect.element(screen.getByText('January 2027')).not.toBeInTheDocument();

  connections.next([calendarApp('2027-01-14')]);
  await expect.element(screen.getByText(/Starts in 5 min/)).toBeVisible();
  await expect.element(screen.getByRole('button', { name: '1 upcoming' })).toBeVisible();
  // Screen readers say that there is more to a meeting, such as how to join it.
  const critique = (expanded: boolean) =>
    screen.getByRole('button', { name: /^Critique/, expanded });
  // Enter is pressed instead of clicking, to prove that the row opens by keyboard and keeps the
  // focus once it is expanded.
  (critique(false).element() as HTMLElement).focus();
  await userEvent.keyboard('{Enter}');
  await expect.element(critique(true)).toHaveFocus();
  await screen.getByRole('button', { name: '1 past event' }).click();
  await expect.element(screen.getByText('Stand-up')).toBeVisible();

  // The next meetings are followed, so the day is asked for again when they change.
  days = { 14: [meeting('Moved here', 1)] };
  // The day's list is replaced before this push, because the push makes the calendar ask for the
  // day again and the mock answers with what it holds then.
  nextEvents.next([meeting('Moved here', 1)]);
  await expect.element(screen.getByText('Moved here')).toBeVisible();
});

test('a second calendar that is still being read, or never is, leaves the first in view', async () => {
  // One calendar has been read and the other hasn't, so the module shows its list but passes
  // 'asking' as the knowledge.
  connections.next([calendarApp('2027-01-14'), calendarApp('')]);
  days = { 14: [meeting('Critique', 5)] };
  const screen = await renderCalendar();
  await expect.element(screen.getByText('Critique')).toBeVisible();
  // The other one may have something on a day that is free in this one.
  await screen.getByRole('button', { name: 'Friday, January 15' }).click();
  // The mock has already an empty answer for the 15th, yet the day may not be called free until
  // the second calendar has been read too.
  await expect.element(screen.getByText('Loading...')).toBeVisible();
  connections.next([calendarApp('2027-01-14'), calendarApp('2027-01-14')]);
  await expect.element(screen.getByText('No meetings on this day')).toBeVisible();
});

test('a day isn’t called free while a calendar waits to be connected again', async () => {
  // Only the status tag sets this connection apart from the working one sent below, so the change
  // of text hangs on it alone.
  const expired = { ...calendarApp('2027-01-14'), connection_status: { '.tag': 'expired' } };
  connections.next([expired as ConnectorConnection]);
  const screen = await renderCalendar();
  await expect.element(screen.getByText(/^We couldn’t load your meetings/)).toBeVisible();
  connections.next([calendarApp('2027-01-14')]);
  await expect.element(screen.getByText('No meetings today')).toBeVisible();
});

test('what has changed while the calendar was closed is there when it opens', async () => {
  connections.next([calendarApp('2027-01-14')]);
  days = { 14: [meeting('Critique', 5)] };
  const before = await renderCalendar();
  await expect.element(before.getByText('Critique')).toBeVisible();
  await before.unmount();
  days = { 14: [meeting('Moved here', 5)] };
  // Both sources change while nothing is mounted and no update is sent. The query client outlives
  // the unmount, so the second rendering has to get past whatever it still holds of Critique.
  cachedEvents = [meeting('Moved here', 5)];
  const screen = await renderCalendar();
  await expect.element(screen.getByText('Moved here')).toBeVisible();
});

test('a meeting that two calendars hold at different times leaves nothing when it is called off', async () => {
  connections.next([calendarApp('2027-01-14')]);
  const review = meeting('Review', 90);
  // The copies run from 12:20 to 12:50 and from 13:00 to 13:30 with the same uuid and id_3p, so
  // only their times tell them apart. With Review that makes three upcoming.
  const copies = [20, 60].map((minutes) => meeting('Sync', minutes, { id_3p: 'sync' }));
  days = { 14: [...copies, review] };
  const screen = await renderCalendar();
  await screen.getByRole('button', { name: '3 upcoming' }).click();
  await expect.poll(() => screen.getByText('Sync').elements()).toHaveLength(2);
  days = { 14: [review] };
  nextEvents.next([review]);
  await expect.element(screen.getByRole('button', { name: '1 upcoming' })).toBeVisible();
  await expect.element(screen.getByText('Sync')).not.toBeInTheDocument();
});

test('after a weekend nothing is said of a day until it is known', async () => {
  connections.next([calendarApp('2027-01-14')]);
  const screen = await renderCalendar();
  await expect.element(screen.getByText('No meetings today')).toBeVisible();
  // The day's list is still empty here; what takes the text away is that the next meetings are no
  // longer known.
  knowledge.next('asking');
  await expect.element(screen.getByText('No meetings today')).not.toBeInTheDocument();
  knowledge.next('failed');
  await expect.element(screen.getByRole('button', { name: 'Try again' })).toBeVisible();

  // Three days on from Thursday the 14th is Sunday the 17th, still at noon. The clock moves before
  // the new list is built, since its times come from Date.now().
  vi.setSystemTime(noon + 3 * 24 * 60 * minuteMs);
  days = {
    17: [
      {
        ...meeting('Workshop', 0),
        start_time: Date.now() - 60 * minuteMs,
        end_time: Date.now() + 420 * minuteMs,
      },
    ],
  };
  knowledge.next('current');
  await expect.element(screen.getByText('Workshop')).toBeVisible();
  // 60 minutes before noon is 11:00 AM and 420 minutes after it is 7:00 PM, so the workshop is
  // under way.
  await expect.element(screen.getByText('11:00 AM – 7:00 PM · Now')).toBeVisible();
});

test('a refusal of the day ends when the next meetings are known', async () => {
  // Set before rendering, so that the later step to 'current' is a real change, which has to make
  // the calendar ask again after the refusal.
  knowledge.next('asking');
  isRefused = true;
  days = { 14: [meeting('Critique', -5)] };
  connections.next([calendarApp('2027-01-14')]);
  const screen = await renderCalendar();
  await expect.element(screen.getByRole('alert')).toBeVisible();
  isRefused = false;
  knowledge.next('current');
  await expect.element(screen.getByText('Critique')).toBeVisible();
});

test('other days are a click away, but only so far back', async () => {
  connections.next([calendarApp('2027-01-14')]);
  const screen = await renderCalendar();
  await expect.element(screen.getByText('No meetings today')).toBeVisible();
  const day = screen.getByRole('button', { name: 'Wednesday, January 13' });
  await day.click();
  await expect.element(screen.getByText('No meetings on this day')).toBeVisible();

  const previous = screen.getByRole('button', { name: 'Previous week' });
  // Four weeks back from January 13 lies the week of Monday, December 14. The 15th, 30 days before
  // today, is the earliest day that can be chosen: it ends up selected while the 14th beside it is
  // disabled.
  for (const _ of [1, 2, 3, 4]) await previous.click();
  await expect.element(screen.getByText('December 2026')).toBeVisible();
  await expect.element(previous).toBeDisabled();
  await expect
    .element(screen.getByRole('button', { name: 'Selected date: 15' }))
    .toHaveAttribute('aria-pressed', 'true');
  await expect.element(screen.getByRole('button', { name: 'Monday, December 14' })).toBeDisabled();
});
