/*
 * Reshapes a calendar event into a search result, so that the typeahead can describe it with the
 * code it uses for documents. A missing address becomes null, and the attendees are copied into a
 * new list.
 */
import { getConnectorTypeFromUrl } from '#chat-model/connector-of-url.ts';
import type { CalendarEvent } from '#typeahead/model.ts';
import { getConnectorRegistryEntry } from '#ui/features/connectors/entry.ts';
import type { ShownResult } from '../shown-result.ts';

/** An event of the user's calendar as the search would have found it. */
export function eventToResult(event: CalendarEvent): ShownResult {
  const { uuid, title, startTime, endTime, allDay, calendarUrl, meetingUrl, attendees } = event;
  // An event without an address, or with one that yields no connector, counts as one of Google
  // Calendar.
  const connectorName = getConnectorTypeFromUrl(calendarUrl ?? '') ?? 'googleCalendar';
  return {
    uuid,
    title,
    url: calendarUrl ?? null,
    recordType: { '.tag': 'event' },
    logicalType: 'event',
    startTime,
    endTime,
    isAllDay: allDay,
    providerUpdateAtMs: event.providerUpdatedAtMs ?? null,
    conferenceLinks: meetingUrl ? [{ link: meetingUrl }] : [],
    attendees: [...(attendees ?? [])],
    connectorInfo: {
      connectorId: connectorName,
      connectorName,
      connectorType: connectorName,
      displayName: getConnectorRegistryEntry(connectorName).displayName,
      connectorIconUrl: '',
      platform: null,
    },
  };
}
