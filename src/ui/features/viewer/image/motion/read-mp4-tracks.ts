/**
 * Finds the tracks of an MP4 film and names their codecs in the form that canPlayType takes. Views
 * of the same bytes are handed down from box to box, from moov to the sample entries, without
 * copying. A box that isn't found gives undefined, for which boxesIn returns an empty list, so the
 * search through a broken film ends quietly.
 */
export interface Mp4Track {
  type: 'video' | 'other';
  /** As browsers are asked about it: "avc1.64001f". */
  codec: string;
}

/** The tracks of a film. Of a broken one, those that could be read. */
export function readMp4Tracks(film: Uint8Array<ArrayBuffer>): Mp4Track[] {
  // The array may be a part of a larger buffer, so its offset must be passed on.
  const view = new DataView(film.buffer, film.byteOffset, film.byteLength);
  const movie = findBox(boxesIn(view), 'moov');
  return boxesIn(movie).flatMap((track) => {
    if (track.name !== 'trak') return [];
    const media = findBox(boxesIn(track.content), 'mdia');
    const handler = findBox(boxesIn(media), 'hdlr');
    const information = findBox(boxesIn(media), 'minf');
    const samples = findBox(boxesIn(findBox(boxesIn(information), 'stbl')), 'stsd');
    // After version, flags and the number of entries.
    const [entry] = samples ? boxesIn(samples, 8) : [];
    // The kind of track is read from bytes 8 to 11; a shorter handler would make getUint8 throw.
    if (!entry || !handler || handler.byteLength < 12) return [];
    const isVideo = textAt(handler, 8) === 'vide';
    return [{ type: isVideo ? 'video' : 'other', codec: isVideo ? codecOf(entry) : entry.name }];
  });
}

interface Box {
  name: string;
  content: DataView;
}

function boxesIn(view: DataView | undefined, start = 0): Box[] {
  const boxes: Box[] = [];
  if (!view) return boxes;
  for (let at = start; at + 8 <= view.byteLength; ) {
    // A size of 1 means that the real one follows the name in 64 bits, which makes the head 16
    // bytes; 0 means that the box reaches to the end.
    let [size, head] = [view.getUint32(at), 8];
    if (size === 1 && at + 16 <= view.byteLength) {
      [size, head] = [Number(view.getBigUint64(at + 8)), 16];
    } else if (size === 0) size = view.byteLength - at;
    // A size below the head could keep the loop in place, and one past the end can't be read. The
    // boxes found before are kept.
    if (size < head || at + size > view.byteLength) break;
    const content = new DataView(view.buffer, view.byteOffset + at + head, size - head);
    boxes.push({ name: textAt(view, at + 4), content });
    at += size;
  }
  return boxes;
}

const findBox = (boxes: readonly Box[], name: string) =>
  boxes.find((box) => box.name === name)?.content;

function textAt(view: DataView, at: number): string {
  return String.fromCharCode(...[0, 1, 2, 3].map((place) => view.getUint8(at + place)));
}

/** Bytes of a picture's description before the boxes in it. */
const videoEntryHead = 78;

function codecOf({ name, content }: Box): string {
  const parts = boxesIn(content, videoEntryHead);
  const h264 = findBox(parts, 'avcC');
  if (h264 && h264.byteLength >= 4) {
    const bytes = [1, 2, 3].map((at) => h264.getUint8(at).toString(16).padStart(2, '0'));
    return `${name}.${bytes.join('')}`;
  }
  const vp9 = findBox(parts, 'vpcC');
  if (vp9 && vp9.byteLength >= 7) {
    // The depth is in the upper four bits: the bytes 0, 31 and 0x80 give the ending 00.31.08.
    const [profile, level, depth] = [vp9.getUint8(4), vp9.getUint8(5), vp9.getUint8(6) >> 4];
    return [name, ...[profile, level, depth].map(twoDigits)].join('.');
  }
  const av1 = findBox(parts, 'av1C');
  if (av1 && av1.byteLength >= 3) {
    // The bytes 0x08 and 0 give the ending 0.08M.08. Only both depth flags together mean 12 bits.
    const [first, second] = [av1.getUint8(1), av1.getUint8(2)];
    const level = `${twoDigits(first & 0x1f)}${second & 0x80 ? 'H' : 'M'}`;
    const depth = second & 0x40 ? (second & 0x20 ? 12 : 10) : 8;
    return `${name}.${first >> 5}.${level}.${twoDigits(depth)}`;
  }
  const h265 = findBox(parts, 'hvcC');
  return h265 && h265.byteLength >= 13 ? `${name}.${describeH265(h265)}` : name;
}

const twoDigits = (value: number) => String(value).padStart(2, '0');

/** Profile, what it is compatible with, tier and level, and six bytes of constraints without the last zeros. */
function describeH265(view: DataView): string {
  const first = view.getUint8(1);
  const space = ['', 'A', 'B', 'C'][first >> 6] ?? '';
  let compatible = 0;
  // Reverses the 32 bits: 0x60000000 becomes 6. The unsigned shift below keeps a set top bit from
  // giving a minus sign.
  for (let bit = 0; bit < 32; bit++) {
    if (view.getUint32(2) & (1 << bit)) compatible |= 1 << (31 - bit);
  }
  const tier = first & 0x20 ? 'H' : 'L';
  const constraints = [6, 7, 8, 9, 10, 11].map((at) => view.getUint8(at));
  // If all six are zero, the index is -1 and nothing is added.
  const used = constraints.slice(0, constraints.findLastIndex((byte) => byte !== 0) + 1);
  return [
    `${space}${first & 0x1f}`,
    (compatible >>> 0).toString(16),
    `${tier}${view.getUint8(12)}`,
    ...used.map((byte) => byte.toString(16).toUpperCase()),
  ].join('.');
}
