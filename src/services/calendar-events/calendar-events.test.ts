import { firstValueFrom, Subject } from 'rxjs';
import { expect, test, vi } from 'vitest';
import type { SearchHit } from '#api/records/search-hit.ts';
import { normalizeApiCalendarEvents } from '#meeting-model/api-events.ts';
import { startService } from '#runtime/service-starter.ts';
import { openKvStorage } from '#runtime/storage/node/kv-database.ts';
import { startTestProcess } from '#runtime/test-process.ts';
import type { CalendarKnowledge } from './contract.ts';
import { startCalendarEventsService } from './start-calendar-events-service.ts';

const callApiV2 = vi.fn();
const other = startTestProcess();
other.provide('hvk-api', { callApiV2: callApiV2 as never });
const wokeUp$ = new Subject<void>();
const storage = (await openKvStorage(':memory:'))('calendar-events');
await startService(
  'calendar-events',
  () => startCalendarEventsService(storage, wokeUp$),
  'nonFatal',
);

const hour = 3_600_000;

test('only changes are told, and a failure changes nothing', async () => {
  const calendar = other.getp('calendar-events');
  const told: SearchHit[][] = [];
  other
    .get('calendar-events')
    .calendarEventsUpdates()
    .subscribe((events) => told.push(events));
  expect(await calendar.getCachedCalendarEvents()).toBeUndefined();

  const later = { uuid: 'later', start_time: 5 * hour, end_time: 6 * hour };
  const long = { uuid: 'long', start_time: hour, end_time: 9 * hour };
  callApiV2.mockResolvedValue({ events: [later, long] });
  await calendar.refreshCalendarEvents();
  await calendar.refreshCalendarEvents();
  await vi.waitFor(() => expect(told).toHaveLength(1), 20_000);
  expect(told[0]?.map(({ uuid, is_all_day }) => [uuid, is_all_day])).toEqual([
    ['long', false],
    ['later', false],
  ]);

  callApiV2.mockRejectedValue(new Error('offline'));
  await calendar.refreshCalendarEvents();
  expect(await calendar.getCachedCalendarEvents()).toHaveLength(2);
  expect(told).toHaveLength(1);
});

test('an answer that a slow cloud gives late doesn’t bring back what a later one has changed', async () => {
  const calendar = other.getp('calendar-events');
  const late = Promise.withResolvers<unknown>();
  callApiV2.mockReset();
  callApiV2.mockReturnValueOnce(late.promise);
  callApiV2.mockResolvedValueOnce({ events: [{ uuid: 'moved', start_time: 2 * hour }] });
  const first = calendar.refreshCalendarEvents();
  await vi.waitFor(() => expect(callApiV2).toHaveBeenCalled(), 20_000);
  await calendar.refreshCalendarEvents();
  late.resolve({ events: [{ uuid: 'as it was', start_time: hour }] });
  await first;
  expect(await calendar.getCachedCalendarEvents()).toMatchObject([{ uuid: 'moved' }]);
});

test('after a sleep nothing is certain until the cloud has answered', async () => {
  const told: CalendarKnowledge[] = [];
  other
    .get('calendar-events')
    .calendarKnowledge()
    .subscribe((knowledge) => told.push(knowledge));
  callApiV2.mockResolvedValue({ events: [] });
  await other.getp('calendar-events').refreshCalendarEvents();
  await vi.waitFor(() => expect(told.at(-1)).toBe('current'), 20_000);

  callApiV2.mockRejectedValue(new Error('The network isn’t there yet'));
  told.length = 0;
  wokeUp$.next();
  await vi.waitFor(() => expect(told).toEqual(['asking', 'failed']), 20_000);
  callApiV2.mockResolvedValue({ events: [] });
  await other.getp('calendar-events').refreshCalendarEvents();
  await vi.waitFor(() => expect(told.at(-1)).toBe('current'), 20_000);

  // The user has been elsewhere, which is no failure.
  vi.useFakeTimers({ now: Date.now() + hour, toFake: ['Date'] });
  const knowledge = firstValueFrom(other.get('calendar-events').calendarKnowledge());
  expect(await knowledge).toBe('asking');
  vi.useRealTimers();
});

test('whoever opens their machine before it has a network soon has their meetings', async () => {
  const calendar = other.get('calendar-events');
  const told: SearchHit[][] = [];
  const following = calendar.calendarEventsUpdates().subscribe((events) => told.push(events));
  callApiV2.mockReset();
  callApiV2.mockRejectedValue(new Error('The network isn’t there yet'));
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'], shouldAdvanceTime: true });
  wokeUp$.next();
  const attemptsAfter = async (ms: number) => {
    await vi.advanceTimersByTimeAsync(ms);
    return callApiV2.mock.calls.length;
  };
  await expect.poll(() => attemptsAfter(1000)).toBe(3);
  callApiV2.mockResolvedValue({ events: [{ uuid: 'monday', start_time: hour }] });
  await expect.poll(() => attemptsAfter(1000)).toBe(4);
  await vi.waitFor(() => expect(told.at(-1)?.[0]?.uuid).toBe('monday'), 20_000);
  expect(await attemptsAfter(5 * 60_000)).toBe(4);
  vi.useRealTimers();
  following.unsubscribe();
});

test('a machine that doesn’t tell of its sleep has the calendar of today within a minute', async () => {
  const calendar = other.get('calendar-events');
  callApiV2.mockReset();
  callApiV2.mockResolvedValue({ events: [] });
  await other.getp('calendar-events').refreshCalendarEvents();
  const toFake = ['Date', 'setInterval', 'clearInterval'] as const;
  vi.useFakeTimers({ now: Date.now(), toFake: [...toFake] });
  const told: CalendarKnowledge[] = [];
  const following = calendar.calendarKnowledge().subscribe((knowledge) => told.push(knowledge));
  following.add(calendar.calendarEventsUpdates().subscribe());
  await vi.waitFor(() => expect(told).toEqual(['current']), 20_000);
  vi.setSystemTime(Date.now() + 8 * hour);
  vi.advanceTimersByTime(60_000);
  await vi.waitFor(() => expect(told).toEqual(['current', 'asking', 'current']), 20_000);
  expect(callApiV2).toHaveBeenCalledTimes(2);
  following.unsubscribe();
  vi.useRealTimers();
});

test('a whole day is the one of the calendar, wherever the user is', () => {
  const [day] = normalizeApiCalendarEvents([
    { start_time: Date.UTC(2027, 0, 14), end_time: Date.UTC(2027, 0, 15), is_all_day: true },
  ]);
  expect(new Date(day?.start_time ?? 0).getDate()).toBe(14);
  expect(new Date(day?.end_time ?? 0).getHours()).toBe(0);
});
