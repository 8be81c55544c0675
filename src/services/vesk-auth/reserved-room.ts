import { randomBytes } from 'node:crypto';
import { rm, stat, writeFile } from 'node:fs/promises';
import { tagged } from '#runtime/logging/logger.ts';

/** Bytes: what a database writes down to delete some records. */
const size = 256 * 1024;

const log = tagged('service-auth');

/**
 * Takes up some room on the disk, in a file, for when it is full: then a database can't even delete, and
 * nobody could sign out. Never fails.
 */
export async function reserveRoom(path: string): Promise<void> {
  try {
    const file = await stat(path).catch(() => undefined);
    // Some file systems store nothing for mere zeros.
    if (file?.size !== size) await writeFile(path, randomBytes(size));
  } catch (error) {
    log.warnLocal('No room could be reserved for a sign-out', error);
  }
}

export function freeRoom(path: string): Promise<void> {
  return rm(path, { force: true });
}
