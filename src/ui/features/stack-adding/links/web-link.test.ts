/*
 * Checks which texts toWebLink accepts as the address of a web page, and in which form it returns
 * them.
 */
import { expect, test } from 'vitest';
import { toWebLink } from './web-link.ts';

test.each([
  ['example.com', 'https://example.com/'],
  [' http://example.com/a?b#c ', 'http://example.com/a?b#c'],
  ['shop.photography/new', 'https://shop.photography/new'],
  ['example.com:8080/x@y', 'https://example.com:8080/x@y'],
  ['localhost', undefined],
  ['Report.pdf', undefined],
  ['1.5', undefined],
  ['https://localhost:8080/x', 'https://localhost:8080/x'],
  ['two words.com', undefined],
  ['javascript:alert(1)', undefined],
  ['javascript://example.com/%0aalert(1)', undefined],
  ['file:///etc/passwd', undefined],
  ['folder://Plans', undefined],
  ['mailto:maya@example.com', undefined],
  ['maya@example.com', undefined],
  ['data:text/html,x.com', undefined],
])('%s', (text, url) => {
  expect(toWebLink(text)).toBe(url);
});
