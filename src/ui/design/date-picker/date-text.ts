import { isValidDate } from './calendar-days.ts';

/** How a date stands in a text field: month/day/year without padding, or as the owner says. */
export type DateFormat =
  | 'L/d/y'
  | {
      dateToString: (date: Date) => string;
      /** An invalid date, or null, for a text that isn't one. */
      stringToDate: (text: string) => Date | null;
    };

/** Empty for no date. */
export function dateToText(date: Date | null, format: DateFormat): string {
  if (!isValidDate(date)) return '';
  if (format !== 'L/d/y') return format.dateToString(date);
  return `${date.getMonth() + 1}/${date.getDate()}/${date.getFullYear()}`;
}

/** Null for a text that isn't a date, such as the 30th of February. */
export function textToDate(text: string, format: DateFormat): Date | null {
  const date = format === 'L/d/y' ? parseMonthDayYear(text) : format.stringToDate(text);
  return isValidDate(date) ? date : null;
}

/** Leading zeros are fine, and two digits mean a year of this century. */
function parseMonthDayYear(text: string): Date | null {
  const numbers = /^\s*(\d{1,2})\s*\/\s*(\d{1,2})\s*\/\s*(\d{4}|\d{2})\s*$/.exec(text);
  if (!numbers) return null;
  const [month = 0, day = 0, year = 0] = numbers.slice(1).map(Number);
  const date = new Date(0, 0, 1);
  date.setFullYear(numbers[3]?.length === 2 ? 2000 + year : year, month - 1, day);
  // Days that a month doesn't have run over into the next.
  return date.getMonth() === month - 1 && date.getDate() === day ? date : null;
}
