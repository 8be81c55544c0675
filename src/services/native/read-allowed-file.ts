import { constants } from 'node:buffer';
import { readFile, realpath, stat } from 'node:fs/promises';
import { resolve } from 'node:path';
import { tagged } from '#runtime/logging/logger.ts';
import { isWithin } from './search-folders.ts';

/** Bytes: base64 makes four characters of three, and a text can't be longer. */
const sizeLimit = Math.floor(constants.MAX_STRING_LENGTH / 4) * 3;

const log = tagged('native/service/index');

/**
 * The file as base64, if it lies in one of the folders. Links count as what they lead to, in the path
 * as well as in the folders.
 */
export async function readAllowedFile(path: string, folders: readonly string[]): Promise<string> {
  const wanted = resolve(path);
  const allowed = await Promise.all(
    folders.map((folder) => realpath(folder).catch(() => resolve(folder))),
  );
  // A file that isn't there fails as such only where the caller may look.
  const file = await realpath(wanted).catch((error: unknown) => {
    if (folders.some((folder) => isWithin(resolve(folder), wanted))) throw error;
    return wanted;
  });
  if (!allowed.some((folder) => isWithin(folder, file))) {
    log.warnRemoteNoPii('Attempted to read file outside allowed directories');
    throw new Error('File path is outside allowed directories');
  }
  const stats = await stat(file);
  // Reading a pipe would wait for ever, and hold up all other files.
  if (!stats.isFile()) throw new Error('Only files can be read');
  if (stats.size > sizeLimit) throw new RangeError('The file is too large');
  return readFile(file, 'base64');
}
