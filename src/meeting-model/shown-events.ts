import type { SearchHit } from '#api/records/search-hit.ts';
import { firstOfEach } from '#runtime/first-of-each.ts';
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

/**
 * Who follows several calendars has the same event in each of them, under one id or as the same call. The one that
 * can be joined is shown, and always the same one: what was prepared belongs to it.
 */
function withoutCopies(events: readonly CalendarEvent[]): CalendarEvent[] {
  const namesOf = (event: CalendarEvent) => {
    const { title, meetingUrl, startTime, endTime } = event;
    return [getCalendarEventKey(event), meetingUrl && `${title}\n${meetingUrl}`]
      .filter(Boolean)
      .map((name) => `${startTime} ${endTime} ${name}`);
  };
  const shown = new Set(firstOfEach(events.toSorted(comparePreference), namesOf));
  return events.filter((event) => shown.has(event));
}

function comparePreference(a: CalendarEvent, b: CalendarEvent): number {
  const byLink = Number(!a.meetingUrl) - Number(!b.meetingUrl);
  return byLink || getCalendarEventKey(a).localeCompare(getCalendarEventKey(b));
}

/** Whole days first; then by start and end, those without an end last. */
export function compareCalendarEvents(a: CalendarEvent, b: CalendarEvent): number {
  if (a.allDay !== b.allDay) return a.allDay ? -1 : 1;
  const endOf = ({ endTime }: CalendarEvent) => endTime || Number.MAX_SAFE_INTEGER;
  return a.startTime - b.startTime || endOf(a) - endOf(b);
}
