import { tagged } from '#runtime/logging/logger.ts';
import type { KvNamespace } from './kv-namespace.ts';
import { SerialQueue } from './serial-queue.ts';

const log = tagged('storage/with-defaults');

/**
 * A typed record over a namespace, in which every key has a value. Reads wait for the writes that
 * were started before them.
 */
export class StorageWithDefaults<Values extends object> {
  private readonly storage: Omit<KvNamespace, 'delete'>;
  private readonly defaults: Values;
  private readonly queue = new SerialQueue();

  /** Writes the defaults that are missing, so that a later change of a default leaves old ones. */
  constructor(storage: Omit<KvNamespace, 'delete'>, defaults: Values) {
    this.storage = storage;
    this.defaults = defaults;
    const written = this.queue.add(async () => {
      for (const [key, value] of Object.entries(defaults)) {
        if ((await storage.get(key)) === undefined) await storage.set(key, value);
      }
    });
    // Reads give the defaults all the same.
    written.catch((error: unknown) => log.warnRemoteNoPii('Failed to write defaults', error));
  }

  get<Key extends keyof Values & string>(key: Key): Promise<Values[Key]> {
    return this.queue.add(() => this.read(key));
  }

  /** Several values as they are at one time. */
  pick<Key extends keyof Values & string>(...keys: Key[]): Promise<Pick<Values, Key>> {
    return this.queue.add(async () => {
      const entries = keys.map(async (key) => [key, await this.read(key)] as const);
      return Object.fromEntries(await Promise.all(entries)) as Pick<Values, Key>;
    });
  }

  set<Key extends keyof Values & string>(key: Key, value: Values[Key]): Promise<void> {
    return this.queue.add(() => this.storage.set(key, value));
  }

  /** Writes in this order, and nobody reads some of the values before all are written. */
  assign(values: Partial<Values>): Promise<void> {
    return this.queue.add(async () => {
      for (const [key, value] of Object.entries(values)) await this.storage.set(key, value);
    });
  }

  /** All values, with the keys that other versions stored. */
  getAll(): Promise<Values> {
    return this.queue.add(async () => ({ ...this.defaults, ...(await this.storage.getAll()) }));
  }

  /** Stores no defaults again: they come from here from now on. */
  clear(): Promise<void> {
    return this.queue.add(() => this.storage.clear());
  }

  private async read<Key extends keyof Values & string>(key: Key): Promise<Values[Key]> {
    const stored = await this.storage.get(key);
    // Only this class writes to the namespace.
    return (stored ?? this.defaults[key]) as Values[Key];
  }
}
