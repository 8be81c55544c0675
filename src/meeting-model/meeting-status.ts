import type { CalendarEvent } from './calendar-event.ts';

const minuteMs = 60_000;

export type MeetingStatus = 'Past' | 'InProgress' | 'Soon' | 'Future';

/** How the meeting stands to a time. It is "Soon" in the ten minutes before it begins. */
export function getMeetingStatus(
  { startTime, endTime }: Pick<CalendarEvent, 'startTime' | 'endTime'>,
  time: number,
  soonMs = 10 * minuteMs,
): MeetingStatus {
  if (endTime < time) return 'Past';
  if (startTime < time) return 'InProgress';
  return startTime < time + soonMs ? 'Soon' : 'Future';
}

/** The whole minutes that are left until then: 0 in the last one, and less once it has begun. */
export function minutesUntil(time: number, now: number): number {
  return Math.floor((time - now) / minuteMs);
}
