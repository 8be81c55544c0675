import { getUiLocale, t } from '#i18n/i18n.ts';
import { formatTimeAgo } from '#i18n/time-text.ts';
import { formatTimeOfDay } from './clock-times.ts';

/** Milliseconds since the epoch. What is missing or 0 isn't known. */
export interface EventTimes {
  isAllDay?: boolean | null | undefined;
  startTime?: number | null | undefined;
  endTime?: number | null | undefined;
}

const second = 1000;
const minute = 60 * second;
const hour = 60 * minute;

/** When an event is and how far away: "9:30am - 10:00am · in 25 min". Empty without times. */
export function formatCalendarSubtitle(event: EventTimes): string {
  const timeRange = formatTimeRange(event);
  const timeUntil = formatEventTiming(event);
  return timeRange && timeUntil
    ? t('calendar_subtitle_time_range_with_time_until', { timeRange, timeUntil })
    : timeRange || timeUntil || '';
}

function formatTimeRange({ isAllDay, startTime, endTime }: EventTimes): string {
  if (isAllDay) return t('calendar_subtitle_all_day');
  if (!isTime(startTime) || !isTime(endTime)) return '';
  return t('calendar_subtitle_start_end_time_range', {
    startTime: formatTimeOfDay(startTime),
    endTime: formatTimeOfDay(endTime),
  });
}

/** How long an event has been running, or how far away it is. */
export function formatEventTiming(event: EventTimes): string | undefined {
  const { isAllDay, startTime, endTime } = event;
  if (!isTime(startTime) || !isTime(endTime)) return undefined;
  if (isAllDay) return formatTimeToEvent(sameClockHere(startTime), sameClockHere(endTime));
  const now = Date.now();
  if (now <= startTime || now >= endTime) return formatTimeToEvent(startTime, endTime);
  const { hours, minutes } = splitEventDuration(event, 'in_progress');
  return formatEventRelativeDuration('in_progress', hours, minutes);
}

export function formatTimeToEvent(start: number, end: number): string {
  const now = Date.now();
  const away = start - now;
  if (away < 0) {
    if (away > -minute) return t('time_to_event_just_now');
    return now < end ? t('time_to_event_now') : formatTimeAgo(end, { capitalize: true });
  }
  if (away < minute) return t('time_to_event_less_than_a_minute');
  if (away < hour) return t('time_to_event_minutes', { count: Math.floor(away / minute) });
  switch (daysFromToday(start)) {
    case 0:
      return t('time_to_event_hours', { count: Math.floor(away / hour) });
    case 1:
      return t('time_to_event_tomorrow');
    default:
      return new Date(start).toLocaleDateString(getUiLocale(), {
        year: 'numeric',
        month: 'short',
        day: 'numeric',
      });
  }
}

export type EventStatus = 'in_progress' | 'upcoming';

/** Since the start, or until it. A full hour stays 60 minutes. */
export function splitEventDuration(
  event: { startTime?: number | null | undefined; start_time?: number | null | undefined },
  status: EventStatus,
): { hours: number; minutes: number } {
  const start = event.start_time ?? event.startTime ?? 0;
  const elapsed = status === 'in_progress' ? Date.now() - start : start - Date.now();
  const minutes = Math.max(0, Math.round(elapsed / minute));
  if (minutes <= 60) return { hours: 0, minutes };
  return { hours: Math.floor(minutes / 60), minutes: minutes % 60 };
}

export function formatEventRelativeDuration(
  status: EventStatus,
  hours: number,
  minutes: number,
): string {
  const values = { hours, minutes };
  if (status === 'in_progress') {
    if (hours === 0) return minutes === 0 ? t('now') : t('minutes_ago', values);
    if (minutes === 0) return t(hours === 1 ? 'hour_ago' : 'hours_ago', values);
    return t(hours === 1 ? 'hour_and_minutes_ago' : 'hours_and_minutes_ago', values);
  }
  if (hours === 0) return t('minutes_until', { ...values, minutes: Math.max(1, minutes) });
  if (minutes === 0) return t(hours === 1 ? 'hour_until' : 'hours_until', values);
  return t(hours === 1 ? 'hour_and_minutes_until' : 'hours_and_minutes_until', values);
}

/**
 * All-day events are stored as midnight in UTC, and are meant for that day wherever one is: the same
 * date and clock in the time zone of this machine.
 */
export function sameClockHere(time: number): number {
  const date = new Date(time);
  return new Date(
    date.getUTCFullYear(),
    date.getUTCMonth(),
    date.getUTCDate(),
    date.getUTCHours(),
    date.getUTCMinutes(),
    date.getUTCSeconds(),
    date.getUTCMilliseconds(),
  ).getTime();
}

function isTime(time: number | null | undefined): time is number {
  return typeof time === 'number' && time > 0;
}

/** By the calendar, whatever the clock does when summer begins. */
export function daysFromToday(time: number): number {
  const dayOf = (date: Date) => Date.UTC(date.getFullYear(), date.getMonth(), date.getDate());
  return Math.round((dayOf(new Date(time)) - dayOf(new Date())) / (24 * hour));
}
