import { getUiLocale } from '#i18n/i18n.ts';
import { formatDuration } from '#runtime/text/duration.ts';

/**
 * How long the user has waited for an answer: "7s", and minutes as on a clock.
 *
 * @param isOver the time stands still: quick answers differ by less than a second.
 */
export function formatWaitingTime(milliseconds: number, isOver: boolean): string {
  const seconds = Math.max(0, milliseconds) / 1000;
  if (seconds >= 60) return formatDuration(seconds);
  const digits = isOver && seconds < 10 ? 1 : 0;
  return new Intl.NumberFormat(getUiLocale(), {
    style: 'unit',
    unit: 'second',
    unitDisplay: 'narrow',
    minimumFractionDigits: digits,
    maximumFractionDigits: digits,
    roundingMode: 'floor',
  }).format(seconds);
}
