import type { Observable } from 'rxjs';
import type { SearchHit } from '#api/records/search-hit.ts';

/**
 * The user's calendar from ten minutes ago to twelve hours ahead, in the order of its times, which are
 * milliseconds since the epoch. `normalizeCalendarEventsForDisplay` makes of it what is shown. Runs in the main process.
 */
export interface CalendarEventsService {
  /** As it was known last, also before a restart. Undefined when that is nothing. */
  getCachedCalendarEvents(): Promise<SearchHit[] | undefined>;
  /** The whole calendar after each change from now on. */
  calendarEventsUpdates(): Observable<SearchHit[]>;
  /** How far the calendar can be trusted: as it is, then each change. */
  calendarKnowledge(): Observable<CalendarKnowledge>;
  /** Asks the cloud. A failure changes no event. */
  refreshCalendarEvents(): Promise<void>;
  /** Refreshes now and then every five minutes, until it is stopped. */
  startRefreshCalendarEvents(): void;
  stopRefreshCalendarEvents(): void;
}

/**
 * "current" when the cloud has told the events lately. "asking" at the start, when the machine has woken up and
 * when nobody has asked for a while, until the cloud has answered: what is known may be of another day. "failed"
 * when it gave no answer.
 */
export type CalendarKnowledge = 'asking' | 'current' | 'failed';

declare module '#mesh/services.ts' {
  interface Services {
    'calendar-events': CalendarEventsService;
  }
}
