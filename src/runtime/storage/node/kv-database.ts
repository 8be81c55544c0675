import { rename, stat } from 'node:fs/promises';
import { DatabaseSync } from 'node:sqlite';
import { setTimeout as wait } from 'node:timers/promises';
import { isRecord } from '#mesh/is-record.ts';
import { tagged } from '#runtime/logging/logger.ts';
import type { KvNamespace } from '../kv-namespace.ts';
import { emptyLog } from './empty-log.ts';
import { inTransaction } from './in-transaction.ts';

/** Gives the namespace of that name. */
export type KvStorage = (namespace: string) => DatabaseNamespace;

export interface DatabaseNamespace extends KvNamespace {
  /** Puts these values in the place of all others, at once: whoever reads finds either. */
  replaceAll(values: Iterable<readonly [key: string, value: unknown]>): Promise<void>;
  /** What was deleted or replaced before, in any namespace, can't be read from the disk any more. */
  eraseDeleted(): Promise<void>;
}

export interface KvDatabaseOptions {
  /** How long a statement waits for another process. It blocks this one meanwhile. */
  busyTimeoutMs?: number;
  /** How often the file is opened before the opening fails. */
  attempts?: number;
}

const log = tagged('storage/kv-database');
const RETRY_DELAY_MS = 200;

/**
 * Opens the database file in which all processes keep their local state, each in namespaces of its
 * own. A damaged file is moved aside and replaced by an empty one. Processes that have it open go on
 * with the old one, so the main process opens it before it starts any other.
 */
export async function openKvStorage(
  path: string,
  { busyTimeoutMs = 5000, attempts = 3 }: KvDatabaseOptions = {},
): Promise<KvStorage> {
  for (let attempt = 1; ; attempt++) {
    try {
      return await openDatabase(path, busyTimeoutMs);
    } catch (error) {
      if (attempt === attempts) throw error;
      // Other failures, such as a lock or a full disk, pass. What is moved aside is lost to the user.
      if (isUnusableDatabase(error) || (await isFolder(path))) await moveAside(path);
      else await wait(RETRY_DELAY_MS);
    }
  }
}

async function openDatabase(path: string, busyTimeoutMs: number): Promise<KvStorage> {
  const database = new DatabaseSync(path, { timeout: busyTimeoutMs });
  try {
    const findings = database.prepare('PRAGMA quick_check').all();
    if (findings.length !== 1 || findings[0]?.quick_check !== 'ok') throw new DamagedDatabase();
    database.exec(`
      PRAGMA journal_mode = WAL;
      PRAGMA synchronous = normal;
      PRAGMA secure_delete = ON;
      PRAGMA checkpoint_fullfsync = ON;
      PRAGMA temp_store = memory;
      PRAGMA mmap_size = 1000000000;
      CREATE TABLE IF NOT EXISTS KVStorage (
        namespace TEXT NOT NULL,
        key TEXT NOT NULL,
        value TEXT,
        PRIMARY KEY (namespace, key)
      );
    `);
    const storage = namespacesOf(database);
    await storage('test').set('testKey', 'testValue');
    if ((await storage('test').get('testKey')) !== 'testValue') throw new DamagedDatabase();
    return storage;
  } catch (error) {
    database.close();
    throw error;
  }
}

/**
 * Statements run at once, on this thread, so writes keep their order without a queue. Each write is
 * one statement and with that an immediate transaction: it waits for those of other processes.
 */
function namespacesOf(database: DatabaseSync): KvStorage {
  const select = database.prepare('SELECT value FROM KVStorage WHERE namespace = ? AND key = ?');
  const selectAll = database.prepare('SELECT key, value FROM KVStorage WHERE namespace = ?');
  const upsert = database.prepare(
    `INSERT INTO KVStorage (namespace, key, value) VALUES (?, ?, ?)
     ON CONFLICT (namespace, key) DO UPDATE SET value = excluded.value`,
  );
  const remove = database.prepare('DELETE FROM KVStorage WHERE namespace = ? AND key = ?');
  const removeAll = database.prepare('DELETE FROM KVStorage WHERE namespace = ?');

  return (namespace) => ({
    async get(key) {
      const row = select.get(namespace, key);
      try {
        return row && parse(row.value);
      } catch {
        return undefined;
      }
    },
    async set(key, value) {
      upsert.run(namespace, key, JSON.stringify(value) ?? null);
    },
    async delete(key) {
      remove.run(namespace, key);
    },
    async getAll() {
      const rows = selectAll.all(namespace);
      return Object.fromEntries(rows.map(({ key, value }) => [key, parse(value)]));
    },
    async clear() {
      removeAll.run(namespace);
    },
    async replaceAll(values) {
      inTransaction(database, () => {
        removeAll.run(namespace);
        for (const [key, value] of values) {
          upsert.run(namespace, key, JSON.stringify(value) ?? null);
        }
      });
    },
    async eraseDeleted() {
      emptyLog(database);
    },
  });
}

/** Null stands for a value that was never given. */
function parse(text: unknown): unknown {
  return text === null ? null : JSON.parse(String(text));
}

class DamagedDatabase extends Error {
  override name = 'DamagedDatabase';
}

/** Result codes of SQLite: the file is malformed, is no database. */
const damageCodes = [11, 26];
/** The file is shorter than it says, as a power cut can leave it. Other failures of reading may pass. */
const shortReadCode = 522;
/** The higher bits tell more about the code in these. */
const mainCodeBits = 0xff;
/** A statement is wrong. Where that can't be, the file holds another kind of table. */
const wrongStatementCode = 1;

/** Whether the file is beyond reading, not just busy. */
export function isDatabaseDamage(error: unknown): boolean {
  if (error instanceof DamagedDatabase) return true;
  const code = resultCode(error);
  return code === shortReadCode || damageCodes.includes(code & mainCodeBits);
}

/** The same for statements that are always right, as those are that open the file. */
export function isUnusableDatabase(error: unknown): boolean {
  return isDatabaseDamage(error) || (resultCode(error) & mainCodeBits) === wrongStatementCode;
}

function resultCode(error: unknown): number {
  return isRecord(error) ? Number(error.errcode) : 0;
}

async function isFolder(path: string): Promise<boolean> {
  return (await stat(path).catch(() => undefined))?.isDirectory() ?? false;
}

async function moveAside(path: string): Promise<void> {
  log.errorRemoteNoPii('Moving a damaged database aside');
  const suffix = `.${Date.now()}.corrupt`;
  // With the log of changes of the old file beside it, the new one would be damaged at once.
  for (const file of [path, `${path}-wal`, `${path}-shm`]) {
    await rename(file, file + suffix).catch(() => {});
  }
}
