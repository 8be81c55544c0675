import { nextDay, TimeZone } from '../calendar/time-zone.ts';

/** As people say it, to go into a sentence: "today", "on Monday", "on March 3". */
export function tellDay(time: number, timeZone: string | undefined): string {
  const zone = new TimeZone(timeZone);
  const day = zone.dayOf(time);
  const today = zone.dayOf(Date.now());
  if (day === today) return 'today';
  if (nextDay(day) === today) return 'yesterday';
  if (nextDay(today) === day) return 'tomorrow';
  const distance = (Date.parse(day) - Date.parse(today)) / (24 * 60 * 60_000);
  const isNear = Math.abs(distance) < 7;
  const options: Intl.DateTimeFormatOptions = isNear
    ? { weekday: 'long' }
    : { month: 'long', day: 'numeric' };
  // The day is known: no time zone may move it.
  const name = new Intl.DateTimeFormat('en', { ...options, timeZone: 'UTC' }).format(
    Date.parse(day),
  );
  return `on ${name}`;
}

/** "9:15 AM" */
export function tellHour(time: number, timeZone: string | undefined): string {
  const zone = new TimeZone(timeZone);
  const minutes = Math.round((time - zone.at(zone.dayOf(time), 0)) / 60_000);
  return new Intl.DateTimeFormat('en', { timeStyle: 'short', timeZone: 'UTC' }).format(
    minutes * 60_000,
  );
}
