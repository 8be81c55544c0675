import { DatabaseSync } from 'node:sqlite';
import {
  databaseVersion,
  openVersionedDatabase,
} from '#runtime/storage/node/versioned-database.ts';

/** Raised whenever the tables change, or how files are read: then all is read anew. */
const schemaVersion = 3;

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
`;

/** To write to it. All that it holds can be read from the files again. */
export function openIndexDatabase(path: string): DatabaseSync {
  return openVersionedDatabase(path, { version: schemaVersion, schema });
}

/** To search only. Undefined while its tables are being made; fails while there is no file. */
export function openIndexForReading(path: string): DatabaseSync | undefined {
  const database = new DatabaseSync(path, { readOnly: true, timeout: 1000 });
  if (databaseVersion(database) === schemaVersion) return database;
  database.close();
  return undefined;
}

/** Between these two, without them, lie all paths below the folder. */
export function pathsBelow(folder: string): [after: string, before: string] {
  const start = folder.replace(/\/$/, '');
  // "0" is the character that follows "/".
  return [`${start}/`, `${start}0`];
}
