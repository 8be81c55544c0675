export interface PictureSize {
  kind: string;
  /** Pixels. */
  width: number;
  height: number;
}

/** Reads it from the head of the file. Undefined for forms that aren't known. */
export function readPictureSize(file: Uint8Array): PictureSize | undefined {
  const view = new DataView(file.buffer, file.byteOffset, file.byteLength);
  const ascii = (from: number, to: number) =>
    Buffer.from(file.subarray(from, to)).toString('latin1');
  try {
    if (ascii(1, 4) === 'PNG') {
      return { kind: 'PNG', width: view.getUint32(16), height: view.getUint32(20) };
    }
    if (ascii(0, 3) === 'GIF') {
      return { kind: 'GIF', width: view.getUint16(6, true), height: view.getUint16(8, true) };
    }
    if (ascii(0, 2) === 'BM') {
      // It is negative where the lines go from top to bottom.
      const height = Math.abs(view.getInt32(22, true));
      return { kind: 'BMP', width: view.getInt32(18, true), height };
    }
    if (ascii(8, 12) === 'WEBP') return readWebp(view, ascii(12, 16));
    if (view.getUint16(0) === 0xffd8) return readJpeg(view);
    if (/^(II\*\0|MM\0\*)$/.test(ascii(0, 4))) return readTiff(view, ascii(0, 1) === 'I');
  } catch (error) {
    // A broken file ends before its head does.
    if (!(error instanceof RangeError)) throw error;
  }
  return undefined;
}

function readWebp(view: DataView, form: string): PictureSize {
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
function readJpeg(view: DataView): PictureSize {
  let at = 2;
  for (;;) {
    const marker = view.getUint8(at + 1);
    const isFrame = marker >= 0xc0 && marker <= 0xcf && ![0xc4, 0xc8, 0xcc].includes(marker);
    if (isFrame) {
      return { kind: 'JPEG', width: view.getUint16(at + 7), height: view.getUint16(at + 5) };
    }
    at += 2 + view.getUint16(at + 2);
  }
}

function readTiff(view: DataView, isLittle: boolean): PictureSize | undefined {
  const start = view.getUint32(4, isLittle);
  const fields = new Map<number, number>();
  for (let index = 0; index < view.getUint16(start, isLittle); index++) {
    const at = start + 2 + index * 12;
    const isShort = view.getUint16(at + 2, isLittle) === 3;
    const value = isShort ? view.getUint16(at + 8, isLittle) : view.getUint32(at + 8, isLittle);
    fields.set(view.getUint16(at, isLittle), value);
  }
  const [width, height] = [fields.get(256), fields.get(257)];
  return width && height ? { kind: 'TIFF', width, height } : undefined;
}
