import { type DBSchema, deleteDB, type IDBPDatabase, type IDBPObjectStore, openDB } from 'idb';

const databaseName = 'HavlundKeyValueStore';
const storeName = 'KeyValue';
const version = 1;
const deletionLimitMs = 1000;

interface KeyValueSchema extends DBSchema {
  [storeName]: { key: string; value: string };
}

export type KeyValueObjectStore<Mode extends IDBTransactionMode> = IDBPObjectStore<
  KeyValueSchema,
  [typeof storeName],
  typeof storeName,
  Mode
>;

let connection: Promise<IDBPDatabase<KeyValueSchema>> | undefined;

/** A database that stays broken after it was made anew isn't made anew a third time. */
let mayRecover = true;

/** The records, in a transaction of their own. What is stored goes when the database can't be opened. */
export async function openKeyValueObjectStore<Mode extends 'readonly' | 'readwrite'>(
  mode: Mode,
): Promise<KeyValueObjectStore<Mode>> {
  try {
    const database = await connect();
    return database.transaction(storeName, mode).store;
  } catch (error) {
    if (!mayRecover || isLasting(error)) {
      connection = undefined;
      throw error;
    }
    mayRecover = false;
    try {
      await deleteDatabase();
      return await openKeyValueObjectStore(mode);
    } catch {
      closeWorker();
      throw error;
    }
  }
}

function connect(): Promise<IDBPDatabase<KeyValueSchema>> {
  connection ??= openDB<KeyValueSchema>(databaseName, version, {
    upgrade(database) {
      if (!database.objectStoreNames.contains(storeName)) database.createObjectStore(storeName);
    },
    // Whoever wants to delete or upgrade it, in another window too, doesn't wait for this one.
    blocking(_current, _blocked, event) {
      connection = undefined;
      if (event.target instanceof IDBDatabase) event.target.close();
    },
    terminated() {
      connection = undefined;
    },
  });
  return connection;
}

async function deleteDatabase(): Promise<void> {
  const open = connection;
  connection = undefined;
  // An open connection would hold the deletion up.
  void open?.then((database) => database.close()).catch(() => {});
  let timer: ReturnType<typeof setTimeout> | undefined;
  const limit = new Promise<never>((_, reject) => {
    timer = setTimeout(() => reject(new Error('deleteDatabase timeout')), deletionLimitMs);
  });
  try {
    await Promise.race([deleteDB(databaseName), limit]);
  } finally {
    clearTimeout(timer);
  }
}

/** The disk is full: what is stored can be given up for what comes. */
export function isFullDisk(error: unknown): boolean {
  return nameOf(error) === 'QuotaExceededError';
}

/** Nothing is wrong with what is stored: no room, no right to store, a newer version, a closed connection. */
function isLasting(error: unknown): boolean {
  const lasting = ['SecurityError', 'VersionError', 'InvalidStateError'];
  return isFullDisk(error) || lasting.includes(nameOf(error));
}

const nameOf = (error: unknown) => (error instanceof Error ? error.name : '');

/** A worker can come back with a new connection; a page can't. */
function closeWorker(): void {
  if (typeof window !== 'undefined' || !('close' in globalThis)) return;
  const { close } = globalThis;
  if (typeof close !== 'function') return;
  try {
    close();
  } catch {
    // The connection ends anyway.
  }
}
