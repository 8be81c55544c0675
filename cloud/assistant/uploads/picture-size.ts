export interface PictureSize {
  kind: string;
  /** Pixels of the picture as it is seen: phones store upright photos lying on their side. */
  width: number;
  height: number;
  /** Scans may have more than one. */
  pageCount?: number;
}

/** Reads it from the head of the file. Undefined for forms that aren't known. */
export function readPictureSize(file: Uint8Array): PictureSize | undefined {
  try {
    const found = readHead(file);
    if (!found) return undefined;
    const { orientation = 1, width, height, ...others } = found;
    const isOnItsSide = orientation >= 5 && orientation <= 8;
    return isOnItsSide ? { ...others, width: height, height: width } : { ...others, width, height };
  } catch (error) {
    // A broken file ends before its head does.
    if (!(error instanceof RangeError)) throw error;
    return undefined;
  }
}

/** With the size as it is stored, and how that is turned or mirrored to be seen, in the numbers of cameras. */
interface Head extends PictureSize {
  orientation?: number;
}

function readHead(file: Uint8Array): Head | undefined {
  const view = new DataView(file.buffer, file.byteOffset, file.byteLength);
  const ascii = (from: number, to: number) =>
    Buffer.from(file.subarray(from, to)).toString('latin1');
  if (ascii(1, 4) === 'PNG') {
    return { kind: 'PNG', width: view.getUint32(16), height: view.getUint32(20) };
  }
  if (ascii(0, 3) === 'GIF') {
    return { kind: 'GIF', width: view.getUint16(6, true), height: view.getUint16(8, true) };
  }
  if (ascii(0, 2) === 'BM') {
    // The height is negative where the lines go from top to bottom.
    const height = Math.abs(view.getInt32(22, true));
    return { kind: 'BMP', width: view.getInt32(18, true), height };
  }
  if (ascii(8, 12) === 'WEBP') return readWebp(view, ascii(12, 16));
  if (ascii(4, 8) === 'ftyp') return readHeif(file, ascii(8, 12));
  if (view.getUint16(0) === 0xffd8) return readJpeg(view);
  return readTiff(view, 0);
}

function readWebp(view: DataView, form: string): Head {
  const kind = 'WebP';
  if (form === 'VP8 ') {
    const [width, height] = [view.getUint16(26, true), view.getUint16(28, true)];
    return { kind, width: width & 0x3fff, height: height & 0x3fff };
  }
  if (form === 'VP8L') {
    const bits = view.getUint32(21, true);
    return { kind, width: (bits & 0x3fff) + 1, height: ((bits >>> 14) & 0x3fff) + 1 };
  }
  const read = (at: number) => 1 + view.getUint16(at, true) + (view.getUint8(at + 2) << 16);
  return { kind, width: read(24), height: read(27) };
}

/** The size stands in the head of the first frame, after segments of any length. */
function readJpeg(view: DataView): Head {
  let at = 2;
  let orientation = 1;
  for (;;) {
    const marker = view.getUint8(at + 1);
    const isFrame = marker >= 0xc0 && marker <= 0xcf && ![0xc4, 0xc8, 0xcc].includes(marker);
    if (isFrame) {
      const [width, height] = [view.getUint16(at + 7), view.getUint16(at + 5)];
      return { kind: 'JPEG', width, height, orientation };
    }
    // What the camera says stands in a segment that begins with "Exif", in the form of a TIFF file.
    if (marker === 0xe1 && view.getUint32(at + 4) === 0x45786966) {
      orientation = readFields(view, at + 10)?.fields.get(tags.orientation) ?? 1;
    }
    at += 2 + view.getUint16(at + 2);
  }
}

const tags = { width: 256, height: 257, orientation: 274 };

function readTiff(view: DataView, start: number): Head | undefined {
  const first = readFields(view, start);
  const [width, height] = [first?.fields.get(tags.width), first?.fields.get(tags.height)];
  if (!first || !width || !height) return undefined;
  const pages = new Set([0]);
  for (let { next } = first; next > 0 && !pages.has(next); ) {
    pages.add(next);
    next = readFields(view, start, next)?.next ?? 0;
  }
  const orientation = first.fields.get(tags.orientation) ?? 1;
  return { kind: 'TIFF', width, height, orientation, pageCount: pages.size };
}

/** The numbers in one of its lists of fields, and where the next list begins; 0 after the last one. */
function readFields(view: DataView, start: number, list?: number) {
  const isLittle = view.getUint16(start) === 0x4949;
  if (view.getUint16(start + 2, isLittle) !== 42) return undefined;
  const from = start + (list ?? view.getUint32(start + 4, isLittle));
  const fields = new Map<number, number>();
  const count = view.getUint16(from, isLittle);
  for (let index = 0; index < count; index++) {
    const at = from + 2 + index * 12;
    const isShort = view.getUint16(at + 2, isLittle) === 3;
    const value = isShort ? view.getUint16(at + 8, isLittle) : view.getUint32(at + 8, isLittle);
    fields.set(view.getUint16(at, isLittle), value);
  }
  return { fields, next: view.getUint32(from + 2 + count * 12, isLittle) };
}

/**
 * Photos of phones that are packed like films. Large ones are made of tiles, each with a size of its own, and
 * there is a small picture as well: the largest size is that of the photo.
 */
function readHeif(file: Uint8Array, brand: string): Head | undefined {
  const bytes = Buffer.from(file.buffer, file.byteOffset, Math.min(file.byteLength, headLimit));
  let [width, height] = [0, 0];
  for (let at = bytes.indexOf('ispe'); at >= 0; at = bytes.indexOf('ispe', at + 4)) {
    const size = [bytes.readUInt32BE(at + 8), bytes.readUInt32BE(at + 12)] as const;
    if (size[0] * size[1] > width * height) [width, height] = size;
  }
  if (width === 0) return undefined;
  // In quarters.
  const turn = bytes.indexOf('irot');
  const isOnItsSide = turn >= 0 && (bytes.readUInt8(turn + 4) & 1) === 1;
  if (isOnItsSide) [width, height] = [height, width];
  return { kind: /^avi/.test(brand) ? 'AVIF' : 'HEIC', width, height };
}

/** Bytes of a file within which it has told all about itself. */
const headLimit = 2 ** 18;
