/*
 * Finds a day that a text names by its date, and moves past weekdays ahead for a calendar.
 * findDate reads month and number in either order, or a number alone as in "on the 5th", chooses
 * the month and year from today's date in the given time zone, and returns the words it found with
 * a period of one day.
 */
import { TimeZone } from '../calendar/time-zone.ts';
import type { Period } from '../search/query-parts.ts';

const months =
  'January February March April May June July August September October November December'.split(
    ' ',
  );
const month = `(${months.map((name) => `${name.slice(0, 3)}(?:${name.slice(3)})?`).join('|')})\\.?`;
const number = '(\\d{1,2})(?:st|nd|rd|th)?';
const datePattern = new RegExp(
  `\\b(?:on )?(?:the )?(?:${month} ${number}|${number}(?: of)? ${month})(?:,? \\d{4})?(?![\\w%])|\\bon the (\\d{1,2})(?:st|nd|rd|th)\\b(?! \\w*(?:day|floor|of)\\b)`,
  'i',
);
const oneDay = 24 * 60 * 60_000;
const halfYear = 183 * oneDay;

/** "On Tuesday" is the last one for what was written, and the next one for a calendar. */
export function toCome(period: Period, now: number): Period {
  // Just a single word that ends in "day" moves by a week; "yesterday" and "on January 5" stay
  // where they are.
  const isPast = period.end <= now && /^(?:on )?(?!yester)\w+day$/i.test(period.name);
  const later = isPast ? 7 * oneDay : 0;
  return { ...period, start: period.start + later, end: period.end + later };
}

/** A day that is named by its date, in the year that is meant: the one in which it is nearest. */
export function findDate(
  text: string,
  timeZone: string | undefined,
): { said: string; day: Period } | undefined {
  const [said = '', early, afterMonth, beforeMonth, late, alone] = datePattern.exec(text) ?? [];
  if (!said) return undefined;
  const zone = new TimeZone(timeZone);
  const today = Date.parse(zone.dayOf(Date.now()));
  const named = (early ?? late)?.slice(0, 3).toLowerCase();
  const date = Number(afterMonth ?? beforeMonth ?? alone);
  const now = new Date(today);
  const isNextMonth = !named && date < now.getUTCDate();
  const place = named
    ? months.findIndex((name) => name.toLowerCase().startsWith(named))
    : now.getUTCMonth() + (isNextMonth ? 1 : 0);
  // Date.UTC carries over: month 12 is January of the next year, and February 30 falls in March,
  // which the check below notices.
  const inYear = (more: number) => Date.UTC(now.getUTCFullYear() + more, place, date);
  // On December 10, the January 5 of the same year is over 330 days past, more than half a year,
  // so the next one is taken.
  const time = [-1, 0, 1].map(inYear).find((one) => one > today - halfYear) ?? today;
  // "On February 30"
  if (new Date(time).getUTCDate() !== date) return undefined;
  const day = new Date(time).toISOString().slice(0, 10);
  const name = `on ${months[new Date(time).getUTCMonth()]} ${date}`;
  const start = zone.at(day, 0);
  return { said, day: { name, start, end: start + oneDay } };
}
