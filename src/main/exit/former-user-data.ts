import { randomUUID } from 'node:crypto';
import { existsSync, mkdirSync, readdirSync, renameSync, rmSync } from 'node:fs';
import { rm, writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import { tagged } from '#runtime/logging/logger.ts';
import { databaseFiles, userDataFiles } from '#runtime/user-data-files.ts';
import { readSignInRows, restoreSignInRows } from '../downgrade/kept-sign-in.ts';

/** What holds data of whoever was signed in. The sign-in itself ends by other means. */
const artifacts: readonly string[] = [
  ...databaseFiles(userDataFiles.database),
  ...databaseFiles(userDataFiles.localIndex),
  ...databaseFiles(userDataFiles.fileIndex),
  userDataFiles.browser,
  userDataFiles.partitions,
  userDataFiles.logs,
];

const note = 'clear-user-data';
/** What is to be deleted lies here, where nobody takes it for the data of who comes next. */
const trash = 'former-user-data';

const logger = tagged('main/exit');

/**
 * Has the data deleted that the user leaves behind, when the application has ended or before it starts
 * again. Now workers and the browser hold these files open, and would write them again.
 */
export function leaveUserDataForDeletion(userDataPath: string): Promise<void> {
  return writeFile(join(userDataPath, note), '');
}

/** The former user has come back. */
export function keepUserData(userDataPath: string): Promise<void> {
  return rm(join(userDataPath, note), { force: true });
}

/** Whether somebody has left data that are still there. */
export function isUserDataLeft(userDataPath: string): boolean {
  return existsSync(join(userDataPath, note));
}

/**
 * Deletes it while nobody has these files open: all at once, or the browser would start meanwhile. Who
 * has signed in since stays signed in. Never fails; what couldn't be deleted is tried again at the next
 * start.
 */
export function deleteFormerUserData(userDataPath: string): void {
  try {
    if (isUserDataLeft(userDataPath)) moveToTrash(userDataPath);
    rmSync(join(userDataPath, trash), { recursive: true, force: true });
  } catch (error) {
    logger.errorRemoteNoPii('Unexpected error during targeted cleanup', error);
  }
}

function moveToTrash(userDataPath: string): void {
  const databasePath = join(userDataPath, userDataFiles.database);
  const signIn = readSignIn(databasePath);
  const folder = join(userDataPath, trash, randomUUID());
  mkdirSync(folder, { recursive: true });
  // Files that were moved aside as damaged: much of what they hold can still be read.
  const damaged = readdirSync(userDataPath).filter((name) => name.endsWith('.corrupt'));
  const moved = [...artifacts, ...damaged].map((name) => moveArtifact(userDataPath, folder, name));
  if (signIn.length) restoreSignInRows(databasePath, signIn);
  if (moved.every(Boolean)) rmSync(join(userDataPath, note), { force: true });
}

/** A database that can't be read has nothing worth keeping. */
function readSignIn(databasePath: string) {
  try {
    return readSignInRows(databasePath);
  } catch (error) {
    logger.warnLocal('The sign-in could not be kept', error);
    return [];
  }
}

function moveArtifact(userDataPath: string, folder: string, name: string): boolean {
  try {
    const path = join(userDataPath, name);
    if (existsSync(path)) {
      renameSync(path, join(folder, name));
      logger.debug(`Deleted logout artifact: ${name}`);
    }
    return true;
  } catch (error) {
    logger.errorRemoteNoPii(`Failed deleting logout artifact: ${name}`, error);
    return false;
  }
}
