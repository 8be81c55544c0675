import { unzipSync } from 'fflate';
import { readOfficeText } from './markup-text.ts';

/** Bytes after unpacking: a small archive may hold an endless one. */
const unpackedLimit = 50_000_000;

/** The words of those files of an office document that hold its text. */
export function readArchiveText(archive: Uint8Array, textFiles: RegExp): string {
  let unpacked = 0;
  const files = unzipSync(archive, {
    filter({ name, originalSize }) {
      if (!textFiles.test(name)) return false;
      unpacked += originalSize;
      return unpacked <= unpackedLimit;
    },
  });
  const decoder = new TextDecoder();
  return Object.keys(files)
    .sort(new Intl.Collator('en', { numeric: true }).compare)
    .map((name) => readOfficeText(decoder.decode(files[name])))
    .join(' ');
}
