import { getUiLocale } from './i18n.ts';

/** The day with which weeks begin in calendars: from 0 for Sunday to 6. */
export function getFirstDayOfWeek(locale: string = getUiLocale()): number {
  return new Intl.Locale(locale).getWeekInfo().firstDay % 7;
}
