import { ignoreElements, merge, switchMap, timer } from 'rxjs';
import type { SearchHit } from '#api/records/search-hit.ts';
import { normalizeCalendarEventsForDisplay } from '#meeting-model/shown-events.ts';
import { get, getp } from '#mesh/services.ts';
import { tagged } from '#runtime/logging/logger.ts';
import type { MeetingCalendar } from './meeting.ts';

const log = tagged('meeting-status');
const refreshMs = 5 * 60_000;

/** The user's calendar, up to date for as long as its updates are followed. */
export const trayCalendar: MeetingCalendar<SearchHit> = {
  getCachedCalendarEvents: () => getp('calendar-events').getCachedCalendarEvents(),
  calendarEventsUpdates: () =>
    merge(
      get('calendar-events').calendarEventsUpdates(),
      // Nobody else asks the cloud while all windows are closed.
      timer(0, refreshMs).pipe(
        switchMap(() =>
          getp('calendar-events')
            .refreshCalendarEvents()
            .catch((error: unknown) => log.warnRemoteNoPii('The meetings may be old', error)),
        ),
        ignoreElements(),
      ),
    ),
  toTrayCalendarEvents: (records) => normalizeCalendarEventsForDisplay(records),
};
