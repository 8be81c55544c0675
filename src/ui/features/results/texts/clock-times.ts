/*
 * Turns moments and lengths of time into clock-like texts. The first two functions take
 * milliseconds, the one for recordings takes seconds; negative lengths count as 0 and fractions of
 * a second are dropped.
 */
import { getUiLocale } from '#i18n/i18n.ts';

/** Such as "9:30am". */
export function formatTimeOfDay(time: number): string {
  return new Date(time)
    .toLocaleTimeString(getUiLocale(), { hour: 'numeric', minute: 'numeric' })
    .toLowerCase()
    .replace(/\s/g, '');
}

/** How long something lasts: "01:05", with hours "01:02:05". Whole days don't show. */
export function formatTimeSpan(start: number, end: number): string {
  const seconds = Math.max(0, Math.floor((end - start) / 1000));
  const hours = Math.floor(seconds / 3600);
  const parts = [Math.floor(seconds / 60) % 60, seconds % 60];
  // The check uses the full hours and only the shown part wraps, so exactly 24 hours still give
  // "00:00:00", not "00:00".
  if (hours > 0) parts.unshift(hours % 24);
  return parts.map(twoDigits).join(':');
}

/** A place in a recording: "1:05", with hours "1:02:05". */
export function formatMediaTimestamp(seconds: number): string {
  const whole = Math.max(0, Math.floor(seconds));
  const hours = Math.floor(whole / 3600);
  const minutes = Math.floor(whole / 60) % 60;
  const minutesAndSeconds = `${hours > 0 ? twoDigits(minutes) : minutes}:${twoDigits(whole % 60)}`;
  return hours > 0 ? `${hours}:${minutesAndSeconds}` : minutesAndSeconds;
}

function twoDigits(value: number): string {
  return String(value).padStart(2, '0');
}
