import { existsSync, renameSync } from 'node:fs';
import { DatabaseSync } from 'node:sqlite';
import { tagged } from '#runtime/logging/logger.ts';
import { isDatabaseDamage } from '#runtime/storage/node/kv-database.ts';
import { databaseFiles } from '#runtime/user-data-files.ts';

/** Raised whenever the tables or the vectors change: then the index begins anew. */
const schemaVersion = 1;

const schema = `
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
  PRAGMA user_version = ${schemaVersion};
`;

const log = tagged('wharl');

/** Opens the index. What can't be read is moved aside. */
export function openEngineDatabase(path: string): DatabaseSync {
  try {
    return openOrCreate(path);
  } catch (error) {
    if (!(error instanceof OtherVersion) && !isDatabaseDamage(error)) throw error;
    log.errorRemoteNoPii('The local index can’t be read and begins anew', error);
    const suffix = `.${Date.now()}.corrupt`;
    for (const file of databaseFiles(path)) {
      if (existsSync(file)) renameSync(file, file + suffix);
    }
    return openOrCreate(path);
  }
}

function openOrCreate(path: string): DatabaseSync {
  const database = new DatabaseSync(path, { timeout: 5000 });
  try {
    database.exec('PRAGMA journal_mode = WAL; PRAGMA synchronous = normal;');
    const version = database.prepare('PRAGMA user_version').get()?.user_version;
    if (version === 0) database.exec(`BEGIN; ${schema} COMMIT;`);
    else if (version !== schemaVersion) throw new OtherVersion();
    return database;
  } catch (error) {
    database.close();
    throw error;
  }
}

class OtherVersion extends Error {
  override name = 'OtherVersion';

  constructor() {
    super('Another version made this index');
  }
}
