import { atom, useAtomValue } from 'jotai';
import { useMemo } from 'react';
import type { CalendarEvent, TypeaheadResult } from '#typeahead/model.ts';
import {
  calendarEventsAtom,
  currentTimeAtom,
  refreshCalendarEvents,
} from '#ui/features/calendar/entry.ts';

const noEvents: readonly CalendarEvent[] = [];

/** Of today, whole days left out: nobody joins them. */
export const meetingsAtom = atom((get): readonly CalendarEvent[] =>
  (get(calendarEventsAtom) ?? noEvents).filter(({ allDay }) => !allDay),
);

export function withoutPastMeetings(events: readonly CalendarEvent[]): readonly CalendarEvent[] {
  const now = Date.now();
  return events.filter(({ endTime }) => endTime > now);
}

const noTimeAtom = atom(0);

/**
 * The launcher comes up with the rows of its last visit. Whoever presses Enter at once to join their next meeting
 * must not get into the one that has ended since.
 */
export function useRowsOfNow(
  rows: readonly TypeaheadResult[],
  isLauncher: boolean,
): readonly TypeaheadResult[] {
  const now = useAtomValue(isLauncher ? currentTimeAtom : noTimeAtom);
  return useMemo(() => {
    const hasEnded = (row: TypeaheadResult) =>
      row.type === 'calendar-event' && row.result.endTime <= now;
    return rows.some(hasEnded) ? rows.filter((row) => !hasEnded(row)) : rows;
  }, [rows, now]);
}

const refreshIntervalMs = 5 * 60_000;
let lastRefresh = Number.NEGATIVE_INFINITY;

/** Called when somebody is about to see them. */
export function refreshMeetings(): void {
  const now = performance.now();
  if (now - lastRefresh < refreshIntervalMs) return;
  lastRefresh = now;
  refreshCalendarEvents();
}
