/*
 * Checks that isAnimation tells moving pictures from still ones by their first bytes, each head
 * being a latin1 string in which one character is one byte.
 */
import { expect, it } from 'vitest';
import { isAnimation } from './is-animation.ts';

it.each([
  ['GIF89a', true],
  ['RIFF\0\0\0\0WEBPVP8X\x0a\0\0\0\x12', true],
  ['RIFF\0\0\0\0WEBPVP8X\x0a\0\0\0\x10', false],
  ['\x89PNG\r\n\x1a\n IHDR acTL IDAT', true],
  ['\x89PNG\r\n\x1a\n IHDR IDAT acTL', false],
  ['\0\0\0\x1cftypavis', true],
  ['\xff\xd8\xff', false],
])('tells from the head of a picture whether it moves: %j', (head, moves) => {
  expect(isAnimation(Buffer.from(head, 'latin1'))).toBe(moves);
});
