/*
 * Picks a unit for a number of bytes, divides by it and joins the localized number and unit. The
 * size without its sign chooses the unit, but the signed count is formatted, so -1536 becomes
 * "-1.5 KB".
 */
import { ByteUnitVariant, byteUnitMessages } from './byte-units.ts';
import type { ViewerIntl } from './load-viewer-intl.ts';

export interface ByteSizeOptions {
  maximumFractionDigits?: number;
  spaceBeforeUnit?: boolean;
  /** "1 MB" in place of "1.00 MB". */
  trimZeros?: boolean;
  /**
   * True when left out; otherwise a negative size is shown as 0 bytes.
   */
  allowNegative?: boolean;
  variant?: ByteUnitVariant;
}

const [kib, mib, gib, tib] = [2 ** 10, 2 ** 20, 2 ** 30, 2 ** 40];

/** Such as "1.5 KB", in the viewer's language. */
export function formatByteSize(
  intl: Pick<ViewerIntl, 'formatMessage' | 'formatNumber'>,
  bytes: number | string,
  options: ByteSizeOptions = {},
): string {
  const { maximumFractionDigits = 2, spaceBeforeUnit = true, trimZeros = true } = options;
  const { allowNegative = true, variant = ByteUnitVariant.DEFAULT } = options;
  const count = allowNegative ? Number(bytes) : Math.max(0, Number(bytes));
  const messages = byteUnitMessages[variant];
  const size = Math.abs(count);
  // Below 1024 the options for fractions and for the space have no effect.
  if (size < kib) {
    const number = intl.formatNumber(count, { maximumFractionDigits: 0 });
    return `${number} ${intl.formatMessage(messages.bytes, { count })}`;
  }
  // Without fractions, GB goes on up to a full TB: 950 GB are 0.93 TB, which would be rounded to 1
  // TB.
  const isWhole = maximumFractionDigits === 0;
  // From 900 of a unit on, the next one reads better.
  const [unit, divisor] =
    size < 900 * kib
      ? (['KB', kib] as const)
      : size < 900 * mib
        ? (['MB', mib] as const)
        : size < 900 * gib || (isWhole && size < tib)
          ? (['GB', gib] as const)
          : (['TB', tib] as const);
  const number = intl.formatNumber(count / divisor, {
    maximumFractionDigits,
    minimumFractionDigits: trimZeros ? 0 : maximumFractionDigits,
  });
  return `${number}${spaceBeforeUnit ? ' ' : ''}${intl.formatMessage(messages[unit])}`;
}
