/*
 * Keeps the parts of the typeahead cache in memory and writes a changed part to storage. Changes
 * mostly go through addItems: the part's own rule from subcaches joins the items, then the
 * resulting list is stored. Reads are synchronous and see a change before its write has finished.
 * Hydrate before use, since until then reads give the initial lists.
 */
import { tagged } from '#runtime/logging/logger.ts';
import type { KvNamespace } from '#runtime/storage/kv-namespace.ts';
import { StorageWithDefaults } from '#runtime/storage/with-defaults.ts';
import type { Hits, SectionId, UrlShortcutPayload } from '#typeahead/model.ts';
import { recentQueryId } from '#typeahead/row-ids.ts';
import type { SectionInteraction, SubcacheName } from '../contract.ts';
import { addLaunch, countLaunches } from './launches.ts';
import { type CacheLists, type CacheMetadata, type SubcacheItems, subcaches } from './subcaches.ts';

const log = tagged('typeahead-cache');
const sectionLog = tagged('section-tracking-cache');
/**
 * Taken from the subcaches table, so a part added there is also initialised and hydrated here.
 */
const names = Object.keys(subcaches) as SubcacheName[];
/** Keys that earlier versions have used. */
const retiredKeys = ['recently-seen', 'recently-launched', 'org-chart', 'search-results'];
const mostTracks = 10;

/**
 * What the typeahead remembers of its user. It answers from memory; each change is stored whole under
 * the name of its part.
 */
export class TypeaheadCacheStore {
  readonly #lists = initialLists();
  readonly #namespace: KvNamespace;
  readonly #storage: StorageWithDefaults<CacheLists>;

  constructor(namespace: KvNamespace) {
    this.#namespace = namespace;
    this.#storage = new StorageWithDefaults<CacheLists>(namespace, initialLists());
  }

  /** Reads what earlier runs have left. What can't be read begins anew. */
  async hydrateFromStorage(): Promise<void> {
    // A failure is logged and not thrown, so the store stays usable with whatever was read. The
    // retired keys are then left for a later run.
    try {
      await Promise.all(names.map((name) => this.#hydrate(name)));
      // Overwritten with empty lists to let go of the old contents.
      for (const key of retiredKeys) await this.#namespace.set(key, []);
    } catch (error) {
      log.errorRemoteNoPii('Error initializing typeahead-cache:', error);
    }
  }

  /** To read only. A changed part is another list. */
  all<Name extends SubcacheName>(name: Name): CacheLists[Name] {
    return this.#lists[name];
  }

  async addItems<Name extends SubcacheName>(
    name: Name,
    items: readonly SubcacheItems[Name][],
  ): Promise<void> {
    // Memory changes before the first await, so a read right after the call sees the items even if
    // the write fails later.
    this.#add(name, items);
    await this.#storage.set(name, this.#lists[name]);
  }

  async removeItem(
    name: 'recent-queries' | 'url-shortcuts' | 'people-recommendations',
    uuid: string,
  ): Promise<void> {
    const kept = this.#lists[name].filter((item) => item.uuid !== uuid);
    // A new list takes the place of the old one, so a list handed out earlier by all() doesn't
    // change.
    Object.assign(this.#lists, { [name]: kept });
    await this.#storage.set(name, this.#lists[name]);
  }

  /** Empty in memory at once, and later on in the storage. */
  clear<Name extends SubcacheName>(name: Name): void {
    // A failed write is ignored here; what was stored then remains and would be read at the next
    // start.
    void this.#storage.set(name, []).catch(() => {});
    this.#lists[name] = initialLists()[name];
  }

  /** Puts other items in the place of all. */
  replace<Name extends SubcacheName>(
    name: Name,
    items: readonly SubcacheItems[Name][],
  ): Promise<void> {
    // Reset first, because most rules join with what is there. The empty state itself isn't
    // written; addItems stores the final list.
    this.#lists[name] = initialLists()[name];
    return this.addItems(name, items);
  }

  async clearAll(): Promise<void> {
    Object.assign(this.#lists, initialLists());
    // Called again for a separate set of lists, so that memory and storage don't share them.
    await this.#storage.assign(initialLists());
  }

  /** Leaves the memory as it is. */
  tearDown(): Promise<void> {
    return this.#storage.clear();
  }

  get metadata(): CacheMetadata {
    return this.#lists['cache-metadata'][0] ?? {};
  }

  saveMetadata(changes: CacheMetadata): Promise<void> {
    // The record is replaced as a whole, so the known fields are copied in to survive a change of
    // one.
    return this.addItems('cache-metadata', [{ ...this.metadata, ...changes }]);
  }

  cacheRecentQueries(queries: readonly string[]): Promise<void> {
    // Empty texts are dropped, and the id is derived from the text.
    const items = queries.filter(Boolean).map((query) => ({ uuid: recentQueryId(query), query }));
    return this.addItems('recent-queries', items);
  }

  registerHit(uuid: string, time = Date.now()): Promise<void> {
    const launches = this.#lists['hit-tracking'][0] ?? {};
    // addLaunch returns the full new record, which as a single item replaces the current one.
    return this.addItems('hit-tracking', [addLaunch(launches, uuid, time)]);
  }

  getHits(uuid: string): Hits | undefined {
    return countLaunches(this.#lists['hit-tracking'][0] ?? {}, uuid);
  }

  trackSectionInteraction(
    sectionId: SectionId | undefined,
    interaction: SectionInteraction,
  ): Promise<void> {
    sectionLog.debug('Tracking section for sectionId', sectionId, interaction.timestamp);
    // Interactions outside any section share one key.
    const key = sectionId ?? '__none__';
    const sections = this.#lists['section-tracking'][0] ?? {};
    const { count, recentTracks } = sections[key] ?? { count: 0, recentTracks: [] };
    // Sorted by time and not by arrival, so a late report of an older interaction finds its place.
    // After timestamps 1 to 12, the tracks are 12 down to 3 and the count is 12.
    const tracks = [interaction, ...recentTracks].sort((a, b) => b.timestamp - a.timestamp);
    const section = { count: count + 1, recentTracks: tracks.slice(0, mostTracks) };
    return this.addItems('section-tracking', [{ ...sections, [key]: section }]);
  }

  addURLShortcutToCache(shortcut: UrlShortcutPayload): Promise<void> {
    // Stamped with the time of use, whatever timestamp came in. The list's rule moves a known uuid
    // to the front.
    return this.addItems('url-shortcuts', [{ ...shortcut, timestamp: Date.now() }]);
  }

  async #hydrate<Name extends SubcacheName>(name: Name): Promise<void> {
    const stored = await this.#storage.get(name);
    // Stored items go through the same rule as new ones, so limits and order are applied again.
    // Anything but a list is skipped.
    if (Array.isArray(stored)) this.#add(name, stored);
  }

  #add<Name extends SubcacheName>(name: Name, items: readonly SubcacheItems[Name][]): void {
    this.#lists[name] = subcaches[name].add(this.#lists[name], items) as CacheLists[Name];
  }
}

/**
 * Builds new lists at each call, so resetting one part can't touch another holder's lists.
 */
function initialLists(): CacheLists {
  return Object.fromEntries(
    names.map((name) => [name, subcaches[name].initial()]),
  ) as unknown as CacheLists;
}
