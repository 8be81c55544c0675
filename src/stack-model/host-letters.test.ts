/*
 * Round-trips hosts through Node's own encoder, and checks that malformed labels come back
 * unchanged.
 */
import { domainToASCII } from 'node:url';
import { expect, test } from 'vitest';
import { hostWithLetters } from './host-letters.ts';

test.each([
  'www.example.com',
  'küste.example',
  'grüße-aus-köln-und-münchen.de',
  'www.日本語.jp',
  'правительство.рф',
  'موقع.شبكة',
])('%s reads as its owner writes it', (host) => {
  expect(hostWithLetters(domainToASCII(host))).toBe(host);
});

test('what only begins like an encoded name stays', () => {
  expect(hostWithLetters('xn--a!.example')).toBe('xn--a!.example');
  // Each digit here is 35, above the highest threshold of 26, so the number never ends before the
  // text does.
  expect(hostWithLetters('xn--99999999.example')).toBe('xn--99999999.example');
});
