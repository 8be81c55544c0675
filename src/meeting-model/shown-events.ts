import type { SearchHit } from '#api/records/search-hit.ts';
import { allDayFromMs } from './api-events.ts';
import { type CalendarEvent, toCalendarEvent } from './calendar-event.ts';

/** How early one may come to a meeting. */
const leadMs = 10 * 60_000;

/** They say where somebody is, not what happens. */
const statuses: ReadonlySet<string> = new Set(['Out of office', 'OOO', 'Home', 'Office']);

/** What is shown of the calendar: whole days first, then by time. */
export function normalizeCalendarEventsForDisplay(
  records: readonly SearchHit[] | undefined,
  now = Date.now(),
): CalendarEvent[] | undefined {
  return records
    ?.filter(({ file_type_info }) => file_type_info?.id !== 'task')
    .map((record) => withBackground(toCalendarEvent(record), now))
    .filter(({ allDay, title }) => !allDay || !statuses.has(title))
    .sort(compareCalendarEvents);
}

/** Something long that is under way is only the background of the day. */
function withBackground(event: CalendarEvent, now: number): CalendarEvent {
  const { startTime, endTime, allDay } = event;
  const isBackground =
    startTime > 0 &&
    endTime - startTime >= allDayFromMs &&
    startTime - leadMs < now &&
    now < endTime;
  return { ...event, allDay: allDay || isBackground };
}

/** Whole days first; then by start and end, those without an end last. */
export function compareCalendarEvents(a: CalendarEvent, b: CalendarEvent): number {
  if (a.allDay !== b.allDay) return a.allDay ? -1 : 1;
  const endOf = ({ endTime }: CalendarEvent) => endTime || Number.MAX_SAFE_INTEGER;
  return a.startTime - b.startTime || endOf(a) - endOf(b);
}
