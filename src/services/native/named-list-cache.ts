import { isRecord } from '#mesh/is-record.ts';
import type { DatabaseNamespace } from '#runtime/storage/node/kv-database.ts';
import { MatchIndex } from '#typeahead/matching/match-index.ts';

export interface NamedListOptions<Item> {
  storage: DatabaseNamespace;
  /** Items with the same key replace each other: the last one stays. */
  keyOf(item: Item): string;
  nameOf(item: Item): string;
  /** The order of those that match a query equally well. */
  compare(a: Item, b: Item): number;
}

/**
 * A list that takes long to make and is searched with every key: it is stored for the next start,
 * and searched in memory.
 */
export class NamedListCache<Item extends object> {
  readonly #options: NamedListOptions<Item>;
  #index: MatchIndex<Item> | undefined;

  constructor(options: NamedListOptions<Item>) {
    this.#options = options;
  }

  async search(query: string, limit: number): Promise<Item[]> {
    this.#index ??= this.#createIndex(await this.#load());
    return this.#index.match(query, { limit });
  }

  async isEmpty(): Promise<boolean> {
    return (await this.#load()).length === 0;
  }

  /** Puts the whole list in place at once: nobody finds a part of it. */
  async replace(items: readonly Item[]): Promise<void> {
    const byKey = new Map(items.map((item) => [this.#options.keyOf(item), item]));
    await this.#options.storage.replaceAll(byKey);
    this.#index = this.#createIndex([...byKey.values()]);
  }

  clear(): Promise<void> {
    return this.replace([]);
  }

  /** Forgets all other items, also on the disk. */
  async keepOnly(isKept: (item: Item) => boolean): Promise<void> {
    const items = await this.#load();
    const kept = items.filter(isKept);
    if (kept.length === items.length) return;
    await this.replace(kept);
    await this.#options.storage.eraseDeleted();
  }

  async #load(): Promise<Item[]> {
    const stored = Object.values((await this.#options.storage.getAll()) ?? {});
    // Only this class writes there.
    return stored.filter((value): value is Item => isRecord(value));
  }

  #createIndex(items: Item[]): MatchIndex<Item> {
    const { nameOf, compare } = this.#options;
    return new MatchIndex(
      items
        .sort(compare)
        .map((item) => ({ searchableStrings: [nameOf(item)], originalResult: item })),
    );
  }
}
