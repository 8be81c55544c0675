/** Days are dates whose time of day doesn't matter. They follow the calendar of the computer. */

/** The same calendar day; whatever isn't a valid date is only the same as itself. */
export function isSameDay(a: Date | null, b: Date | null): boolean {
  if (!isValidDate(a) || !isValidDate(b)) return a === b;
  return startOfDay(a).getTime() === startOfDay(b).getTime();
}

export function isEarlierDay(a: Date, b: Date): boolean {
  return startOfDay(a) < startOfDay(b);
}

export function isSameMonth(a: Date, b: Date): boolean {
  return a.getFullYear() === b.getFullYear() && a.getMonth() === b.getMonth();
}

export function isValidDate(date: Date | null): date is Date {
  return date !== null && !Number.isNaN(date.getTime());
}

export function startOfMonth(date: Date): Date {
  return changed(date, (day) => day.setDate(1));
}

/** Not a number of hours: days on which the clock changes are shorter or longer. */
export function addDays(date: Date, count: number): Date {
  return changed(date, (day) => day.setDate(day.getDate() + count));
}

/** The first day of a month so many months later. */
export function addMonths(date: Date, count: number): Date {
  return changed(date, (day) => day.setMonth(day.getMonth() + count, 1));
}

/** The first day of the same month in another year. */
export function withYear(date: Date, year: number): Date {
  return changed(date, (day) => day.setFullYear(year, day.getMonth(), 1));
}

/** The cells of a month in rows of seven: null for each weekday before its first day. */
export function monthCells(month: Date, firstDayOfWeek: number): (Date | null)[] {
  const first = startOfMonth(month);
  const blanks = (first.getDay() - firstDayOfWeek + 7) % 7;
  const length = addDays(addMonths(first, 1), -1).getDate();
  return [
    ...Array.from({ length: blanks }, () => null),
    ...Array.from({ length }, (_, index) => addDays(first, index)),
  ];
}

/** One date for each weekday, to make its label from. */
export function weekdays(firstDayOfWeek: number): Date[] {
  // The first of January 2023 was a Sunday.
  return Array.from({ length: 7 }, (_, index) => new Date(2023, 0, 1 + firstDayOfWeek + index));
}

function startOfDay(date: Date): Date {
  return changed(date, () => {});
}

function changed(date: Date, change: (day: Date) => void): Date {
  const day = new Date(date);
  day.setHours(0, 0, 0, 0);
  change(day);
  return day;
}
