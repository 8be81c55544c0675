export interface Film {
  /** 0 when the file doesn't tell. */
  seconds: number;
  hasSound: boolean;
}

/** What the head of a film tells. Undefined for files of other forms. */
export function readFilm(file: Uint8Array): Film | undefined {
  const view = new DataView(file.buffer, file.byteOffset, file.byteLength);
  const film = { seconds: 0, hasSound: false };
  try {
    if (textAt(view, 4) === 'ftyp' || textAt(view, 4) === 'moov') readBoxes(view, 0, film);
    else if (textAt(view, 0) === 'RIFF' && textAt(view, 8) === 'AVI ') readLists(view, 12, film);
    else if (view.getUint32(0) === 0x1a45dfa3) readElements(view, 0, view.byteLength, film);
    else return undefined;
  } catch (error) {
    // What a broken file has told until its end is all that can be known.
    if (!(error instanceof RangeError)) throw error;
  }
  return film;
}

const containers = new Set(['moov', 'trak', 'mdia']);

/** MP4 and QuickTime. */
function readBoxes(view: DataView, start: number, film: Film, end = view.byteLength): void {
  for (let at = start; at + 8 <= end; ) {
    const short = view.getUint32(at);
    const size = short === 1 ? Number(view.getBigUint64(at + 8)) : short || end - at;
    const type = textAt(view, at + 4);
    if (containers.has(type)) readBoxes(view, at + 8, film, Math.min(end, at + size));
    else if (type === 'hdlr' && textAt(view, at + 16) === 'soun') film.hasSound = true;
    else if (type === 'mvhd') {
      const isLong = view.getUint8(at + 8) === 1;
      const scale = view.getUint32(at + (isLong ? 28 : 20));
      const length = isLong ? Number(view.getBigUint64(at + 32)) : view.getUint32(at + 24);
      film.seconds = scale ? length / scale : 0;
    }
    at += Math.max(8, size);
  }
}

/** AVI. */
function readLists(view: DataView, start: number, film: Film, end = view.byteLength): void {
  for (let at = start; at + 8 <= end; ) {
    const type = textAt(view, at);
    const size = view.getUint32(at + 4, true);
    const isHead = type === 'LIST' && /^(hdrl|strl)$/.test(textAt(view, at + 8));
    if (isHead) readLists(view, at + 12, film, Math.min(end, at + 8 + size));
    else if (type === 'strh' && textAt(view, at + 8) === 'auds') film.hasSound = true;
    else if (type === 'avih') {
      const [microseconds, frames] = [view.getUint32(at + 8, true), view.getUint32(at + 24, true)];
      film.seconds = (microseconds * frames) / 1_000_000;
    }
    // The parts of the file begin at even places.
    at += 8 + size + (size % 2);
  }
}

/** Ids of the elements of Matroska files that tell something here. */
const elements = { info: 0x1549a966, scale: 0x2ad7b1, duration: 0x4489, trackType: 0x83 };
const parents = new Set([0x18538067, elements.info, 0x1654ae6b, 0xae]);

function readElements(view: DataView, start: number, end: number, film: Film): void {
  let scale = 1_000_000;
  let duration = 0;
  for (let at = start; at + 2 <= end; ) {
    const id = readNumber(view, at, true);
    const size = readNumber(view, at + id.length, false);
    const from = at + id.length + size.length;
    // Live recordings don't know their size.
    const to = size.isUnknown ? end : Math.min(end, from + size.value);
    if (parents.has(id.value)) readElements(view, from, to, film);
    else if (id.value === elements.trackType) film.hasSound ||= view.getUint8(from) === 2;
    else if (id.value === elements.duration) {
      duration = size.value === 4 ? view.getFloat32(from) : view.getFloat64(from);
    } else if (id.value === elements.scale) {
      scale = 0;
      for (let place = from; place < to; place++) scale = scale * 256 + view.getUint8(place);
    }
    at = to;
  }
  if (duration) film.seconds = (duration * scale) / 1_000_000_000;
}

/** The first byte begins with as many zeros as more bytes follow. Ids keep the mark behind them. */
function readNumber(view: DataView, at: number, keepsMark: boolean) {
  const first = view.getUint8(at);
  const length = Math.clz32(first) - 23;
  let value = keepsMark ? first : first & (0xff >> length);
  let isUnknown = (first & (0xff >> length)) === 0xff >> length;
  for (let place = 1; place < length; place++) {
    const byte = view.getUint8(at + place);
    value = value * 256 + byte;
    isUnknown &&= byte === 0xff;
  }
  return { value, length, isUnknown };
}

function textAt(view: DataView, at: number): string {
  return String.fromCharCode(...[0, 1, 2, 3].map((place) => view.getUint8(at + place)));
}
