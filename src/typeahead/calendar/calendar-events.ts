import type { SearchHit } from '#api/records/search-hit.ts';
import type { CalendarEvent } from '../model.ts';

const allDayFromMs = 6 * 60 * 60_000;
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
    .map((record) => toCalendarEvent(record, now))
    .filter(({ allDay, title }) => !allDay || !statuses.has(title))
    .sort(compareCalendarEvents);
}

function toCalendarEvent(record: SearchHit, now: number): CalendarEvent {
  const { start_time: startTime = 0, end_time: endTime = 0, title = '', id_3p } = record;
  // Something long that is under way is only the background of the day.
  const isBackground =
    startTime > 0 &&
    endTime - startTime >= allDayFromMs &&
    startTime - leadMs < now &&
    now < endTime;
  return {
    uuid: record.uuid ?? '',
    ...(id_3p && { id_3p }),
    startTime,
    endTime,
    allDay: record.is_all_day || isBackground,
    title,
    description: record.description
      ? { contentType: 'text/html', content: stripTitleHeading(title, record.description) }
      : { contentType: 'text/plain', content: record.highlights?.body?.text?.[0] ?? '' },
    attachments: record.attachments ?? [],
    attendees: record.attendees ?? [],
    attendeesCount: record.attendees_count ?? 0,
    creator: { ...record.creator },
    calendarUrl: record.url,
    meetingUrl: record.conference_links?.[0]?.link,
    providerUpdatedAtMs: record.provider_updated_at_ms,
    recurringEventId: record.recurring_event_id,
  };
}

/** Whole days first; then by start and end, those without an end last. */
function compareCalendarEvents(a: CalendarEvent, b: CalendarEvent): number {
  if (a.allDay !== b.allDay) return a.allDay ? -1 : 1;
  const endOf = ({ endTime }: CalendarEvent) => endTime || Number.MAX_SAFE_INTEGER;
  return a.startTime - b.startTime || endOf(a) - endOf(b);
}

/** Descriptions often begin with the title once more, as a heading of one kind or another. */
export function stripTitleHeading(title: string, description: string): string {
  if (!title) return description.trim();
  const literal = title.replace(/[\\^$.*+?()[\]{}|]/g, '\\$&');
  return [
    new RegExp(`^#{1,6}\\s*${literal}\\n?`),
    new RegExp(`^${literal}\\n`),
    new RegExp(`^<strong>${literal}</strong>\\s*`),
  ]
    .reduce((text, heading) => text.replace(heading, ''), description)
    .trim();
}
