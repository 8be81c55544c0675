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

/** What the library gives of a page. */
export interface PdfPage {
  streamTextContent(): ReadableStream<{ items: readonly object[] }>;
}

/** The words of a page, as far as this many characters. The rest isn't even looked at. */
export async function readPageWords(page: PdfPage, limit: number): Promise<string> {
  const reader = page.streamTextContent().getReader();
  let text = '';
  while (text.length <= limit) {
    const { done, value } = await reader.read();
    if (done) return text;
    for (const item of value.items) {
      if ('str' in item) text += `${item.str}${'hasEOL' in item && item.hasEOL ? '\n' : ''}`;
    }
  }
  await reader.cancel(new Error('This is enough'));
  return text;
}
