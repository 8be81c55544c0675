/*
 * Checks the content hash against fixed digests for lengths around the block size, with the same
 * bytes held in five ways. Further tests replace Blob's reading method or the global crypto
 * object, to see how a file is read and what a failure gives.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { computeContentHash, contentHashBlockSize } from './content-hash.ts';

/** Bytes 0 to 250 over and over, so that no two blocks are alike. */
function sampleBytes(length: number): Uint8Array<ArrayBuffer> {
  // The block size is no multiple of 251: the second block begins with byte 94, not 0, so mixed-up
  // blocks would change the hash.
  return new Uint8Array(length).map((_, index) => index % 251);
}

// Computed with another program's SHA-256 over the same bytes.
test.each([
  [0, 'e3b0c44298fc1c149afbf4c8996fb92427ae41e4649b934ca495991b7852b855'],
  [1, '1406e05881e299367766d313e26c05564ec91bf721d31726bd6e46e60689539a'],
  [contentHashBlockSize, 'b9654428408015906b44a00935b70af33830aa344b780b0eabd535a133150d04'],
  [
    2 * contentHashBlockSize + 12345,
    '1e4187d74c09ac5ecba418360e3aff8c86fed9e00ece62a4b8383a72b85f2cee',
  ],
])(
  '%i bytes have the hash that the cloud gives them, however they are held',
  async (length, hash) => {
    const bytes = sampleBytes(length);
    // Ten bytes of 7 stay on either side, so a hash that ignored the view's offset or length would
    // differ.
    const withinMore = new Uint8Array(length + 20).fill(7);
    withinMore.set(bytes, 10);
    const holders = {
      array: bytes,
      buffer: bytes.buffer,
      'part of a buffer': new DataView(withinMore.buffer, 10, length),
      blob: new Blob([bytes]),
      'blob in pieces': new Blob([bytes.subarray(0, 5), bytes.subarray(5)]),
    };
    for (const [name, body] of Object.entries(holders)) {
      expect(await computeContentHash(body), name).toBe(hash);
    }
  },
);

test('a large file is read one block at a time', async () => {
  const sizes: number[] = [];
  // Slices are Blobs too, so this sees the size of each piece that is read.
  const read = vi.spyOn(Blob.prototype, 'arrayBuffer').mockImplementation(function (this: Blob) {
    sizes.push(this.size);
    return Promise.resolve(new ArrayBuffer(this.size));
  });
  await computeContentHash(new Blob([sampleBytes(contentHashBlockSize * 2 + 1)]));
  // Two full blocks and the one byte left over.
  expect(read).toHaveBeenCalledTimes(3);
  expect(Math.max(...sizes)).toBe(contentHashBlockSize);
});

test('what is no body, or cannot be hashed, has no hash', async () => {
  for (const body of ['text', 5, [1, 2], null, undefined]) {
    expect(await computeContentHash(body)).toBeNull();
  }
  vi.spyOn(Blob.prototype, 'arrayBuffer').mockRejectedValue(new Error('the file has gone'));
  expect(await computeContentHash(new Blob(['text']))).toBeNull();
  // Without `subtle` the function returns null before it looks at the body.
  vi.stubGlobal('crypto', {});
  expect(await computeContentHash(new Uint8Array(3))).toBeNull();
});

// The replaced globals would otherwise leak into later tests.
afterEach(() => {
  vi.restoreAllMocks();
  vi.unstubAllGlobals();
});
