/*
 * Checks the steps of 1024, the one decimal below ten, and the sign and unit a language sets.
 */
import { expect, test } from 'vitest';
import { i18n, t } from '#i18n/i18n.ts';
import { formatFileSize } from './file-size.ts';

test.each([
  [0, '0 B'],
  [1023, '1023 B'],
  [1024, '1.0 KB'],
  [1536, '1.5 KB'],
  [10 * 1024, '10 KB'],
  [3 * 1024 ** 3, '3.0 GB'],
  [2048 * 1024 ** 4, '2048 TB'],
])('%d bytes are %s', (bytes, text) => {
  expect(formatFileSize(bytes, t)).toBe(text);
});

test('sizes have the decimal sign of the language', async () => {
  i18n.addMessages('fr-CA', { decimal_sign: ',', file_size_unit_kb: '{{size}} Ko' });
  await i18n.changeLanguage('fr-CA');
  expect(formatFileSize(1536, t)).toBe('1,5 Ko');
  // The language is shared state: a test added below would otherwise still run in fr-CA.
  await i18n.changeLanguage('en');
});
