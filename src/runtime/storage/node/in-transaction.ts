import type { DatabaseSync } from 'node:sqlite';

/** Makes all of the changes, or none when one of them fails. */
export function inTransaction(database: DatabaseSync, change: () => void): void {
  database.exec('BEGIN IMMEDIATE');
  try {
    change();
    database.exec('COMMIT');
  } catch (error) {
    // A full disk has ended it already. Ending it again would hide why.
    if (database.isTransaction) database.exec('ROLLBACK');
    throw error;
  }
}
