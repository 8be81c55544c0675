import type { SearchHit } from '#api/records/search-hit.ts';
import { type CalendarEvent, getCalendarEventKey, toCalendarEvent } from './calendar-event.ts';

/** They say where somebody is, not what happens. */
const statuses: ReadonlySet<string> = new Set(['Out of office', 'OOO', 'Home', 'Office']);

/** What is shown of the calendar: whole days first, then by time. */
export function normalizeCalendarEventsForDisplay(
  records: readonly SearchHit[] | undefined,
): CalendarEvent[] | undefined {
  const events = records
    ?.filter(({ file_type_info }) => file_type_info?.id !== 'task')
    .map(toCalendarEvent)
    .filter(({ allDay, title }) => !allDay || !statuses.has(title));
  return events && withoutCopies(events).sort(compareCalendarEvents);
}

/** Who follows several calendars has the same event in each of them. The one that can be joined is shown. */
function withoutCopies(events: readonly CalendarEvent[]): CalendarEvent[] {
  const shown = new Map<unknown, CalendarEvent>();
  for (const event of events) {
    const id = getCalendarEventKey(event);
    const place = id ? JSON.stringify([id, event.startTime, event.endTime]) : event;
    if (!shown.has(place) || (event.meetingUrl && !shown.get(place)?.meetingUrl))
      shown.set(place, event);
  }
  return [...shown.values()];
}

/** Whole days first; then by start and end, those without an end last. */
export function compareCalendarEvents(a: CalendarEvent, b: CalendarEvent): number {
  if (a.allDay !== b.allDay) return a.allDay ? -1 : 1;
  const endOf = ({ endTime }: CalendarEvent) => endTime || Number.MAX_SAFE_INTEGER;
  return a.startTime - b.startTime || endOf(a) - endOf(b);
}
