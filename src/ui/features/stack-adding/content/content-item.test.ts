/*
 * Feeds addressesToItems lists in several notations and checks the urls in order, and that prose
 * or bare list marks give none.
 */
import { expect, test } from 'vitest';
import { addressesToItems } from './content-item.ts';

const [a, b] = ['https://example.com/a', 'https://example.com/b_(1),2'];

test.each([
  [`${a}, ${b};\n${a},\n`, [a, b]],
  [`- ${a}\n- <${b}>`, [a, b]],
  [`1. ${a}\n2) ${b}`, [a, b]],
  [`See ${a}`, []],
  ['1. 2.', []],
])('a list of links is read however it is written: %j', (text, urls) => {
  expect(addressesToItems(text).map(({ url }) => url)).toEqual(urls);
});
