/*
 * Pins hashes, estimates and packed registers to fixed numbers, so that a change in the arithmetic
 * shows up here.
 */
import { expect, test } from 'vitest';
import { HyperLogLog, stripCompress } from './hyper-log-log.ts';
import { hash, hash32 } from './value-hash.ts';

test.each([
  ['', 2881175785],
  ['a', 2578442593],
  ['\u{1F600}', 2362710965],
])('the hash of "%s" is the one of the whole platform', (value, expected) => {
  expect(hash(value)).toBe(expected);
});

test('whole blocks are mixed as published', () => {
  const bytes = [...new TextEncoder().encode('The quick brown fox jumps over the lazy dog')];
  expect(hash32(bytes, 0x9747b28c)).toBe(0x2fa826cd);
});

test.each([1, 400, 20_000])('counts %i different values, however often each came', (size) => {
  const hashes = Array.from({ length: size }, (_, index) => hash(`host-${index}`));
  // Each hash goes in twice. A register keeps only its highest rank, so the repeats must not move
  // the estimate.
  const sketch = new HyperLogLog([...hashes, ...hashes]);
  expect(Math.abs(sketch.count() / size - 1)).toBeLessThan(0.1);
  const merged = new HyperLogLog();
  merged.merge(sketch);
  expect(merged.count()).toBe(sketch.count());
});

test('an empty sketch counts nothing, and only hashes can be added', () => {
  const sketch = new HyperLogLog();
  expect(sketch.count()).toBe(0);
  expect(sketch.compressed()).toBe('\0'.repeat(320));
  expect(() => sketch.add(2 ** 32)).toThrow('add only accepts 32-bit unsigned integers');
  // Zero leaves all 23 rank bits empty, which gives 32 - 9 + 1 = 24 in register 0. The largest
  // hash lands in register 511 with its first rank bit set, hence 1.
  sketch.add(0);
  sketch.add(2 ** 32 - 1);
  expect([sketch.registers[0], sketch.registers[511]]).toEqual([24, 1]);
});

test('eight registers fill five bytes', () => {
  // The leading 1 stands at bit 35 of 40, so the top byte is 2 ** 35 / 2 ** 32 = 8.
  expect(stripCompress([1, 0, 0, 0, 0, 0, 0, 31])).toEqual([8, 0, 0, 0, 31]);
  expect(() => stripCompress([1])).toThrow('is not 8');
  expect(() => stripCompress([0, 0, 0, 0, 0, 0, 0, 32])).toThrow('greater than max allowed');
});
