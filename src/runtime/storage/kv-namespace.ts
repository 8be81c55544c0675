/**
 * The small records of one owner, by key. Values are plain data that survives its way to JSON text
 * and back. What comes out was written by this or an earlier version: look at it before you trust it.
 */
export interface KvNamespace {
  /** Undefined when there is none, null when it was stored without a value. */
  get(key: string): Promise<unknown>;
  set(key: string, value?: unknown): Promise<void>;
  delete(key: string): Promise<void>;
  /** To read only. Without any key it is either empty or absent. */
  getAll(): Promise<Readonly<Record<string, unknown>> | undefined>;
  clear(): Promise<void>;
}

/** A namespace for long texts, such as whole documents as JSON: a missing one reads as "". */
export class LargeKvStore {
  private readonly namespace: KvNamespace;

  constructor(namespace: KvNamespace) {
    this.namespace = namespace;
  }

  async get(key: string): Promise<string> {
    const value = await this.namespace.get(key);
    return typeof value === 'string' ? value : '';
  }

  /** In the order of the keys. */
  multiGet(keys: readonly string[]): Promise<string[]> {
    return Promise.all(keys.map((key) => this.get(key)));
  }

  /** The time to live is for stores elsewhere that offer the same: nothing ends here. */
  set(key: string, value: string, _timeToLive = 0): Promise<void> {
    return this.namespace.set(key, value);
  }

  delete(key: string): Promise<void> {
    return this.namespace.delete(key);
  }

  /** True as well for what was stored without a value. */
  async has(key: string): Promise<boolean> {
    return (await this.namespace.get(key)) !== undefined;
  }

  clear(): Promise<void> {
    return this.namespace.clear();
  }

  async size(): Promise<number> {
    return Object.keys((await this.namespace.getAll()) ?? {}).length;
  }
}
