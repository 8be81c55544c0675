import { SerialQueue } from './serial-queue.ts';

/** Keeps a whole object somewhere. */
export interface StoreAdapter<Values> {
  /** Undefined when nothing is stored. */
  read(): Promise<Partial<Values> | undefined>;
  /** Replaces what is stored. */
  write(values: Partial<Values>): Promise<void>;
  /** Throws for a value that could never be written: it would keep all others from it as well. */
  check?(key: keyof Values, value: unknown): void;
  clear(): Promise<void>;
}

/**
 * An object that lives in memory and is stored whole after each change. Reads see every write that
 * was started before them. When a write fails, the object keeps the change and the next one that
 * succeeds stores it, too. What can't be written at all is refused and changes nothing.
 */
export class CachedStore<Values extends object = Record<string, unknown>> {
  private readonly adapter: StoreAdapter<Values>;
  private readonly queue = new SerialQueue();
  /** Undefined until what is stored could be read: else the next write would replace it. */
  private cache: Partial<Values> | undefined;

  constructor(adapter: StoreAdapter<Values>) {
    this.adapter = adapter;
    // If it fails, whoever needs the object tries again and hears why.
    this.sequence(() => {}).catch(() => {});
  }

  get<Key extends keyof Values>(key: Key): Promise<Values[Key] | undefined> {
    return this.sequence((values) => values[key]);
  }

  /** Stores a value. Without one the key isn't stored. */
  set<Key extends keyof Values>(key: Key, value: Values[Key] | undefined): Promise<void> {
    return this.sequence(() => this.unsafe_set(key, value));
  }

  delete(key: keyof Values): Promise<void> {
    return this.sequence((values) => {
      delete values[key];
      return this.adapter.write(values);
    });
  }

  /** The object itself, to read only. */
  getAll(): Promise<Readonly<Partial<Values>>> {
    return this.sequence((values) => values);
  }

  clear(): Promise<void> {
    return this.queue.add(async () => {
      await this.adapter.clear();
      this.cache = withoutPrototype();
    });
  }

  /** Runs a task of several steps that nothing else may come between. */
  sequence<Result>(
    task: (values: Partial<Values>) => Result | PromiseLike<Result>,
  ): Promise<Result> {
    return this.queue.add(async () => {
      this.cache ??= withoutPrototype(await this.adapter.read());
      return task(this.cache);
    });
  }

  /** `set` for tasks of `sequence`, which would wait for themselves with that. */
  async unsafe_set<Key extends keyof Values>(
    key: Key,
    value: Values[Key] | undefined,
  ): Promise<void> {
    if (!this.cache) throw new Error('unsafe_set is only for tasks of sequence');
    this.adapter.check?.(key, value);
    this.cache[key] = value;
    await this.adapter.write(this.cache);
  }

  /** Replaces a value by what the function makes of it. */
  atomic_transform_key<Key extends keyof Values>(
    key: Key,
    transform: (value: Values[Key] | undefined) => Values[Key] | undefined,
  ): Promise<void> {
    return this.sequence((values) => this.unsafe_set(key, transform(values[key])));
  }
}

/** An object in which not even "constructor" has a value from the start. */
function withoutPrototype<Values extends object>(values?: Values): Partial<Values> {
  return Object.assign(Object.create(null), values);
}
