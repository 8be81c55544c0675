import { existsSync } from 'node:fs';
import { DatabaseSync } from 'node:sqlite';
import { signInNamespace } from '#services/vesk-auth/stored-sign-in.ts';

export interface StoredRow {
  key: string;
  /** As stored: JSON text, or null for a value that was never given. */
  value: string | null;
}

/** A process that is just ending may still have the file: nobody is to lose their sign-in for that. */
const lockTimeLimitMs = 5000;

/** All that the sign-in keeps in the database file. Nothing else may have the file open. */
export function readSignInRows(databasePath: string): StoredRow[] {
  // Opening a missing file would make one.
  if (!existsSync(databasePath)) return [];
  const database = new DatabaseSync(databasePath, { timeout: lockTimeLimitMs });
  try {
    const rows = database
      .prepare('SELECT key, value FROM KVStorage WHERE namespace = ?')
      .all(signInNamespace);
    return rows.map(({ key, value }) => ({
      key: String(key),
      value: value === null || value === undefined ? null : String(value),
    }));
  } finally {
    database.close();
  }
}

/** Puts the rows into a database file, which is made if there is none. */
export function restoreSignInRows(databasePath: string, rows: readonly StoredRow[]): void {
  const database = new DatabaseSync(databasePath, { timeout: lockTimeLimitMs });
  try {
    database.exec(`
      PRAGMA journal_mode = WAL;
      CREATE TABLE IF NOT EXISTS KVStorage (
        namespace TEXT NOT NULL,
        key TEXT NOT NULL,
        value TEXT,
        PRIMARY KEY (namespace, key)
      );
      BEGIN IMMEDIATE;
    `);
    const insert = database.prepare('INSERT OR REPLACE INTO KVStorage VALUES (?, ?, ?)');
    for (const { key, value } of rows) insert.run(signInNamespace, key, value);
    // Closing without this takes all of them back.
    database.exec('COMMIT');
  } finally {
    database.close();
  }
}
