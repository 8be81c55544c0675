import { atom } from 'jotai';
import { concat, defer, filter } from 'rxjs';
import { normalizeCalendarEventsForDisplay } from '#meeting-model/shown-events.ts';
import { get, getp } from '#mesh/services.ts';
import { tagged } from '#runtime/logging/logger.ts';
import type { CalendarEvent } from '#typeahead/model.ts';
import { followed } from '#ui/page/followed.ts';

const log = tagged('Omnibox');

const recordsAtom = followed(() =>
  concat(
    defer(() => getp('calendar-events').getCachedCalendarEvents()),
    get('calendar-events').calendarEventsUpdates(),
  ).pipe(filter((records) => records !== undefined)),
);

const noEvents: readonly CalendarEvent[] = [];

/** Of today, whole days left out: nobody joins them. */
export const meetingsAtom = atom((get): readonly CalendarEvent[] =>
  (normalizeCalendarEventsForDisplay(get(recordsAtom)) ?? noEvents).filter(({ allDay }) => !allDay),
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
  getp('calendar-events')
    .refreshCalendarEvents()
    .catch((error: unknown) => log.warnRemoteNoPii('The meetings may be old', error));
}
