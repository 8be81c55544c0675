import { type DBSchema, type IDBPDatabase, openDB } from 'idb';
import { Instrumentation } from './instrumentation.ts';
import type { Tags } from './metric-names.ts';
import type { MetricSetSpan, MetricSpan } from './metric-span.ts';
import type { MetricScope } from './record-request.ts';

/** A set value that was observed, with its hash as the only sample. */
export interface HashedSetSpan extends MetricSetSpan {
  samples: number[];
}

/** Sets are stored without their values. */
export interface StoredSpan {
  type: 'histogram' | 'set';
  namespace: string;
  metricName: string;
  tags: Tags;
  samples: number[];
  /** In whole seconds since the epoch. */
  storedAt: number;
}

/** A scope whose figures are ready to be sent. */
export interface WaitingScope {
  scope: MetricScope;
  /** Number of numeric spans that went into it. */
  spans: number;
}

interface Schema extends DBSchema {
  spans: { key: number; value: StoredSpan };
  scopes: { key: number; value: WaitingScope };
  counts: { key: 'unpublished'; value: Partial<Instrumentation> };
  /** In whole seconds since the epoch. */
  times: { key: 'published'; value: number };
}

/**
 * Metrics on their way, on disk and shared by all pages of the origin. While the cloud stays away
 * the oldest entries of each list make room.
 */
export async function getDatabase(
  name = 'client-metrics',
  listLimit = 10_000,
): Promise<SpanStore | undefined> {
  if (!globalThis.indexedDB) return undefined;
  const database = await openDB<Schema>(name, 1, {
    upgrade(created) {
      created.createObjectStore('spans', { autoIncrement: true });
      created.createObjectStore('scopes', { autoIncrement: true });
      created.createObjectStore('counts');
      created.createObjectStore('times');
    },
  });
  return new SpanStore(database, listLimit);
}

export class SpanStore {
  readonly #database: IDBPDatabase<Schema>;
  readonly #listLimit: number;

  constructor(database: IDBPDatabase<Schema>, listLimit: number) {
    this.#database = database;
    this.#listLimit = listLimit;
  }

  storeIncomingSpans(spans: readonly MetricSpan[]): Promise<void> {
    return this.#append('spans', spans.map(toStoredSpan));
  }

  storeIncomingSetSpans(spans: readonly HashedSetSpan[]): Promise<void> {
    return this.#append('spans', spans.map(toStoredSpan));
  }

  /** Adds to the counts that are held here. */
  async storeInstrumentation(counts: Instrumentation): Promise<void> {
    const transaction = this.#database.transaction('counts', 'readwrite');
    const held = await transaction.store.get('unpublished');
    const put = transaction.store.put(Instrumentation.merge(counts, held ?? {}), 'unpublished');
    await Promise.all([put, transaction.done]);
  }

  /** Takes out the counts that are held here and adds them to the given ones. */
  async loadInstrumentation(counts: Instrumentation): Promise<Instrumentation> {
    const transaction = this.#database.transaction('counts', 'readwrite');
    const held = await transaction.store.get('unpublished');
    await Promise.all([transaction.store.delete('unpublished'), transaction.done]);
    return Instrumentation.merge(counts, held ?? {});
  }

  /**
   * Whether it is time to publish; if so, no other page gets the same answer within the period. All
   * times are in whole seconds.
   */
  async checkAndSetPublishTime(now: number, period: number): Promise<boolean> {
    const transaction = this.#database.transaction('times', 'readwrite');
    const last = await transaction.store.get('published');
    // Far in the future, it is from before the system's clock was set back.
    const isDue = last === undefined || Math.abs(now - last) >= period;
    await Promise.all([isDue && transaction.store.put(now, 'published'), transaction.done]);
    return isDue;
  }

  /**
   * Takes out the oldest scopes. `build` makes new ones of the spans and says which spans stay. All
   * in one step, so that no two pages take the same.
   */
  async takeScopes(
    limit: number,
    build: (spans: StoredSpan[]) => { scopes: WaitingScope[]; staying: StoredSpan[] },
  ): Promise<WaitingScope[]> {
    const transaction = this.#database.transaction(['spans', 'scopes'], 'readwrite');
    const spanList = transaction.objectStore('spans');
    const scopeList = transaction.objectStore('scopes');
    const [spans, waiting, keys] = await Promise.all([
      spanList.getAll(),
      scopeList.getAll(null, limit),
      scopeList.getAllKeys(null, limit),
    ]);
    const { scopes, staying } = build(spans);
    const newest = keys.at(-1);
    const all = [...waiting, ...scopes];
    await Promise.all([
      ...(staying.length < spans.length
        ? [spanList.clear(), ...staying.map((span) => spanList.add(span))]
        : []),
      newest !== undefined && scopeList.delete(IDBKeyRange.upperBound(newest)),
      ...all.slice(limit).map((scope) => scopeList.add(scope)),
      transaction.done,
    ]);
    return all.slice(0, limit);
  }

  returnScopes(scopes: readonly WaitingScope[]): Promise<void> {
    return this.#append('scopes', scopes);
  }

  close(): void {
    this.#database.close();
  }

  async #append<List extends 'spans' | 'scopes'>(
    list: List,
    entries: readonly Schema[List]['value'][],
  ): Promise<void> {
    if (entries.length === 0) return;
    const transaction = this.#database.transaction(list, 'readwrite');
    const { store } = transaction;
    const dropOldest = async (keys: number[]) => {
      // Entries leave only at the old end, or all at once: there are no gaps between the keys.
      await store.delete(IDBKeyRange.upperBound((keys.at(-1) ?? 0) - this.#listLimit));
    };
    await Promise.all([
      Promise.all(entries.map((entry) => store.add(entry))).then(dropOldest),
      transaction.done,
    ]);
  }
}

function toStoredSpan(span: MetricSpan | HashedSetSpan): StoredSpan {
  const { type, namespace, metricName, tags, samples } = span;
  return {
    type,
    namespace,
    metricName,
    tags,
    samples,
    storedAt: Math.floor(Date.now() / 1000),
  };
}
