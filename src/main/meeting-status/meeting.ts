import type { Observable } from 'rxjs';
import type { CalendarEvent } from '#meeting-model/calendar-event.ts';

/** What the tray needs of an event. */
export type Meeting = Pick<CalendarEvent, 'uuid' | 'title' | 'startTime' | 'endTime' | 'allDay'> &
  Partial<CalendarEvent>;

/** Where meetings come from: the records of the calendar, and how they are read. */
export interface MeetingCalendar<CalendarRecord> {
  /** What was known last; undefined when that is nothing. */
  getCachedCalendarEvents(): Promise<readonly CalendarRecord[] | undefined>;
  /** All records, after each change. */
  calendarEventsUpdates(): Observable<readonly CalendarRecord[] | undefined>;
  /** In the order of their times. */
  toTrayCalendarEvents(
    records: readonly CalendarRecord[] | undefined,
  ): readonly Meeting[] | undefined;
}
