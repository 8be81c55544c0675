import { rmSync } from 'node:fs';
import { DatabaseSync } from 'node:sqlite';
import { databaseFiles } from '#runtime/user-data-files.ts';

/** Raised whenever the tables change: then all is read anew. */
const schemaVersion = 1;

const schema = `
  CREATE TABLE folders (id INTEGER PRIMARY KEY, path TEXT NOT NULL UNIQUE);
  CREATE TABLE files (
    id INTEGER PRIMARY KEY,
    folder INTEGER NOT NULL,
    name TEXT NOT NULL,
    /* The name as it is searched. */
    key TEXT NOT NULL,
    kind TEXT,
    size INTEGER NOT NULL,
    /* Milliseconds since the epoch. */
    changed INTEGER NOT NULL,
    /* How often its text was begun to be read, while that isn't in the index; else null. */
    attempts INTEGER,
    UNIQUE (folder, name)
  );
  CREATE INDEX files_by_time ON files (changed);
  CREATE INDEX unread_files ON files (changed) WHERE attempts IS NOT NULL;
  /* Both keep only what is needed to find a file, not the texts themselves. */
  CREATE VIRTUAL TABLE names USING fts5 (
    key, content = '', contentless_delete = 1, tokenize = 'trigram case_sensitive 1'
  );
  CREATE VIRTUAL TABLE texts USING fts5 (
    text, content = '', contentless_delete = 1, tokenize = 'unicode61 remove_diacritics 0'
  );
  PRAGMA user_version = ${schemaVersion};
`;

/**
 * Opens the index to write to it. All that it holds can be read from the files again, so one that is
 * damaged or of another version is made anew.
 */
export function openIndexDatabase(path: string): DatabaseSync {
  try {
    return openOrCreate(path);
  } catch {
    deleteIndexDatabase(path);
    return openOrCreate(path);
  }
}

export function deleteIndexDatabase(path: string): void {
  for (const file of databaseFiles(path)) rmSync(file, { force: true });
}

/** To search only. Undefined while its tables are being made; fails while there is no file. */
export function openIndexForReading(path: string): DatabaseSync | undefined {
  const database = new DatabaseSync(path, { readOnly: true, timeout: 1000 });
  if (versionOf(database) === schemaVersion) return database;
  database.close();
  return undefined;
}

/** Between these two, without them, lie all paths below the folder. */
export function pathsBelow(folder: string): [after: string, before: string] {
  const start = folder.replace(/\/$/, '');
  // "0" is the character that follows "/".
  return [`${start}/`, `${start}0`];
}

function openOrCreate(path: string): DatabaseSync {
  const database = new DatabaseSync(path, { timeout: 5000 });
  try {
    database.exec('PRAGMA journal_mode = WAL; PRAGMA synchronous = normal;');
    const version = versionOf(database);
    if (version === 0) database.exec(`BEGIN; ${schema} COMMIT;`);
    else if (version !== schemaVersion) throw new Error('Another version made this index');
    return database;
  } catch (error) {
    database.close();
    throw error;
  }
}

function versionOf(database: DatabaseSync) {
  return database.prepare('PRAGMA user_version').get()?.user_version;
}
