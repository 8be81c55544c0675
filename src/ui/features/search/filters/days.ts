import { getUiLocale } from '#i18n/i18n.ts';

export function startOfDay(date: Date): Date {
  return new Date(date.getFullYear(), date.getMonth(), date.getDate());
}

/** The last millisecond of it. */
export function endOfDay(date: Date): Date {
  return new Date(date.getFullYear(), date.getMonth(), date.getDate(), 23, 59, 59, 999);
}

/** As users write a day in numbers, such as "3/12/2026" or "2026-03-12". */
export function dayToText(date: Date): string {
  return formatOf().format(date);
}

/** What a calendar writes, in the language of the page. */
export function calendarTexts() {
  const locale = getUiLocale();
  const month = new Intl.DateTimeFormat(locale, { month: 'long', year: 'numeric' });
  const weekday = new Intl.DateTimeFormat(locale, { weekday: 'narrow' });
  return {
    monthLabelFormat: month.format,
    weekdayLabelFormat: weekday.format,
    // The others that we speak begin on Sunday.
    firstDayOfWeek: locale === 'en-GB' ? 1 : 0,
  };
}

/** Undefined for a text that is no day, such as the 30th of February. Digits may be wide, as in “２０２７”. */
export function textToDay(text: string): Date | undefined {
  const order = formatOf()
    .formatToParts(new Date())
    .flatMap(({ type }) => (type === 'day' || type === 'month' || type === 'year' ? type : []));
  const numbers = text.normalize('NFKC').match(/\d+/g);
  if (numbers?.length !== order.length) return undefined;
  const numberOf = (part: (typeof order)[number]) => Number(numbers[order.indexOf(part)]);
  const year = numberOf('year');
  const date = new Date(0, 0, 1);
  date.setFullYear(year < 100 ? 2000 + year : year, numberOf('month') - 1, numberOf('day'));
  // Days that a month doesn't have run over into the next.
  const isDay = date.getMonth() === numberOf('month') - 1 && date.getDate() === numberOf('day');
  return isDay ? date : undefined;
}

function formatOf(): Intl.DateTimeFormat {
  return new Intl.DateTimeFormat(getUiLocale(), {
    day: 'numeric',
    month: 'numeric',
    year: 'numeric',
  });
}
