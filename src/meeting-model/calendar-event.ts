import type { SearchHit } from '#api/records/search-hit.ts';
import { escapePattern } from '#runtime/text/escape-pattern.ts';

/** An event of the user's calendar. Times are milliseconds since the epoch. */
export interface CalendarEvent {
  uuid: string;
  title: string;
  startTime: number;
  endTime: number;
  allDay: boolean;
  /** The calendar's own id. */
  id_3p?: string | undefined;
  /** "text/html" in most calendars, else "text/plain". */
  description?: { contentType?: string; content?: string } | undefined;
  attachments?: readonly unknown[] | undefined;
  attendees?: readonly CalendarPerson[] | undefined;
  /** Number of all attendees: long lists come without some of the records. */
  attendeesCount?: number | undefined;
  creator?: CalendarPerson | undefined;
  /** The event's page in the calendar. */
  calendarUrl?: string | undefined;
  /** The address at which one joins. */
  meetingUrl?: string | undefined;
  providerUpdatedAtMs?: number | undefined;
  recurringEventId?: string | undefined;
}

export interface CalendarPerson {
  display_name?: string;
  email?: string;
}

/** The same event has it in every list, and keeps it when the index of the cloud is made anew. */
export function getCalendarEventKey({
  id_3p,
  uuid,
}: Pick<CalendarEvent, 'id_3p' | 'uuid'>): string {
  return id_3p || uuid;
}

export function toCalendarEvent(record: SearchHit): CalendarEvent {
  const { title = '', id_3p } = record;
  return {
    uuid: record.uuid ?? '',
    ...(id_3p && { id_3p }),
    startTime: record.start_time ?? 0,
    endTime: record.end_time ?? 0,
    allDay: record.is_all_day ?? false,
    title: readableText(title),
    description: record.description
      ? { contentType: 'text/html', content: stripLeadingTitle(title, record.description) }
      : { contentType: 'text/plain', content: record.highlights?.body?.text?.[0] ?? '' },
    attachments: record.attachments ?? [],
    attendees: (record.attendees ?? []).map(toCalendarPerson),
    attendeesCount: record.attendees_count ?? 0,
    creator: toCalendarPerson({ ...record.creator }),
    calendarUrl: record.url,
    meetingUrl: record.conference_links?.[0]?.link,
    providerUpdatedAtMs: record.provider_updated_at_ms,
    recurringEventId: record.recurring_event_id,
  };
}

function toCalendarPerson<Person extends CalendarPerson>(person: Person): Person {
  const { display_name: name } = person;
  return name ? { ...person, display_name: readableText(name) } : person;
}

/**
 * Strangers write titles and names as well. Signs that turn the direction of writing let one say something else
 * than its letters do. Empty when there is nothing to see in it.
 */
function readableText(original: string): string {
  const text = original.replaceAll(/[\u202A-\u202E\u2066-\u2069]/g, '').trim();
  return /[^\p{C}\p{Z}]/u.test(text) ? text : '';
}

/** Descriptions often begin with the title once more, as a heading of one kind or another. */
export function stripLeadingTitle(title: string, description: string): string {
  if (!title) return description.trim();
  const literal = escapePattern(title);
  return [
    new RegExp(`^#{1,6}\\s*${literal}\\n?`),
    new RegExp(`^${literal}\\n`),
    new RegExp(`^<strong>${literal}</strong>\\s*`),
  ]
    .reduce((text, heading) => text.replace(heading, ''), description)
    .trim();
}
