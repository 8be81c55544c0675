import type { Store } from './store.ts';

export interface StoredRecord<Value> {
  id: string;
  value: Value;
  /** The store's revision at the last change of the record. */
  revision: bigint;
}

/** Small records of one kind and one owner, by id. Values are kept as JSON. */
export class Records<Value> {
  readonly #store: Store;
  readonly #kind: string;
  readonly #owner: string;

  constructor(store: Store, kind: string, owner: string) {
    this.#store = store;
    this.#kind = kind;
    this.#owner = owner;
  }

  get(id: string): StoredRecord<Value> | undefined {
    const row = this.#store
      .prepare('SELECT * FROM records WHERE kind = ? AND owner = ? AND id = ?')
      .get(this.#kind, this.#owner, id);
    return row && readRecord(row);
  }

  /** In the order of their last change. With `after`, only what changed since that revision. */
  list(after = 0n): StoredRecord<Value>[] {
    return this.#store
      .prepare(
        'SELECT * FROM records WHERE kind = ? AND owner = ? AND revision > ? ORDER BY revision',
      )
      .all(this.#kind, this.#owner, after)
      .map(readRecord<Value>);
  }

  count(): number {
    const row = this.#store
      .prepare('SELECT count(*) AS count FROM records WHERE kind = ? AND owner = ?')
      .get(this.#kind, this.#owner);
    return Number(row?.count);
  }

  /** Replaces the record, if there is one. */
  put(id: string, value: Value): StoredRecord<Value> {
    const revision = this.#store.nextRevision();
    this.#store
      .prepare('INSERT OR REPLACE INTO records VALUES (?, ?, ?, ?, ?)')
      .run(this.#kind, this.#owner, id, JSON.stringify(value), revision);
    return { id, value, revision };
  }

  /** For what comes in one after the other, such as log lines. Only the newest `limit` are kept. */
  append(values: readonly Value[], limit = 10_000): void {
    for (const value of values) this.put(crypto.randomUUID(), value);
    this.#store
      .prepare(
        `DELETE FROM records WHERE kind = ?1 AND owner = ?2 AND revision <= (
        SELECT revision FROM records WHERE kind = ?1 AND owner = ?2
        ORDER BY revision DESC LIMIT 1 OFFSET ?3
      )`,
      )
      .run(this.#kind, this.#owner, limit);
  }

  deleteAll(): void {
    this.#store
      .prepare('DELETE FROM records WHERE kind = ? AND owner = ?')
      .run(this.#kind, this.#owner);
  }

  /** False when there was none. */
  delete(id: string): boolean {
    const { changes } = this.#store
      .prepare('DELETE FROM records WHERE kind = ? AND owner = ? AND id = ?')
      .run(this.#kind, this.#owner, id);
    return Number(changes) > 0;
  }
}

function readRecord<Value>(row: Record<string, unknown>): StoredRecord<Value> {
  return {
    id: String(row.id),
    value: JSON.parse(String(row.value)),
    revision: BigInt(String(row.revision)),
  };
}
