import { type KeyValueObjectStore, openKeyValueObjectStore } from './object-store.ts';

type Reading = Pick<KeyValueObjectStore<'readonly'>, 'get'>;
type Pairs = [key: string, value: string][];

/**
 * Texts by key, kept beyond restarts, each for as long as its lifetime says. What is missing or has
 * expired reads as "". A lifetime is whole seconds; none, 0 and less mean for ever. Fails when the
 * database does: `createResilientKeyValueStore` doesn't.
 */
export class IdbKeyValueStore {
  async get(key: string): Promise<string> {
    return readLive(await openKeyValueObjectStore('readonly'), key);
  }

  async has(key: string): Promise<boolean> {
    return (await this.get(key)) !== '';
  }

  /** When it expires, in seconds since the epoch; 0 when it never does. */
  async getExpirationSeconds(key: string): Promise<number> {
    const store = await openKeyValueObjectStore('readonly');
    return Number((await store.get(expiryKeyOf(key))) ?? 0);
  }

  set(key: string, value: string, lifetimeSeconds?: number): Promise<void> {
    return this.multiSet([[key, value]], lifetimeSeconds);
  }

  async multiGet(keys: readonly string[]): Promise<string[]> {
    const store = await openKeyValueObjectStore('readonly');
    return Promise.all(keys.map((key) => readLive(store, key)));
  }

  async multiSet(
    pairs: readonly (readonly [key: string, value: string])[],
    lifetimeSeconds?: number,
  ): Promise<void> {
    const store = await openKeyValueObjectStore('readwrite');
    const writes = pairs.flatMap(([key, value]) => write(store, key, value, lifetimeSeconds));
    await Promise.all([...writes, store.transaction.done]);
  }

  /**
   * Puts what the updater makes of the value in its place. A value that changes while the updater works
   * is handed to it once more.
   */
  async update(
    key: string,
    updater: (current: string) => string | Promise<string>,
    lifetimeSeconds?: number,
  ): Promise<string> {
    for (;;) {
      const current = await this.get(key);
      // Outside of a transaction, which would end meanwhile.
      const next = await updater(current);
      const store = await openKeyValueObjectStore('readwrite');
      const isUnchanged = (await readLive(store, key)) === current;
      const writes = isUnchanged ? write(store, key, next, lifetimeSeconds) : [];
      await Promise.all([...writes, store.transaction.done]);
      if (isUnchanged) return next;
    }
  }

  delete(key: string): Promise<void> {
    return this.multiDelete([key]);
  }

  async multiDelete(keys: readonly string[]): Promise<void> {
    await deleteRecords(keys.flatMap((key) => [key, expiryKeyOf(key)]));
  }

  async clear(): Promise<void> {
    const store = await openKeyValueObjectStore('readwrite');
    await Promise.all([store.clear(), store.transaction.done]);
  }

  /** All records, also those that say when others expire. */
  async rawMap(): Promise<Map<string, string>> {
    const store = await openKeyValueObjectStore('readonly');
    const [keys, values] = await Promise.all([store.getAllKeys(), store.getAll()]);
    return new Map(keys.map((key, place) => [key, values[place] ?? '']));
  }

  /** All texts that are still good. Expired ones are deleted meanwhile. */
  async entries(): Promise<Pairs> {
    const { live, expired } = await this.#readAll();
    // The next call tries again.
    deleteRecords(expired).catch(() => {});
    return live;
  }

  /** Like `entries`, but waits until the expired ones are deleted. */
  async vacuum(): Promise<Pairs> {
    const { live, expired } = await this.#readAll();
    await deleteRecords(expired);
    return live;
  }

  async keys(): Promise<string[]> {
    return (await this.entries()).map(([key]) => key);
  }

  async values(): Promise<string[]> {
    return (await this.entries()).map(([, value]) => value);
  }

  async rawSize(): Promise<number> {
    return (await openKeyValueObjectStore('readonly')).count();
  }

  async size(): Promise<number> {
    return (await this.entries()).length;
  }

  async #readAll(): Promise<{ live: Pairs; expired: string[] }> {
    const records = await this.rawMap();
    const live: Pairs = [];
    const expired: string[] = [];
    for (const [key, value] of records) {
      if (key.endsWith(expiryMark)) {
        if (!records.has(key.slice(0, -expiryMark.length))) expired.push(key);
      } else if (isDue(records.get(expiryKeyOf(key)))) {
        expired.push(key, expiryKeyOf(key));
      } else live.push([key, value]);
    }
    return { live, expired };
  }
}

/** Ends the key of the record that says when another one expires. */
const expiryMark = '\0ExpireSec';
const expiryKeyOf = (key: string) => `${key}${expiryMark}`;

export const nowInSeconds = () => Math.floor(Date.now() / 1000);

function isDue(expiry: string | undefined): boolean {
  return expiry !== undefined && Number(expiry) <= nowInSeconds();
}

async function readLive(store: Reading, key: string): Promise<string> {
  const [value = '', expiry] = await Promise.all([store.get(key), store.get(expiryKeyOf(key))]);
  return isDue(expiry) ? '' : value;
}

function write(
  store: KeyValueObjectStore<'readwrite'>,
  key: string,
  value: string,
  lifetimeSeconds = 0,
): Promise<unknown>[] {
  const expiryKey = expiryKeyOf(key);
  return [
    store.put(value, key),
    lifetimeSeconds > 0
      ? store.put(String(nowInSeconds() + Math.ceil(lifetimeSeconds)), expiryKey)
      : store.delete(expiryKey),
  ];
}

async function deleteRecords(keys: readonly string[]): Promise<void> {
  if (keys.length === 0) return;
  const store = await openKeyValueObjectStore('readwrite');
  await Promise.all([...keys.map((key) => store.delete(key)), store.transaction.done]);
}
