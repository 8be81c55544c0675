import { rmSync } from 'node:fs';
import { DatabaseSync } from 'node:sqlite';
import { tagged } from '#runtime/logging/logger.ts';
import { databaseFiles } from '#runtime/user-data-files.ts';
import { emptyLog } from './empty-log.ts';
import { isUnusableDatabase } from './kv-database.ts';

export interface DatabaseForm {
  /** Raised whenever the tables change. */
  version: number;
  /** Makes the tables. */
  schema: string;
}

const log = tagged('storage/versioned-database');

/**
 * Opens a database whose contents can be made again: one that is damaged or of another version is deleted
 * and begins anew.
 */
export function openVersionedDatabase(path: string, form: DatabaseForm): DatabaseSync {
  try {
    return openOrCreate(path, form);
  } catch (error) {
    // A full disk is no reason to lose anything.
    if (!(error instanceof OtherVersion) && !isUnusableDatabase(error)) throw error;
    log.warnRemoteNoPii('A database can’t be used and begins anew', error);
    deleteDatabase(path);
    return openOrCreate(path, form);
  }
}

export function deleteDatabase(path: string): void {
  for (const file of databaseFiles(path)) rmSync(file, { force: true });
}

/**
 * Takes the words of deleted rows out of these tables for the search of texts, which keep them until they
 * have a reason to tidy up. Best in the transaction that deletes the rows: nothing is left behind then. Takes
 * a second for twenty thousand long texts.
 */
export function forgetDeletedWords(database: DatabaseSync, tables: readonly string[]): void {
  for (const table of tables) database.exec(`INSERT INTO ${table} (${table}) VALUES ('optimize')`);
}

/** What was deleted before can't be read from the disk any more. */
export function eraseDeleted(database: DatabaseSync): void {
  // Its pages may have copies of what has moved to others since.
  database.exec('VACUUM');
  emptyLog(database);
}

/** 0 for one without tables. */
export function databaseVersion(database: DatabaseSync): unknown {
  return database.prepare('PRAGMA user_version').get()?.user_version;
}

function openOrCreate(path: string, { version, schema }: DatabaseForm): DatabaseSync {
  const database = new DatabaseSync(path, { timeout: 5000 });
  try {
    database.exec(`
      PRAGMA journal_mode = WAL; PRAGMA synchronous = normal; PRAGMA secure_delete = ON;
    `);
    const found = databaseVersion(database);
    if (found === 0) database.exec(`BEGIN; ${schema} PRAGMA user_version = ${version}; COMMIT;`);
    else if (found !== version) throw new OtherVersion();
    return database;
  } catch (error) {
    database.close();
    throw error;
  }
}

class OtherVersion extends Error {
  override name = 'OtherVersion';

  constructor() {
    super('Another version made this database');
  }
}
