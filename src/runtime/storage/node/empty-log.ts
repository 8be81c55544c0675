import type { DatabaseSync } from 'node:sqlite';

/**
 * Brings the log of changes into the database and empties it: what was deleted can still be read there.
 * Fails when somebody holds the log for longer than a statement waits.
 */
export function emptyLog(database: DatabaseSync): void {
  const answer = database.prepare('PRAGMA wal_checkpoint(TRUNCATE)').get();
  if (answer?.busy) throw new Error('The log of a database could not be emptied');
}
