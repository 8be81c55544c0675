/*
 * Inserts a duplicate under several conflict rules of SQLite and counts the rows that are left.
 */
import { DatabaseSync } from 'node:sqlite';
import { expect, test } from 'vitest';
import { inTransaction } from './in-transaction.ts';

test('a failed change leaves nothing behind and says why, also when the database gave it up', () => {
  using database = new DatabaseSync(':memory:');
  database.exec('CREATE TABLE notes (text TEXT UNIQUE)');
  const count = () => database.prepare('SELECT count(*) AS count FROM notes').get()?.count;
  const add = (how: string) => () => {
    database.exec("INSERT INTO notes VALUES ('one')");
    database.exec(`INSERT OR ${how} INTO notes VALUES ('one')`);
  };
  // ABORT undoes its statement but leaves the transaction open, so `inTransaction` must roll back
  // the first row. ROLLBACK has ended the transaction already.
  for (const how of ['ABORT', 'ROLLBACK']) {
    expect(() => inTransaction(database, add(how))).toThrow('UNIQUE constraint failed');
    expect(count()).toBe(0);
  }
  // IGNORE skips the duplicate without an error, so the first row is committed.
  inTransaction(database, add('IGNORE'));
  expect(count()).toBe(1);
});
