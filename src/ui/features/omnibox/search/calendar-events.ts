import { atom } from 'jotai';
import type { CalendarEvent } from '#typeahead/model.ts';
import { calendarEventsAtom, refreshCalendarEvents } from '#ui/features/calendar/entry.ts';

const noEvents: readonly CalendarEvent[] = [];

/** Of today, whole days left out: nobody joins them. */
export const meetingsAtom = atom((get): readonly CalendarEvent[] =>
  (get(calendarEventsAtom) ?? noEvents).filter(({ allDay }) => !allDay),
);

export function withoutPastMeetings(events: readonly CalendarEvent[]): readonly CalendarEvent[] {
  const now = Date.now();
  return events.filter(({ endTime }) => endTime > now);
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
