/*
 * Feeds typed text to calculate and compares the answer, which is undefined for whatever shouldn't
 * count as a calculation. The flag and the number format are variables that the provided services
 * read on each call, so a test changes them by assignment. The tests share one evaluator and
 * nothing is reset between them, so their order matters.
 */
import { expect, test } from 'vitest';
import { i18n } from '#i18n/i18n.ts';
import { startTestProcess } from '#runtime/test-process.ts';
import type { NumberFormat, SettingKey, Settings } from '#services/settings/contract.ts';
import { calculate } from './calculate.ts';

let isFlagOn = false;
let numberFormat: NumberFormat = 'comma_period';

const services = startTestProcess();
// While this gives false, calculate takes 'comma_period' without asking the settings.
services.provide('experimentation', { getCachedOrFetchFeatureValue: async () => isFlagOn });
services.provide('settings', {
  get: async <K extends SettingKey>() => ({ numberFormat }) as Settings[K],
});

test.each([
  // Before anything else has been calculated.
  ['e+e', '5.43656'],
  ['12*7', '84'],
  ['12*7=', '84'],
  ['12 * 7 = ', '84'],
  ['42', undefined],
  ['42=', undefined],
  ['42.0', '42'],
  ['1,000', '1,000'],
  ['1,000+1', '1,001'],
  ['max(1,2)', '2'],
  ['0.1+0.2', '0.3'],
  ['2/3', '0.66667'],
  ['１２＊７＝', '84'],
  ['3*5²', undefined],
  ['-1234.5*1', '-1,234.5'],
  ['-1234.5', undefined],
  ['0.0000001*1', '0'],
  ['2^60', undefined],
  ['PI', '3.14159'],
  ['e', undefined],
  ['sqrt(-4)', undefined],
  ['1/0', undefined],
  ['5 > 3', undefined],
  ['budget', undefined],
  ['"12"', undefined],
  ['2027-01-05', undefined],
  ['5/1/2027', undefined],
  ['2027-5-1', '2,021'],
  ['+1-555-0100', undefined],
  ['089/1234567', undefined],
  ['555-123-4567', undefined],
  ['500-100-20', '380'],
])('%s gives %o', async (query, answer) => {
  expect(await calculate(query)).toBe(answer);
});

test('what one query sets the next may use', async () => {
  expect(await calculate('width = 3')).toBe('3');
  expect(await calculate('width * 2')).toBe('6');
});

test('nothing that is typed keeps the process busy', async () => {
  // Left to themselves they take minutes, or all memory.
  await calculate('f(n) = f(n-1) + f(n-2)');
  // The last one calls the function defined just above, which has no first value and so calls
  // itself without end.
  for (const query of ['1:1e9', 'isPrime(9007199254740881)', 'combinations(1e9,5e8)', 'f(9)']) {
    expect(await calculate(query)).toBeUndefined();
  }
  // These are 401 characters, over the limit of 200, so calculate gives up before the evaluator
  // sees them.
  expect(await calculate(`1${'+1'.repeat(200)}`)).toBeUndefined();
});

test('numbers are read and written as the user writes them', async () => {
  isFlagOn = true;
  numberFormat = 'period_comma';
  expect(await calculate('1.234,5*2')).toBe('2.469');
  expect(await calculate('1,5*3')).toBe('4,5');
  numberFormat = 'space_comma';
  expect(await calculate('1 234,5*2')).toBe('2 469');
  expect(await calculate('5 mod 3')).toBe('2');
  numberFormat = 'locale_default';
  expect(await calculate('1,000*2')).toBe('2,000');
  // 'locale_default' is resolved on each call, so the same setting now follows the new language.
  await i18n.changeLanguage('fr-CA');
  expect(await calculate('1 000*2,5')).toBe('2 500');
});
