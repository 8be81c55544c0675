import { unzipSync } from 'fflate';
import { readOfficeText } from './markup-text.ts';

/** Bytes after unpacking: a small archive may hold an endless one. */
const unpackedLimit = 50_000_000;

/** Bytes that are decoded at a time. */
const pieceSize = 2 ** 18;

/** The words of those files of an office document that hold its text, at most so many characters. */
export function readArchiveText(archive: Uint8Array, textFiles: RegExp, limit: number): string {
  let unpacked = 0;
  const files = unzipSync(archive, {
    filter({ name, originalSize }) {
      if (!textFiles.test(name)) return false;
      unpacked += originalSize;
      return unpacked <= unpackedLimit;
    },
  });
  let text = '';
  const names = Object.keys(files).sort(new Intl.Collator('en', { numeric: true }).compare);
  for (const name of names) {
    const content = files[name];
    for (const words of content ? readPieces(content) : []) {
      text += words;
      if (text.length >= limit) return text.slice(0, limit);
    }
    text += ' ';
  }
  return text;
}

/** As a whole, what a small archive unpacks to would take gigabytes while it is read. */
function* readPieces(content: Uint8Array): Generator<string> {
  const decoder = new TextDecoder();
  let rest = '';
  for (let start = 0; start < content.length; start += pieceSize) {
    const markup = rest + decoder.decode(content.subarray(start, start + pieceSize), streaming);
    // A tag, or a character that is written as "&amp;", may go on in the next piece.
    const end = Math.max(markup.lastIndexOf('>') + 1, markup.length - longestTag);
    rest = markup.slice(end);
    yield readOfficeText(markup.slice(0, end));
  }
  yield readOfficeText(rest);
}

const streaming = { stream: true };
/** Characters after which something is no tag, whatever it looks like. */
const longestTag = 10_000;
