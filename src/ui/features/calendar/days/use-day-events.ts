import { useQuery } from '@tanstack/react-query';
import { deepEqual } from 'fast-equals';
import { useAtomValue } from 'jotai';
import { useEffect, useMemo, useRef } from 'react';
import { normalizeApiCalendarEvents } from '#meeting-model/api-events.ts';
import type { CalendarEvent } from '#meeting-model/calendar-event.ts';
import { getMeetingStatus } from '#meeting-model/meeting-status.ts';
import { normalizeCalendarEventsForDisplay } from '#meeting-model/shown-events.ts';
import type { CalendarKnowledge } from '#services/calendar-events/contract.ts';
import { cloudQuery } from '#ui/page/queries/cloud-query.ts';
import { queryClient } from '#ui/page/queries/query-client.ts';
import { useAccount } from '#ui/page/sign-in/sign-in.ts';
import { currentTimeAtom } from './current-time.ts';
import { addDays, type DateKey, dateOfKey } from './dates.ts';

const freshMs = 5 * 60_000;
const oldAfterMs = 3 * freshMs;
/** How long a refusal stands. The cloud may refuse one answer while a sign-in begins, and give the next. */
const refusedMs = 15_000;

/** The events of a day, as they stand to the present. */
export interface DayEvents {
  allDay: readonly CalendarEvent[];
  /** Meetings that are running, or about to begin. */
  current: readonly CalendarEvent[];
  upcoming: readonly CalendarEvent[];
  past: readonly CalendarEvent[];
}

/**
 * The next events as of the last question for a day. They may change while nobody looks at the day, whose
 * answer is kept, also over a restart.
 */
const knownWhenAsked = new Map<string, readonly CalendarEvent[]>();

/**
 * What the calendar has on a day; after a restart what it had last.
 *
 * @param known The next events, from whoever follows them: when they change, the day has changed.
 * @param knowledge How far these can be trusted: when they can again, the day is asked for again, too.
 */
export function useDayEvents(
  day: DateKey,
  known: readonly CalendarEvent[] | undefined,
  knowledge: CalendarKnowledge | undefined,
  enabled = true,
) {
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
  const { data, dataUpdatedAt, isError, isFetching, refetch } = useQuery(
    {
      ...cloudQuery('nzqGetCalendarEvents', question, { isPersistent: true }),
      // Whoever signs in next on this machine has a day of their own.
      queryKey: ['nzqGetCalendarEvents', { ...question, accountId }],
      staleTime: freshMs,
      enabled,
      // Nobody else follows what is more than half a day away.
      refetchInterval: ({ state }) => (state.status === 'error' ? refusedMs : freshMs),
    },
    queryClient,
  );

  const dayKey = `${accountId}:${day}`;
  useEffect(() => {
    if (!enabled || !known) return;
    const before = knownWhenAsked.get(dayKey);
    if (deepEqual(before, known)) return;
    knownWhenAsked.set(dayKey, known);
    // The first to know them may just have asked for the day.
    void refetch({ cancelRefetch: before !== undefined });
  }, [enabled, dayKey, known, refetch]);
  const lastKnowledge = useRef(knowledge);
  useEffect(() => {
    const isNews = lastKnowledge.current !== 'current' && knowledge === 'current';
    lastKnowledge.current = knowledge;
    if (enabled && isNews && Date.now() - dataUpdatedAt > freshMs)
      void refetch({ cancelRefetch: false });
  }, [enabled, knowledge, dataUpdatedAt, refetch]);

  const [startTime, endTime] = [start.getTime(), end.getTime()];
  const events = useMemo(
    () => data && sortEvents(eventsBetween(data.events ?? [], startTime, endTime), now),
    [data, startTime, endTime, now],
  );
  const isOld = isFetching && Date.now() - dataUpdatedAt > oldAfterMs;
  return {
    events,
    /** Only when it is "current" does a day without events say anything. */
    knowledge: isOld && knowledge === 'current' ? 'asking' : (knowledge ?? 'asking'),
    hasFailed: isError && !data,
    retry: () => void refetch(),
  };
}

type Records = Parameters<typeof normalizeApiCalendarEvents>[0];

/** Whole days are days of UTC to the cloud, which may send their neighbours as well. */
function eventsBetween(records: Records, start: number, end: number) {
  const events = normalizeCalendarEventsForDisplay(normalizeApiCalendarEvents(records)) ?? [];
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
