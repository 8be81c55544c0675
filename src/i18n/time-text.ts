import { getUiLocale, i18n } from './i18n.ts';

export interface TimeTextOptions {
  /** Begins with a capital letter. */
  capitalize?: boolean;
  /** "5 min. ago" in place of "5 minutes ago". */
  abbreviateTime?: boolean;
  /** "Mar 5, 2026" in place of "March 5, 2026". */
  abbreviateDate?: boolean;
  /** Follows a verb, as in "Updated March 5, 2026". Some languages put a word before the date then. */
  afterVerb?: boolean;
}

const minute = 60_000;
const hour = 60 * minute;

/**
 * How long ago something was, in the user's language: "5 minutes ago", "yesterday" and, after ten days,
 * the date. Empty for a time that is none.
 *
 * @param time milliseconds since the epoch.
 */
export function formatTimeAgo(time: number, options: TimeTextOptions = {}): string {
  const date = new Date(time);
  if (Number.isNaN(date.getTime())) return '';
  const text = describe(date, options);
  return options.capitalize
    ? text.charAt(0).toLocaleUpperCase(getUiLocale()) + text.slice(1)
    : text;
}

/**
 * A moment among others of the same day: "Today at 9:12 AM", "Mar 5, 2026, 9:12 AM".
 *
 * @param time milliseconds since the epoch.
 */
export function formatMoment(time: number, { withSeconds = false } = {}): string {
  const date = new Date(time);
  if (Number.isNaN(date.getTime())) return '';
  const format = momentFormat(getUiLocale(), withSeconds ? 'medium' : 'short');
  return daysSince(date) === 0
    ? i18n.t('today_at_time', { time: format.time.format(date) })
    : format.moment.format(date);
}

/** The same with a text before it, such as "Modified". Empty without a date. */
export function formatRelativeDate(date: Date | undefined, prefix = ''): string {
  const text = date ? formatTimeAgo(date.getTime()) : '';
  return text && [prefix, text].filter(Boolean).join(' ');
}

function describe(
  date: Date,
  { abbreviateTime, abbreviateDate, afterVerb }: TimeTextOptions,
): string {
  const locale = getUiLocale();
  const relative = relativeFormat(locale, abbreviateTime ? 'short' : 'long');
  const elapsed = Date.now() - date.getTime();
  const days = daysSince(date);
  // Clocks of servers are a little ahead at times.
  if (elapsed < minute) return i18n.t('seconds_ago');
  if (elapsed < hour) return relative.format(-Math.floor(elapsed / minute), 'minute');
  if (elapsed < 12 * hour || days === 0) {
    return relative.format(-Math.floor(elapsed / hour), 'hour');
  }
  if (days <= 10) return relative.format(-days, 'day');
  const text = dateFormat(locale, abbreviateDate ? 'medium' : 'long').format(date);
  return afterVerb ? i18n.t('date_after_verb', { date: text }) : text;
}

// Making a format costs far more than using it, and lists ask for one in every row.
const relativeFormat = remembered(
  (locale, style: 'short' | 'long') =>
    new Intl.RelativeTimeFormat(locale, { numeric: 'auto', style }),
);
const dateFormat = remembered(
  (locale, dateStyle: 'medium' | 'long') => new Intl.DateTimeFormat(locale, { dateStyle }),
);
const momentFormat = remembered((locale, timeStyle: 'short' | 'medium') => ({
  time: new Intl.DateTimeFormat(locale, { timeStyle }),
  moment: new Intl.DateTimeFormat(locale, { dateStyle: 'medium', timeStyle }),
}));

function remembered<Style extends string, Format>(make: (locale: string, style: Style) => Format) {
  const formats = new Map<string, Format>();
  return (locale: string, style: Style): Format => {
    const key = `${locale} ${style}`;
    const format = formats.get(key) ?? make(locale, style);
    formats.set(key, format);
    return format;
  };
}

/** By the calendar, whatever the clock does when summer begins: 1 is yesterday. */
export function daysSince(date: Date, now = new Date()): number {
  const dayOf = (value: Date) => Date.UTC(value.getFullYear(), value.getMonth(), value.getDate());
  return Math.round((dayOf(now) - dayOf(date)) / (24 * hour));
}
