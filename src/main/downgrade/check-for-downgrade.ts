/*
 * Compares the version that the last run recorded with the running one, and after a step back to
 * an older version removes stored data. cleanUp rescues the sign-in rows, deletes the files and
 * puts the rows back; the names it answers decide what checkForDowngrade records. The last-run
 * file carries this state between starts: either the running version, or still the newer one with
 * a higher attempt count. Reading must come before deleting and restoring after it, because the
 * rows lie in a database that is itself deleted.
 */
import { rm } from 'node:fs/promises';
import { join } from 'node:path';
import { gt } from 'semver';
import { isRecord } from '#mesh/is-record.ts';
import { baseVersion } from '#runtime/application-build.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { userDataFiles } from '#runtime/user-data-files.ts';
import { signInNamespace } from '#services/vesk-auth/stored-sign-in.ts';
import {
  currentSchemaVersions,
  downgradeArtifacts,
  ephemeralArtifacts,
  fileGroups,
} from './data-schemas.ts';
import { readSignInRows, restoreSignInRows, type StoredRow } from './kept-sign-in.ts';
import { type LastRunState, readLastRun, writeLastRun } from './last-run.ts';

/** Failed clean-ups after which the application lives with the data of the newer version. */
const maximumAttempts = 3;

const log = tagged('main/downgrade');

/**
 * Looks whether a newer version ran last, and then removes what this one might not understand. Whoever
 * was signed in stays so, if their sign-in can still be read. The application has to start again
 * after a clean-up. Never fails: without this check the application works as well.
 */
export async function checkForDowngrade(
  userDataPath: string,
  runningVersion = baseVersion,
): Promise<{ didCleanup: boolean }> {
  const statePath = join(userDataPath, userDataFiles.lastRun);
  // Leaves out cleanupAttempts, so this write also ends a pending count.
  const writeFresh = () =>
    writeLastRun(statePath, { version: runningVersion, schemaVersions: currentSchemaVersions });
  try {
    const lastRun = await readLastRun(statePath);
    // Only a strictly newer last run goes on: 1.5.0 followed by 1.4.2 does, an equal or older one
    // returns here.
    if (!lastRun || !gt(lastRun.version, runningVersion)) {
      if (!lastRun || isOutdated(lastRun, runningVersion)) await writeFresh();
      return { didCleanup: false };
    }

    const attempts = lastRun.cleanupAttempts ?? 0;
    // The count holds failed clean-ups: with 0, 1 or 2 another is tried, with 3 no more. Recording
    // the running version then stops its later starts from finding the same downgrade.
    if (attempts >= maximumAttempts) {
      log.warnRemoteNoPii(
        `Downgrade cleanup failed ${attempts} times; giving up and continuing with current version.`,
      );
      await writeFresh();
      return { didCleanup: false };
    }
    const attempt = `attempt ${attempts + 1}/${maximumAttempts}`;
    log.warnRemoteNoPii(
      `Detected downgrade from ${lastRun.version} to ${runningVersion}. Clearing incompatible data (${attempt}).`,
    );
    const critical = await cleanUp(userDataPath, lastRun);
    if (critical.length === 0) {
      await writeFresh();
      return { didCleanup: true };
    }
    log.warnRemoteNoPii(
      `Downgrade cleanup incomplete (${attempt}); critical artifacts failed: ${critical.join(', ')}. Will retry on next launch.`,
    );
    // With the newer version in it, the next start finds the downgrade again.
    await writeLastRun(statePath, {
      version: lastRun.version,
      schemaVersions: lastRun.schemaVersions ?? currentSchemaVersions,
      cleanupAttempts: attempts + 1,
    }).catch((error: unknown) => {
      // The state file is replaced by a rename, so after a failed write it still names the newer
      // version. Only the count doesn't rise.
      const text = 'Failed to write cleanup attempt counter; retry will still occur.';
      log.warnRemoteNoPii(text, error);
    });
  } catch (error) {
    log.errorRemoteNoPii('Downgrade resilience check failed', error);
  }
  return { didCleanup: false };
}

function isOutdated(lastRun: LastRunState, runningVersion: string): boolean {
  // Comparing JSON text also notices a different order of keys, which costs no more than another
  // write. A state without schema versions counts as outdated.
  return (
    lastRun.version !== runningVersion ||
    Boolean(lastRun.cleanupAttempts) ||
    JSON.stringify(lastRun.schemaVersions) !== JSON.stringify(currentSchemaVersions)
  );
}

/** Answers the names of what should have gone and is still there. */
async function cleanUp(userDataPath: string, { schemaVersions }: LastRunState): Promise<string[]> {
  const databasePath = join(userDataPath, userDataFiles.database);
  // Without recorded versions no group counts as changed and its files stay. With them, a group
  // that has no entry does: undefined isn't 1.
  const changedGroups = Object.entries(fileGroups).filter(
    ([name, { version }]) => schemaVersions && schemaVersions.files[name] !== version,
  );
  if (changedGroups.length > 0) {
    const names = changedGroups.map(([name]) => name).join(', ');
    log.warnRemoteNoPii(`Schema mismatch for file artifacts: ${names}; cleaning those files.`);
  }
  const namespace = signInNamespace;
  // Here missing versions mean the opposite: undefined equals no number, so the sign-in isn't
  // kept.
  const isSignInReadable =
    schemaVersions?.dbNamespaces[namespace] === currentSchemaVersions.dbNamespaces[namespace];
  const signIn = isSignInReadable ? keepSignIn(databasePath) : [];

  const names = [...downgradeArtifacts, ...changedGroups.flatMap(([, { files }]) => files)];
  // remove answers false instead of rejecting, so one stuck file doesn't cut short the wait for
  // the others.
  const outcomes = await Promise.all(
    names.map(async (name) => ({ name, isGone: await remove(userDataPath, name) })),
  );
  // Opening the database creates the file, so this has to wait until the old one has been dealt
  // with.
  if (signIn.length > 0) restoreSignIn(databasePath, signIn);

  const failed = outcomes.filter(({ isGone }) => !isGone).map(({ name }) => name);
  // If only the browser profile is left, this is empty and the clean-up counts as done. A database
  // file that stays makes it fail.
  const critical = failed.filter((name) => !ephemeralArtifacts.includes(name));
  if (failed.length > 0 && critical.length === 0) {
    log.warnRemoteNoPii(
      `Could not remove ephemeral Chromium artifacts (${failed.join(', ')}); proceeding \u2014 these are recreated by the runtime.`,
    );
  }
  return critical;
}

/**
 * An empty list stands for a missing database, no rows or a failed read; the clean-up goes on in
 * each case.
 */
function keepSignIn(databasePath: string): StoredRow[] {
  try {
    const rows = readSignInRows(databasePath);
    if (rows.length > 0) {
      log.infoRemoteNoPii('Auth namespace schema compatible; auth data will be preserved.');
    }
    return rows;
  } catch (error) {
    log.warnRemoteNoPii('Failed to read auth data; user will need to log in again.', error);
    return [];
  }
}

function restoreSignIn(databasePath: string, rows: readonly StoredRow[]): void {
  try {
    restoreSignInRows(databasePath, rows);
    log.infoRemoteNoPii('Restored auth data into pelloc.db after downgrade.');
  } catch (error) {
    const text = 'Failed to restore auth data; user will need to log in again.';
    log.warnRemoteNoPii(text, error);
  }
}

async function remove(userDataPath: string, name: string): Promise<boolean> {
  try {
    await rm(join(userDataPath, name), { recursive: true });
    log.infoRemoteNoPii(`Cleared downgrade artifact: ${name}`);
    return true;
  } catch (error) {
    // Without the force option, rm rejects for a missing path. That is the state wanted here, so
    // it counts as gone.
    if (isRecord(error) && error.code === 'ENOENT') return true;
    log.errorRemoteNoPii(`Failed clearing downgrade artifact: ${name}`, error);
    return false;
  }
}
