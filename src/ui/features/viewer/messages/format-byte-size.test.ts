/*
 * Checks formatByteSize with the English default texts, as no messages are given.
 */
import { createIntl } from 'react-intl';
import { expect, test } from 'vitest';
import { formatByteSize } from './format-byte-size.ts';

const intl = createIntl({ locale: 'en', messages: {} });

// 921,600 bytes are exactly 900 KB, the first size shown in MB: divided by 1,048,576 they give
// 0.879.
test.each([
  [1, {}, '1 byte'],
  [1023, {}, '1,023 bytes'],
  ['1536', {}, '1.5 KB'],
  [921_600, {}, '0.88 MB'],
  [5e9, {}, '4.66 GB'],
  [950 * 1024 ** 3, {}, '0.93 TB'],
  [950 * 1024 ** 3, { maximumFractionDigits: 0 }, '950 GB'],
  [1_048_576, { trimZeros: false }, '1.00 MB'],
  [-1536, {}, '-1.5 KB'],
  [-1536, { allowNegative: false }, '0 bytes'],
])('%s %o', (bytes, options, expected) => {
  expect(formatByteSize(intl, bytes, options)).toBe(expected);
});
