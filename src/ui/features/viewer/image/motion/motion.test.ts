/*
 * Checks the search for bytes and the reading of tracks, the latter on a tiny film put together in
 * memory from the innermost box outwards.
 */
import { expect, test } from 'vitest';
import { findBytePattern } from './live-photo-key.ts';
import { readMp4Tracks } from './read-mp4-tracks.ts';

const bytes = (text: string) => new TextEncoder().encode(text);

/** A box of a film: its length, its name and what is in it. */
function box(name: string, ...contents: Uint8Array[]): Uint8Array<ArrayBuffer> {
  // Starts at 8 for the length and the name, four bytes each, as the length of a box includes its
  // own head.
  const size = contents.reduce((sum, { length }) => sum + length, 8);
  const all = new Uint8Array(size);
  new DataView(all.buffer).setUint32(0, size);
  all.set(bytes(name), 4);
  let at = 8;
  for (const content of contents) {
    all.set(content, at);
    at += content.length;
  }
  return all;
}

test('tells the codec of a film as browsers know it', () => {
  // The last three bytes of avcC become the 64001f expected below.
  const picture = box('avc1', new Uint8Array(78), box('avcC', Uint8Array.of(1, 0x64, 0, 0x1f)));
  const samples = box('stbl', box('stsd', new Uint8Array(8), picture));
  const handler = box('hdlr', new Uint8Array(8), bytes('vide'));
  const track = box('trak', box('mdia', handler, box('minf', samples)));
  const film = box('moov', box('mvhd', new Uint8Array(4)), track);
  expect(readMp4Tracks(film)).toEqual([{ type: 'video', codec: 'avc1.64001f' }]);
  // One byte short, the outer box claims more than there is, so it is dropped without an
  // exception.
  expect(readMp4Tracks(film.slice(0, -1))).toEqual([]);
});

test.each([
  ['aab', 'aaab', 1],
  ['aab', 'aa', -1],
  ['', 'aa', -1],
])('finds "%s" in "%s"', (pattern, data, place) => {
  expect(findBytePattern(bytes(data), bytes(pattern))).toBe(place);
});
