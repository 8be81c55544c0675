/*
 * Tells whether a time fell on a day before that of `now`, going by the day count of `daysSince`.
 */
import { daysSince } from '#i18n/time-text.ts';

export function isOfEarlierDay(time: number, now: number): boolean {
  return daysSince(new Date(time), new Date(now)) > 0;
}
