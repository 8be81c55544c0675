/** Stands in the films that belong to live photos. */
const livePhotoKey = new TextEncoder().encode('com.apple.quicktime.live-photo');

export function isLivePhotoFilm(film: Uint8Array): boolean {
  return findBytePattern(film, livePhotoKey) >= 0;
}

/** The place of the first match; -1 when there is none. */
export function findBytePattern(data: Uint8Array, pattern: Uint8Array): number {
  const [first] = pattern;
  if (first === undefined) return -1;
  for (let at = data.indexOf(first); at >= 0; at = data.indexOf(first, at + 1)) {
    if (at + pattern.length > data.length) return -1;
    if (pattern.every((byte, index) => data[at + index] === byte)) return at;
  }
  return -1;
}
