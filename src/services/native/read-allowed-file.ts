import { readFile, realpath } from 'node:fs/promises';
import { resolve } from 'node:path';
import { tagged } from '#runtime/logging/logger.ts';
import { isWithin } from './search-folders.ts';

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
  return readFile(file, 'base64');
}
