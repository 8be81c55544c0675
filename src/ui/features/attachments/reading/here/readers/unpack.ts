import { unzipSync } from 'fflate';
import { readOfficeMarkup } from '#runtime/text/office/office-markup.ts';
import { AttachmentError } from '../../attachment-error.ts';

/** Bytes after unpacking: a small archive may hold an endless one. */
const unpackedLimit = 100_000_000;

/** The files of an office document that hold its text, by name. */
export function unpack(archive: Uint8Array, wanted: RegExp): Record<string, string> {
  let size = 0;
  const files = unzipSync(archive, {
    // No more is written than the archive has said before.
    filter({ name, originalSize }) {
      if (!wanted.test(name)) return false;
      size += originalSize;
      if (size > unpackedLimit) throw new AttachmentError('text_size_limit');
      return true;
    },
  });
  return Object.fromEntries(
    Object.entries(files).map(([name, content]) => [name, readOfficeMarkup(content)]),
  );
}
