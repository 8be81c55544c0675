/*
 * A PDF file of a few kilobytes may unpack to gigabytes, and its reader unpacks whatever it finds.
 */

/** Bytes of one unpacked part: pages of text have far less. */
const partLimit = 2 ** 26;

/**
 * Runs a reader of PDF files that can't get longer arrays of bytes than a page needs: a part that is too
 * long fails. Until it is done, this holds for its whole thread.
 */
export async function withinPartLimit<Result>(read: () => Promise<Result>): Promise<Result> {
  const { Uint8Array: unlimited, DecompressionStream: unpacker } = globalThis;
  globalThis.Uint8Array = new Proxy(unlimited, {
    construct(target, values, newTarget) {
      if (values[0] > partLimit) throw new RangeError('A part of the file is too long');
      return Reflect.construct(target, values, newTarget);
    },
  });
  // It unpacks everything before anybody can ask how much that is. The library has its own as well.
  Reflect.deleteProperty(globalThis, 'DecompressionStream');
  try {
    return await read();
  } finally {
    Object.assign(globalThis, { Uint8Array: unlimited, DecompressionStream: unpacker });
  }
}
