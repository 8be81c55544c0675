/*
 * Pins the QR codes for texts of growing length by their size and a digest of their modules, and
 * checks that a longer text is refused.
 */
import { createHash } from 'node:crypto';
import { expect, test } from 'vitest';
import { createQrCode } from './qr-code.ts';

const address = 'https://apps.havlund.example/iphone/vesk';

/** All of these have been read by a scanner: where one changes, read it again before noting it here. */
test.each([
  [address.slice(0, 26), 25, 'ccefbc6de5a2'],
  [address, 29, '27e0cba9f76c'],
  [`${address}?from=desktop`, 33, '2414b7469fe4'],
  [`${address}/${'é'.repeat(20)}`, 37, '14d5f3ce2b96'],
  [`${address}/${'0123456789'.repeat(6)}`, 41, '3290e792d315'],
])('%s takes %i modules', (text, size, digest) => {
  // Size goes by bytes, not characters: the row with twenty "é" has 81 bytes and takes 37 modules,
  // where its 61 characters would have fitted 33.
  const rows = createQrCode(text);
  expect(rows).toHaveLength(size);
  expect(digestOf(rows)).toBe(digest);
});

test('a text that no phone could read from a small picture is refused', () => {
  // With two words of framing, 107 bytes need 109 words, one more than the largest size holds (4 *
  // 27 = 108).
  expect(() => createQrCode('x'.repeat(107))).toThrow(RangeError);
});

/**
 * Writes the modules as lines of 0 and 1, so that one flipped module changes the digest.
 */
function digestOf(rows: readonly (readonly boolean[])[]): string {
  const text = rows.map((row) => row.map(Number).join('')).join('\n');
  return createHash('sha256').update(text).digest('hex').slice(0, 12);
}
