/*
 * Turns a frequency into a sentence for the user, and gives the labels of hours, days and times
 * from which such sentences are made. Sentences come from the translations, while names of days
 * and hours come from Intl in the given locale. A time gets the name of its zone only when that is
 * not the machine's own.
 */
import { getUiLocale, t } from '#i18n/i18n.ts';
import type { ScheduleFrequency, TimeOfDay } from './schedule.ts';
import { isElsewhere } from './time-zones.ts';

/** "Daily at 9:00 AM" in the user's language; empty for a rule that only the cloud understands. */
export function describeScheduleFrequency(
  frequency: ScheduleFrequency,
  locale: string = getUiLocale(),
): string {
  switch (frequency.kind) {
    case 'none':
      return '';
    case 'hourly':
      return t('schedule_desc_hourly');
    case 'every_n_minutes':
      return t('schedule_desc_every_n_minutes', { count: frequency.minutes });
    case 'daily':
      return t('schedule_desc_daily', { time: timeLabel(frequency, locale) });
    case 'weekly': {
      // Days are named in the order in which the frequency holds them; nothing sorts them here.
      const names = frequency.daysOfWeek.map((day) => dayLabel(day, 'long', locale));
      return t('schedule_desc_weekly', {
        days: new Intl.ListFormat(locale, { type: 'conjunction' }).format(names),
        time: timeLabel(frequency, locale),
      });
    }
  }
}

/** "9:00 AM", or "9:00 AM (Japan Time)" for somebody who is elsewhere. */
export function timeLabel(
  { hourOfDay, timeZone }: TimeOfDay,
  locale: string = getUiLocale(),
): string {
  // The hour isn't converted to the user's clocks: it is the hour in timeZone, which is why the
  // zone has to be named when it is another one.
  const hour = hourLabel(hourOfDay, locale);
  return isElsewhere(timeZone) ? `${hour} (${zoneName(timeZone, locale)})` : hour;
}

function zoneName(timeZone: string, locale: string): string {
  // Intl throws a RangeError for a zone that it doesn't know. A rule from the cloud may hold such
  // a name, and then the name itself is shown.
  try {
    const format = new Intl.DateTimeFormat(locale, { timeZone, timeZoneName: 'shortGeneric' });
    const name = format.formatToParts().find(({ type }) => type === 'timeZoneName');
    return name?.value ?? timeZone;
  } catch {
    return timeZone;
  }
}

/** "9:00 AM" */
export function hourLabel(hourOfDay: number, locale: string = getUiLocale()): string {
  // The date is made and formatted by the same local clocks, so the hour comes out as it went in.
  return new Date(2001, 0, 7, hourOfDay).toLocaleTimeString(locale, { timeStyle: 'short' });
}

/** @param day from 0 for Sunday. */
export function dayLabel(
  day: number,
  weekday: 'long' | 'short' | 'narrow',
  locale: string = getUiLocale(),
): string {
  // 7 January 2001 was a Sunday.
  return new Date(2001, 0, 7 + day).toLocaleDateString(locale, { weekday });
}
