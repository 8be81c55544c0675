import { getp } from '#mesh/services.ts';
import { ensureErrorObject, reportLogOnlyError } from '#runtime/errors/report.ts';
import { getCachedOrFetchFeatureValue } from '#runtime/flags/client.ts';
import { movePoint } from '#runtime/round-to.ts';
import {
  formatNumber,
  normalizeNumbers,
  resolveNumberFormat,
  type WrittenNumberFormat,
} from '#typeahead/number-format.ts';
import { isEvaluatorWanted, loadEvaluator } from './evaluator.ts';

/** Characters. */
const longestQuery = 200;
/** Such as "2027-01-05" and "5/1/2027": who types a day looks for it, not for a difference. */
const day = /^(?:(?:19|20)\d\d([-/])\d\d\1\d\d|\d\d?([-/])\d\d?\2(?:19|20)\d\d)$/;
/**
 * Such as "+1-555-0100", "089/1234567" and "555-123-4567". Nobody calculates with a number that begins with 0, and
 * Enter would replace what the caller had copied.
 */
const phoneNumber = /^[+\d][\d\s()/-]*$/;
const beginningOfPhoneNumbers = /^\+|(?<!\d)0\d|^\d{3}-\d{3}-\d{4}$/;
/** Anything else has no value, unless an earlier calculation has given it one. A lone "e" is mostly a word. */
const beginningOfCalculations = /[\d(=]|\b(?:pi|tau|phi)\b|[-+*/^]\s*e\b/;

/** The result of what is typed, in the user's number format; undefined when it is no calculation. */
export async function calculate(typed: string): Promise<string | undefined> {
  const query = withNarrowSigns(typed);
  // A single letter is the beginning of a word, also if it is the name of a constant.
  if (query.length > longestQuery || /^\p{L}$/u.test(query) || isName(query)) return undefined;
  // Who is used to pocket calculators ends with an equals sign.
  const text = query.replace(/\s*=\s*$/, '').toLocaleLowerCase();
  if (!beginningOfCalculations.test(text) && !isEvaluatorWanted()) return undefined;
  const evaluator = await loadEvaluator();
  // Most queries are words, which have no value whatever the format is.
  if (!/\d/.test(text) && evaluator.evaluate(text) === undefined) return undefined;
  const format = await getCalculatorNumberFormat();
  const value = evaluator.evaluate(normalizeNumbers(text, format));
  if (value === undefined || String(value) === text) return undefined;
  const rounded = roundToDecimals(value);
  return rounded === undefined ? undefined : formatNumber(rounded, format);
}

/** Digits that stand for a day or a telephone. */
function isName(query: string): boolean {
  return day.test(query) || (phoneNumber.test(query) && beginningOfPhoneNumbers.test(query));
}

/** Japanese input methods write digits and signs as wide as their letters: “１２＊７”. */
function withNarrowSigns(text: string): string {
  return text.replace(/[\uff01-\uff5e]/g, (sign) =>
    String.fromCharCode(sign.charCodeAt(0) - 0xfee0),
  );
}

/** To five decimals, halves upwards. Undefined for numbers with more digits than can be relied on. */
function roundToDecimals(value: number): number | undefined {
  if (Math.abs(value) >= 1e16) return undefined;
  // Adding 0 takes the sign from a zero.
  return movePoint(Math.round(movePoint(value, 5)), -5) + 0;
}

let hasReported = false;

async function getCalculatorNumberFormat(): Promise<WrittenNumberFormat> {
  try {
    const flag = await getCachedOrFetchFeatureValue('vesk_2026_04_17_i18n_friendly_calculator');
    if (flag !== true) return 'comma_period';
    const setting = await getp('settings').get('calculator');
    return resolveNumberFormat(setting?.numberFormat ?? 'locale_default');
  } catch (error) {
    const message = 'Failed to load calculator number format preference, falling back to default';
    if (!hasReported) reportLogOnlyError(ensureErrorObject(error), message);
    hasReported = true;
    return 'comma_period';
  }
}
