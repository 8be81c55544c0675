/*
 * Checks which texts pass as an e-mail address or as a link.
 */
import { expect, test } from 'vitest';
import { isValidEmail, isValidUrl } from './address.ts';

test.each([
  ['zoe@mail.example.com', true],
  ['zoe@localhost', false],
  ['zoe @example.com', false],
  ['zoe@home@example.com', false],
  ['zoe@example.com\n', false],
  ['', false],
])('%o as an e-mail address: %o', (text, isValid) => {
  expect(isValidEmail(text)).toBe(isValid);
});

test.each([
  ['https://example.com/a?b=c', true],
  ['example.com/path', true],
  ['mailto:zoe@example.com', true],
  ['notes:today', true],
  ['just some words', false],
  ['some words. and more', false],
  ['https://', false],
  ['', false],
])('%o as a link: %o', (text, isValid) => {
  expect(isValidUrl(text)).toBe(isValid);
});
