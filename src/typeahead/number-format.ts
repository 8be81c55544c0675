import { getLanguageCode } from '#i18n/i18n.ts';
import type { NumberFormat } from '#services/settings/contract.ts';

/** A format with its signs: the user's choice, or what is usual in their language. */
export type WrittenNumberFormat = Exclude<NumberFormat, 'locale_default'>;

interface Signs {
  group: string;
  decimal: string;
  /** Digits in groups of three, as people write them. */
  grouped: RegExp;
}

const signs: Readonly<Record<WrittenNumberFormat, Signs>> = {
  comma_period: { group: ',', decimal: '.', grouped: groupedBy(',') },
  period_comma: { group: '.', decimal: ',', grouped: groupedBy('\\.') },
  space_comma: { group: ' ', decimal: ',', grouped: groupedBy('\\s') },
};

function groupedBy(group: string): RegExp {
  return new RegExp(`(?<![\\p{L}\\d])\\d{1,3}(?:${group}\\d{3})+(?!\\d)`, 'gu');
}

function getLocaleNumberFormat(languageCode: string): WrittenNumberFormat {
  return languageCode === 'fr-CA' ? 'space_comma' : 'comma_period';
}

/** The format with its signs, in the language of the moment. */
export function resolveNumberFormat(format: NumberFormat): WrittenNumberFormat {
  return format === 'locale_default' ? getLocaleNumberFormat(getLanguageCode()) : format;
}

/** Every number in the text, which has them as programs write them. */
export function formatNumber(
  value: number | string,
  format: WrittenNumberFormat = 'comma_period',
): string {
  const { group, decimal } = signs[format];
  return String(value).replace(/(\d+)(?:\.(\d+))?/g, (_, whole: string, decimals?: string) => {
    const grouped = whole.replace(/\B(?=(?:\d{3})+$)/g, group);
    return decimals === undefined ? grouped : grouped + decimal + decimals;
  });
}

/**
 * The text with its numbers as programs write them. A sign that groups digits in threes goes; anywhere
 * else it means something: in "max(1,2)" it parts two numbers.
 */
export function normalizeNumbers(text: string, format: WrittenNumberFormat): string {
  const { decimal, grouped } = signs[format];
  return text.replace(grouped, (digits) => digits.replace(/\D/g, '')).replaceAll(decimal, '.');
}
