/*
 * Turns the guests and the times of an event into short texts in the language of the interface.
 * The facts are worked out here and the wording is left to the translations. Today is read from
 * the system clock at each call, so the same range can give another text a day later.
 */
import { getUiLocale, t } from '#i18n/i18n.ts';
import type { CalendarPerson } from '#meeting-model/calendar-event.ts';
import { getShortDisplayName } from '#runtime/text/person-name.ts';
import { toDateKey } from '../days/dates.ts';

/** "Maya L., Tomás R. and 3 others". The total may count people whom the calendar doesn't list. */
export function formatGuestSummary(
  attendees: readonly CalendarPerson[],
  totalCount: number,
): string {
  // A total below the length of the list is ignored: 2 attendees with a total of 0 count as 2.
  const total = Math.max(totalCount, attendees.length);
  // People without a name drop out here but stay in the total, so first is the first one with a
  // name.
  const [first, second] = attendees
    .map(({ display_name = '' }) => getShortDisplayName(display_name, getUiLocale()))
    .filter(Boolean);
  if (!first) return t('num_guests', { count: total });
  if (second) {
    // Of 5 guests the count is 3. Of 2 it is 0, and the text then mentions no others.
    return t('two_known_guests', { guest_one: first, guest_two: second, count: total - 2 });
  }
  return total > 1 ? t('one_known_guest', { guest_one: first, count: total - 1 }) : first;
}

/** "9:15 AM – 9:30 AM"; of whole days the first and the last. */
export function formatMeetingTimeRange(
  startTime: number,
  endTime: number,
  isAllDay: boolean,
): string {
  if (!isAllDay) {
    return t('meeting_times', { startTime: clockTime(startTime), endTime: clockTime(endTime) });
  }
  const start = new Date(startTime);
  // The last day ends where the next one begins.
  const last = new Date(Math.max(startTime, endTime - 1));
  // From midnight of the 14th to midnight of the 15th, the last moment is still on the 14th, so
  // this is one day.
  if (toDateKey(start) === toDateKey(last)) return t('all_day', { day: dayName(start) });
  const isStartToday = isToday(start);
  // The year is compared too, or January of one year and of the next would pass for the same
  // month.
  const isSameMonth =
    start.getMonth() === last.getMonth() && start.getFullYear() === last.getFullYear();
  // The end leaves out its month only where the start has named it: "January 20 - 22", but "Today
  // - January 16".
  return t('all_day_multi_day', {
    start: dayName(start),
    end: dayName(last, isSameMonth && !isStartToday),
  });
}

function dayName(date: Date, isMonthKnown = false): string {
  if (isToday(date)) return t('today');
  return date.toLocaleDateString(getUiLocale(), {
    day: 'numeric',
    ...(!isMonthKnown && { month: 'long' }),
  });
}

const isToday = (date: Date) => toDateKey(date) === toDateKey(new Date());

function clockTime(time: number): string {
  return new Date(time).toLocaleTimeString(getUiLocale(), {
    hour: 'numeric',
    minute: 'numeric',
    hour12: true,
  });
}
