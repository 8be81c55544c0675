/** All clients of the metrics platform hash with this seed: sets only add up when they agree. */
const seed = 0x20191010;

/** The unsigned 32-bit number that stands for a value of a set metric. */
export function hash(value: string): number {
  return hash32(stringToUtf8ByteArray(value), seed);
}

/**
 * Not quite UTF-8: a character outside the basic plane becomes its two surrogates of three bytes
 * each. A `TextEncoder` would give other hashes than the rest of the platform.
 */
export function stringToUtf8ByteArray(text: string): number[] {
  const bytes: number[] = [];
  for (let index = 0; index < text.length; index++) {
    const unit = text.charCodeAt(index);
    if (unit < 0x80) bytes.push(unit);
    else if (unit < 0x800) bytes.push(0xc0 | (unit >> 6), 0x80 | (unit & 0x3f));
    else bytes.push(0xe0 | (unit >> 12), 0x80 | ((unit >> 6) & 0x3f), 0x80 | (unit & 0x3f));
  }
  return bytes;
}

/** MurmurHash3, x86, 32 bits. */
export function hash32(bytes: readonly number[], seed: number): number {
  let state = seed;
  for (let start = 0; start < bytes.length; start += 4) {
    const [a = 0, b = 0, c = 0, d = 0] = bytes.slice(start, start + 4);
    state ^= scramble(a | (b << 8) | (c << 16) | (d << 24));
    // The last bytes, if they don't fill a block, are only mixed in.
    if (start + 4 <= bytes.length) state = Math.imul(rotateLeft(state, 13), 5) + 0xe6546b64;
  }
  state ^= bytes.length;
  state = Math.imul(state ^ (state >>> 16), 0x85ebca6b);
  state = Math.imul(state ^ (state >>> 13), 0xc2b2ae35);
  return (state ^ (state >>> 16)) >>> 0;
}

function scramble(block: number): number {
  return Math.imul(rotateLeft(Math.imul(block, 0xcc9e2d51), 15), 0x1b873593);
}

function rotateLeft(value: number, bits: number): number {
  return (value << bits) | (value >>> (32 - bits));
}
