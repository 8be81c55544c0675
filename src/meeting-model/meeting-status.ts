import type { CalendarEvent } from './calendar-event.ts';

export type MeetingStatus = 'Past' | 'InProgress' | 'Soon' | 'Future';

/** How the meeting stands to a time. It is "Soon" in the ten minutes before it begins. */
export function getMeetingStatus(
  { startTime, endTime }: Pick<CalendarEvent, 'startTime' | 'endTime'>,
  time: number,
  soonMs = 10 * 60_000,
): MeetingStatus {
  if (endTime < time) return 'Past';
  if (startTime < time) return 'InProgress';
  return startTime < time + soonMs ? 'Soon' : 'Future';
}
