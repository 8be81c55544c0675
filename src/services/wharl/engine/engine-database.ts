/*
 * Lays out the tables of the search index and opens the file that holds them. A document waits
 * with `isIndexed` at 0 until its content is split into parts. Each part then has a row in `parts`
 * and one in `words`, whose rowid is that part's id. No foreign key ties the tables together, so
 * whoever deletes a document has to delete its parts and their words as well.
 */
import type { DatabaseSync } from 'node:sqlite';
import { openVersionedDatabase } from '#runtime/storage/node/versioned-database.ts';
import { foldText } from '#typeahead/matching/folded-text.ts';

/** Raised whenever the tables or the vectors change: then the index begins anew. */
const schemaVersion = 3;

const schema = `
  /* One row: when the file was made, in milliseconds since 1970. */
  CREATE TABLE beginning (ms INTEGER NOT NULL);
  INSERT INTO beginning VALUES (unixepoch('subsec') * 1000);
  CREATE TABLE documents (
    id INTEGER PRIMARY KEY,
    uuid TEXT NOT NULL UNIQUE,
    updated TEXT NOT NULL,
    metadata TEXT NOT NULL,
    content TEXT NOT NULL,
    /* JSON list of characters. */
    lengths TEXT NOT NULL,
    isIndexed INTEGER NOT NULL DEFAULT 0
  );
  CREATE INDEX waiting_documents ON documents (id) WHERE isIndexed = 0;
  CREATE TABLE parts (
    id INTEGER PRIMARY KEY,
    document INTEGER NOT NULL,
    /* Which part of the document it is. */
    idx INTEGER NOT NULL,
    vector BLOB NOT NULL
  );
  CREATE INDEX parts_by_document ON parts (document);
  /* Keeps only what is needed to find the words of a part. */
  CREATE VIRTUAL TABLE words USING fts5 (
    text, subjects, content = '', contentless_delete = 1, tokenize = 'unicode61 remove_diacritics 0',
    prefix = '1 2 3'
  );
  CREATE VIRTUAL TABLE wordCounts USING fts5vocab(words, row);
`;

export function openEngineDatabase(path: string): DatabaseSync {
  const database = openVersionedDatabase(path, { version: schemaVersion, schema });
  // SQLite doesn't keep such functions in the file, so each connection registers it anew before a
  // statement can name it. NULL is folded as an empty text.
  database.function('folded', { deterministic: true }, (text) => foldText(String(text ?? '')));
  return database;
}
