/*
 * Serves the user's calendar to the client: it reads the range from the request, lets eventsOf
 * work out the events, and turns them into the shape of search hits. The user's time zone is noted
 * on the way, for work that later has to know it without being told.
 */
import type { SearchHit } from '#api/records/search-hit.ts';
import { workApps } from '../apps/app-catalogue.ts';
import { Connections } from '../apps/connections.ts';
import { checkArgument } from '../cloud-error.ts';
import type { CloudPart } from '../cloud-part.ts';
import { type CalendarEntry, eventsOf } from './events.ts';
import { noteTimeZone } from './known-time-zone.ts';

/**
 * 400 days in milliseconds. eventsOf walks through the range day by day, so this bounds the work
 * of one request.
 */
const longestRange = 400 * 24 * 60 * 60_000;

/** Each person's own calendar. */
export const calendar: CloudPart = {
  routes: {
    nzqGetCalendarEvents(request, context) {
      const { include_ongoing, include_all_day = true, user_time_zone } = request;
      noteTimeZone(context, user_time_zone);
      const start = readTime(request.start_datetime, 'start_datetime');
      const end = readTime(request.end_datetime, 'end_datetime');
      checkArgument(end - start <= longestRange, 'The time between start and end is too long');
      // Without a connected calendar the list is empty, which is no error. Bad times are still
      // refused, as they are checked before.
      if (!new Connections(context).calendarType()) return { events: [] };
      // eventsOf also gives what began before the range and reaches into it. For a range from
      // 10:00, a meeting from 9:30 to 10:30 stays just with include_ongoing, whereas whole days
      // stay regardless of when they began.
      const events = eventsOf(context.user, { start, end, timeZone: user_time_zone })
        .filter((event) => include_all_day || !event.isAllDay)
        .filter((event) => include_ongoing || event.isAllDay || event.start >= start);
      return { events: events.map(eventToHit) };
    },
  },
};

function readTime(text: string, field: string): number {
  // Date.parse gives NaN for what it can't read, and NaN would slip through later comparisons
  // unnoticed.
  const time = Date.parse(text);
  checkArgument(Number.isFinite(time), `${field} must be a time`);
  return time;
}

export function eventToHit(event: CalendarEntry): SearchHit {
  const { id, title, start, end, isAllDay, guests, organizer } = event;
  // An entry doesn't tell who changed it last, so the organizer stands for both.
  const person = { display_name: organizer.name, email: organizer.email };
  return {
    uuid: id,
    id_3p: id,
    title,
    url: `https://calendar.example/event/${encodeURIComponent(id)}`,
    description: event.description,
    highlights: { body: { text: [event.description.replace(/<[^>]+>/g, '')] } },
    connector_info: {
      connector_id: 'googleCalendar',
      connector_name: 'googleCalendar',
      connector_type: { '.tag': 'googleCalendar' },
      display_name: workApps.googleCalendar.displayName,
      platform: { '.tag': 'duarc' },
    },
    record_type: { '.tag': 'event' },
    logical_type: 'event',
    file_type_info: { id: 'event', display_name: 'Event' },
    start_time: start,
    end_time: end,
    is_all_day: isAllDay,
    location: event.location,
    recurring_event_id: event.seriesId,
    creator: person,
    last_modifier: person,
    attendees: guests.map(({ name, email }) => ({ display_name: name, email })),
    attendees_count: guests.length,
    conference_links: event.meetingUrl ? [{ link: event.meetingUrl }] : [],
    attachments: event.attachments,
    provider_updated_at_ms: event.updatedAt,
  };
}
