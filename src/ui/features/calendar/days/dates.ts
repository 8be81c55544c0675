import { getFirstDayOfWeek } from '#i18n/first-day-of-week.ts';
import { getUiLocale } from '#i18n/i18n.ts';

/** A day of this machine's calendar, such as "2027-01-14". */
export type DateKey = string;

export interface CalendarWeekDay {
  weekDayChar: string;
  isSelected: boolean;
  dateKey: DateKey;
  dayNumber: number;
}

export function toDateKey(date: Date): DateKey {
  const month = String(date.getMonth() + 1).padStart(2, '0');
  return `${date.getFullYear()}-${month}-${String(date.getDate()).padStart(2, '0')}`;
}

/** The first moment of a day. */
export function dateOfKey(key: DateKey): Date {
  const [year = 0, month = 1, day = 1] = key.split('-').map(Number);
  return new Date(year, month - 1, day);
}

/** By the calendar: a day is an hour longer or shorter when the clocks are changed. */
export function addDays(date: Date, days: number): Date {
  return new Date(date.getFullYear(), date.getMonth(), date.getDate() + days);
}

/** The days of the week around the selected one, from the one that weeks begin with here. */
export function weekAround(selected: DateKey): CalendarWeekDay[] {
  const date = dateOfKey(selected);
  const passed = (date.getDay() - getFirstDayOfWeek() + 7) % 7;
  return Array.from({ length: 7 }, (_, place) => {
    const day = addDays(date, place - passed);
    const dateKey = toDateKey(day);
    return {
      weekDayChar: day.toLocaleDateString(getUiLocale(), { weekday: 'narrow' }),
      isSelected: dateKey === selected,
      dateKey,
      dayNumber: day.getDate(),
    };
  });
}
