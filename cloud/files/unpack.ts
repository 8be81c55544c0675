import { type UnzipFileInfo, unzipSync } from 'fflate';
import { CloudError } from '../cloud-error.ts';

/** Bytes after unpacking: a file of kilobytes may hold gigabytes. */
const unpackedLimit = 100_000_000;

/**
 * The wanted files of an archive, by their names. No more is unpacked than the archive has said before, and
 * one that says too much is refused.
 */
export function unpack(
  archive: Uint8Array,
  isWanted: (file: UnzipFileInfo) => boolean,
): Record<string, Uint8Array<ArrayBuffer>> {
  let size = 0;
  try {
    return unzipSync(archive, {
      filter(file) {
        if (!isWanted(file)) return false;
        size += file.originalSize;
        if (size > unpackedLimit) throw new TooLargeError();
        return true;
      },
    });
  } catch (error) {
    throw error instanceof TooLargeError ? error : new CloudError('damaged_archive', 422);
  }
}

/** Nobody can look at the file here, though nothing is wrong with it. */
export class TooLargeError extends CloudError {
  constructor() {
    super('file_too_large', 413);
  }
}
