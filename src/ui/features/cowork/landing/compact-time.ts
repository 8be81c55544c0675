import type { UiLocale } from '#i18n/locales.ts';

const units = [
  ['week', 7 * 24 * 60],
  ['day', 24 * 60],
  ['hour', 60],
  ['minute', 1],
] as const;

/**
 * How long ago something was, for narrow rows: "3h".
 *
 * @param time milliseconds since the epoch.
 */
export function compactTimeAgo(time: number, locale: UiLocale, now = Date.now()): string {
  const minutes = Math.max(1, Math.floor((now - time) / 60_000));
  const [unit, length] = units.find((candidate) => minutes >= candidate[1]) ?? ['minute', 1];
  const format = new Intl.NumberFormat(locale, { style: 'unit', unit, unitDisplay: 'narrow' });
  return format.format(Math.floor(minutes / length));
}
