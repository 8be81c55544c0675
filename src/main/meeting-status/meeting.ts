import type { Observable } from 'rxjs';

/** An event of the user's calendar. Times are milliseconds since the epoch. */
export interface Meeting {
  uuid: string;
  startTime: number;
  endTime: number;
  allDay: boolean;
  title: string;
  /** HTML in most calendars. */
  description?: { content?: string } | undefined;
  attendees?: readonly { display_name?: string; email?: string }[];
  /** Where one joins. */
  meetingUrl?: string | undefined;
  /** Its page in the calendar. */
  calendarUrl?: string | undefined;
}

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

export type MeetingStatus = 'Past' | 'InProgress' | 'Soon' | 'Future';

/** How the meeting stands to a time. It is "Soon" in the ten minutes before it begins. */
export function getMeetingStatus(
  { startTime, endTime }: Pick<Meeting, 'startTime' | 'endTime'>,
  time: number,
  soonMs = 10 * 60_000,
): MeetingStatus {
  if (endTime < time) return 'Past';
  if (startTime < time) return 'InProgress';
  return startTime < time + soonMs ? 'Soon' : 'Future';
}
