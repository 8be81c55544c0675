import { type DBSchema, type IDBPDatabase, openDB } from 'idb';
import type { EventEntry, PersistentFields, QueuedEvent } from './event-entries.ts';

export interface WaitingEvent {
  event: QueuedEvent;
  fields: PersistentFields;
}

/** Events on their way. It stays as it is until the cloud has taken it, ids of the events and all. */
export interface Batch {
  entry: EventEntry;
  /** Ids of its events, as `add` gave them. */
  ids: number[];
}

interface Schema extends DBSchema {
  events: { key: number; value: WaitingEvent };
  batches: { key: number; value: Batch };
}

/**
 * Events that the cloud doesn't have yet, on disk in the page's own database: neither a reload nor a
 * long time without a network loses them or fills the memory.
 */
export class EventOutbox {
  readonly #database: IDBPDatabase<Schema>;

  private constructor(database: IDBPDatabase<Schema>) {
    this.#database = database;
  }

  static async open(name: string): Promise<EventOutbox> {
    const database = await openDB<Schema>(name, 1, {
      upgrade(created) {
        created.createObjectStore('events', { autoIncrement: true });
        created.createObjectStore('batches', { autoIncrement: true });
      },
    });
    return new EventOutbox(database);
  }

  /** Resolves with the event's id and the number of those that wait. */
  async add(event: WaitingEvent): Promise<{ id: number; length: number }> {
    const transaction = this.#database.transaction('events', 'readwrite');
    const { store } = transaction;
    const requests = [store.add(event), store.openKeyCursor().then(keyOf)] as const;
    // A page that goes away right now completes what is committed, and nothing else.
    transaction.commit();
    const [id, oldestId] = await Promise.all(requests);
    await transaction.done;
    // Events leave only at the old end.
    return { id, length: id - oldestId + 1 };
  }

  /** Deletes the oldest events that wait and returns their ids. */
  async dropOldest(count: number): Promise<number[]> {
    const transaction = this.#database.transaction('events', 'readwrite');
    const ids = await transaction.store.getAllKeys(null, count);
    await Promise.all(ids.map((id) => transaction.store.delete(id)));
    await transaction.done;
    return ids;
  }

  /**
   * The batch that is to be sent next: the one that was tried last, or else a new one of the oldest
   * events, as far as they have the same fields.
   */
  async nextBatch(
    maxEvents: number,
    build: (events: QueuedEvent[], fields: PersistentFields) => EventEntry,
  ): Promise<(Batch & { key: number }) | undefined> {
    const transaction = this.#database.transaction(['events', 'batches'], 'readwrite');
    const batches = transaction.objectStore('batches');
    const cursor = await batches.openCursor();
    if (cursor) return { ...cursor.value, key: cursor.key };

    const events = transaction.objectStore('events');
    const [keys, values] = await Promise.all([
      events.getAllKeys(null, maxEvents),
      events.getAll(null, maxEvents),
    ]);
    const [first] = values;
    if (!first) return undefined;
    const fieldsText = JSON.stringify(first.fields);
    const end = values.findIndex(({ fields }) => JSON.stringify(fields) !== fieldsText);
    const count = end < 0 ? values.length : end;
    const ids = keys.slice(0, count);
    const entry = build(
      values.slice(0, count).map(({ event }) => event),
      first.fields,
    );
    const [key] = await Promise.all([
      batches.add({ entry, ids }),
      ...ids.map((id) => events.delete(id)),
    ]);
    await transaction.done;
    return { entry, ids, key };
  }

  async removeBatch(key: number): Promise<void> {
    await this.#database.delete('batches', key);
  }

  close(): void {
    this.#database.close();
  }
}

function keyOf(cursor: { key: number } | null): number {
  return cursor?.key ?? 0;
}
