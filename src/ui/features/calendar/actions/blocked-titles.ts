import type { CalendarEvent } from '#meeting-model/calendar-event.ts';

const blocked = /^block$|focus\s*time|out\s*of\s*office|time\s*off|\booo\b|\bpto\b|vacation/i;

/** Time that somebody keeps free: nothing happens that one could prepare for. */
export function isBlockedCalendarTitle({
  title,
  description,
}: Pick<CalendarEvent, 'title' | 'description'>): boolean {
  const name = title.trim();
  return name ? blocked.test(name) : !description?.content;
}
