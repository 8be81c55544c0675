import { existsSync, rmSync } from 'node:fs';
import { writeFile } from 'node:fs/promises';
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
  userDataFiles.logs,
];

const note = 'clear-user-data';

const logger = tagged('main/exit');

/**
 * Has the next start delete what the user leaves behind. Now workers and the browser hold these
 * files open, and would write them again.
 */
export function leaveUserDataForDeletion(userDataPath: string): Promise<void> {
  return writeFile(join(userDataPath, note), '');
}

/**
 * Deletes it, before anything opens these files: all at once, or the browser would start meanwhile.
 * Who has signed in since stays signed in. Never fails; what couldn't be deleted is tried again at the
 * next start.
 */
export function deleteFormerUserData(userDataPath: string): void {
  const notePath = join(userDataPath, note);
  if (!existsSync(notePath)) return;
  try {
    const databasePath = join(userDataPath, userDataFiles.database);
    const signIn = readSignIn(databasePath);
    const deleted = artifacts.map((name) => deleteArtifact(userDataPath, name));
    if (signIn.length) restoreSignInRows(databasePath, signIn);
    if (deleted.every(Boolean)) rmSync(notePath, { force: true });
  } catch (error) {
    logger.errorRemoteNoPii('Unexpected error during targeted cleanup', error);
  }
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

function deleteArtifact(userDataPath: string, name: string): boolean {
  try {
    rmSync(join(userDataPath, name), { recursive: true, force: true });
    logger.debug(`Deleted logout artifact: ${name}`);
    return true;
  } catch (error) {
    logger.errorRemoteNoPii(`Failed deleting logout artifact: ${name}`, error);
    return false;
  }
}
