import { useQuery } from '@tanstack/react-query';
import { useAtomValue } from 'jotai';
import { useEffect, useMemo, useRef } from 'react';
import { normalizeApiCalendarEvents } from '#meeting-model/api-events.ts';
import type { CalendarEvent } from '#meeting-model/calendar-event.ts';
import { getMeetingStatus } from '#meeting-model/meeting-status.ts';
import { normalizeCalendarEventsForDisplay } from '#meeting-model/shown-events.ts';
import { cloudQuery } from '#ui/page/queries/cloud-query.ts';
import { useAccount } from '#ui/page/sign-in/sign-in.ts';
import { addDays, type DateKey, dateOfKey } from './dates.ts';
import { currentTimeAtom } from './selected-day.ts';

const freshMs = 5 * 60_000;

/** The events of a day, as they stand to the present. */
export interface DayEvents {
  allDay: readonly CalendarEvent[];
  /** Meetings that are running, or about to begin. */
  current: readonly CalendarEvent[];
  upcoming: readonly CalendarEvent[];
  past: readonly CalendarEvent[];
}

/**
 * What the calendar has on a day; after a restart what it had last.
 *
 * @param known The next events, from whoever follows them: when they change, the day has changed.
 */
export function useDayEvents(day: DateKey, known: readonly CalendarEvent[] | undefined) {
  const start = dateOfKey(day);
  const end = addDays(start, 1);
  const now = useAtomValue(currentTimeAtom);
  const question = {
    start_datetime: start.toISOString(),
    end_datetime: end.toISOString(),
    include_ongoing: true,
    include_all_day: true,
    user_time_zone: Intl.DateTimeFormat().resolvedOptions().timeZone,
  };
  const accountId = useAccount()?.account_id;
  const { data, isError, refetch } = useQuery({
    ...cloudQuery('nzqGetCalendarEvents', question, { isPersistent: true }),
    // Whoever signs in next on this machine has a day of their own.
    queryKey: ['nzqGetCalendarEvents', { ...question, accountId }],
    staleTime: freshMs,
  });

  const lastKnown = useRef(known);
  useEffect(() => {
    if (lastKnown.current && lastKnown.current !== known) void refetch();
    lastKnown.current = known;
  }, [known, refetch]);

  const [startTime, endTime] = [start.getTime(), end.getTime()];
  const events = useMemo(
    () => data && sortEvents(eventsBetween(data.events ?? [], startTime, endTime, now), now),
    [data, startTime, endTime, now],
  );
  return { events, hasFailed: isError && !data, retry: () => void refetch() };
}

type Records = Parameters<typeof normalizeApiCalendarEvents>[0];

/** Whole days are days of UTC to the cloud, which may send their neighbours as well. */
function eventsBetween(records: Records, start: number, end: number, now: number) {
  const events = normalizeCalendarEventsForDisplay(normalizeApiCalendarEvents(records), now) ?? [];
  return events.filter(
    ({ startTime, endTime }) => startTime < end && Math.max(endTime, startTime + 1) > start,
  );
}

export function sortEvents(events: readonly CalendarEvent[], now: number): DayEvents {
  const groups = Map.groupBy(events, (event) => {
    if (event.allDay) return 'allDay';
    const status = getMeetingStatus(event, now);
    if (status === 'Past') return 'past';
    return status === 'Future' ? 'upcoming' : 'current';
  });
  return {
    allDay: groups.get('allDay') ?? [],
    current: groups.get('current') ?? [],
    upcoming: groups.get('upcoming') ?? [],
    past: groups.get('past') ?? [],
  };
}
