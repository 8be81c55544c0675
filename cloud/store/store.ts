import { DatabaseSync, type StatementSync } from 'node:sqlite';
import { Records } from './records.ts';

/**
 * Everything that the cloud remembers, in one SQLite file. Small things are kept as records; what
 * needs an index of its own (full text, say) makes its tables in `database`.
 *
 * Runs on the server's only thread: keep statements short.
 */
export class Store {
  readonly database: DatabaseSync;
  readonly #statements = new Map<string, StatementSync>();

  /** Without a file, it all ends with the process. */
  constructor(file = ':memory:') {
    this.database = new DatabaseSync(file, { timeout: 5000 });
    // What a crash of the machine loses of a sample workspace is no loss.
    this.database.exec(`
      PRAGMA journal_mode = WAL;
      PRAGMA synchronous = OFF;
      CREATE TABLE IF NOT EXISTS records (
        kind TEXT NOT NULL,
        owner TEXT NOT NULL,
        id TEXT NOT NULL,
        value TEXT NOT NULL,
        revision INTEGER NOT NULL,
        PRIMARY KEY (kind, owner, id)
      ) WITHOUT ROWID;
      CREATE INDEX IF NOT EXISTS records_by_revision ON records (kind, owner, revision);
      CREATE TABLE IF NOT EXISTS last_revision (value INTEGER NOT NULL);
      INSERT INTO last_revision SELECT 0 WHERE NOT EXISTS (SELECT 1 FROM last_revision);
    `);
  }

  /** The records of a kind that belong to a user (their account id), a team, or everyone (""). */
  records<Value>(kind: string, owner = ''): Records<Value> {
    return new Records<Value>(this, kind, owner);
  }

  /** Grows with every change, whatever it is a change of. */
  nextRevision(): bigint {
    const statement = this.prepare('UPDATE last_revision SET value = value + 1 RETURNING value');
    const value = statement.get()?.value;
    if (typeof value !== 'bigint') throw new Error('The store has lost its revision');
    return value;
  }

  /** Answers the same statement for the same text. Integers are read as big ones, as revisions are. */
  prepare(sql: string): StatementSync {
    let statement = this.#statements.get(sql);
    if (!statement) {
      statement = this.database.prepare(sql);
      statement.setReadBigInts(true);
      this.#statements.set(sql, statement);
    }
    return statement;
  }

  /** All of what `work` writes, or, when it throws, nothing. Inside another one it is a part of that. */
  transaction<Result>(work: () => Result): Result {
    if (this.database.isTransaction) return work();
    this.database.exec('BEGIN IMMEDIATE');
    try {
      const result = work();
      this.database.exec('COMMIT');
      return result;
    } catch (error) {
      this.database.exec('ROLLBACK');
      throw error;
    }
  }

  close(): void {
    this.database.close();
  }
}
