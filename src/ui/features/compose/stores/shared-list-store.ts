import { BehaviorSubject } from 'rxjs';
import { tagged } from '#runtime/logging/logger.ts';
import type { AssistCustomTemplate, ComposeVoice } from '#services/compose/contract.ts';
import { putById, withoutId } from './list-by-id.ts';
import { RecordSaves } from './record-saves.ts';

type SharedItem = AssistCustomTemplate | ComposeVoice;

export interface SharedListOptions<Item> {
  /** For the log. */
  name: 'voice' | 'template';
  /** What the cloud hasn't taken yet. */
  local: { load(): Promise<Item[]>; save(items: Item[]): Promise<void> };
  cloud: {
    load(): Promise<Item[]>;
    save(item: Item): Promise<Item>;
    delete(item: Item): Promise<void>;
  };
  sort?: (items: Item[]) => Item[];
}

/**
 * Tones or templates, the user's and the team's. The list shows each change at once. When the cloud
 * refuses, the caller learns of it: a new item is kept on this machine and tried again with the next
 * start, everything else is as it was.
 */
export class SharedListStore<Item extends SharedItem> {
  /** Undefined until the cloud has answered. */
  readonly items$ = new BehaviorSubject<readonly Item[] | undefined>(undefined);
  /** The last try to load them. */
  readonly hasFailed$ = new BehaviorSubject(false);
  readonly #options: SharedListOptions<Item>;
  readonly #log;
  readonly #saves = new Map<string, RecordSaves<Item>>();
  /** Lie over what the cloud has said, until it has answered them. Undefined for a deletion. */
  readonly #changes = new Map<string, { item: Item | undefined }>();
  #fetched: Item[] | undefined;
  /** New items that the cloud hasn't taken; this machine keeps them. */
  #unsaved: readonly Item[] = [];
  #readingUnsaved: Promise<void> | undefined;
  /** Answers that were asked for before the last change are too old. */
  #lastChange = 0;
  #loading: Promise<void> | undefined;

  constructor(options: SharedListOptions<Item>) {
    this.#options = options;
    this.#log = tagged(`compose/${options.name}s`);
  }

  /** Loads once. After a failure, the next call tries again. */
  load(): Promise<void> {
    this.#loading ??= this.#load().catch((error: unknown) => {
      this.#loading = undefined;
      this.hasFailed$.next(true);
      void this.#log.errorRemoteNoPii(`Failed to load ${this.#options.name}s`, error);
    });
    return this.#loading;
  }

  /** Gives the item with its key in the cloud. */
  async save(item: Item): Promise<Item> {
    const { name, cloud } = this.#options;
    const saves = this.#saves.get(item.id) ?? new RecordSaves(cloud.save);
    this.#saves.set(item.id, saves);
    const change = this.#show(item.id, item);
    try {
      const saved = await saves.save(item);
      this.#settle(item.id, change, (items) => putById(items, saved));
      await this.#keepUnsaved(item.id);
      await this.#fetchAgain();
      return saved;
    } catch (error) {
      void this.#log.errorRemoteNoPii(`Failed to save ${name}`, error);
      if (item.dataId) {
        this.#settle(item.id, change);
        await this.#fetchAgain();
      } else {
        await this.#keepUnsaved(item.id, item);
      }
      throw error;
    }
  }

  /** Does nothing when there is no such item. */
  async delete(id: string): Promise<void> {
    const item = this.items$.value?.find((known) => known.id === id);
    if (!item) return;
    const change = this.#show(id, undefined);
    try {
      const last = (await this.#saves.get(id)?.end(item)) ?? item;
      this.#saves.delete(id);
      if (last.dataId) await this.#options.cloud.delete(last);
      this.#settle(id, change, (items) => withoutId(items, id));
      await this.#keepUnsaved(id);
    } catch (error) {
      void this.#log.errorRemoteNoPii(`Failed to delete ${this.#options.name}`, error);
      this.#settle(id, change);
      throw error;
    }
  }

  async #load(): Promise<void> {
    await this.#sendUnsaved().catch((error: unknown) => {
      void this.#log.errorRemoteNoPii(`Failed to save earlier ${this.#options.name}s`, error);
    });
    await this.#fetch();
  }

  async #sendUnsaved(): Promise<void> {
    await this.#readUnsaved();
    const unsaved = this.#unsaved;
    if (unsaved.length === 0) return;
    const results = await Promise.allSettled(unsaved.map(this.#options.cloud.save));
    const sent = unsaved.filter((_, index) => results[index]?.status === 'fulfilled');
    for (const item of unsaved) if (!sent.includes(item)) this.#show(item.id, item);
    this.#unsaved = this.#unsaved.filter((item) => !sent.includes(item));
    await this.#options.local.save([...this.#unsaved]);
  }

  #readUnsaved(): Promise<void> {
    this.#readingUnsaved ??= this.#options.local.load().then(
      (items) => {
        this.#unsaved = this.#unsaved.reduce<readonly Item[]>(putById, items);
      },
      (error: unknown) => {
        this.#readingUnsaved = undefined;
        throw error;
      },
    );
    return this.#readingUnsaved;
  }

  /** Without an item, there is nothing left to be saved. */
  async #keepUnsaved(id: string, item?: Item): Promise<void> {
    try {
      await this.#readUnsaved();
      const before = this.#unsaved;
      if (!item && !before.some((unsaved) => unsaved.id === id)) return;
      this.#unsaved = item ? putById(before, item) : withoutId(before, id);
      await this.#options.local.save([...this.#unsaved]);
    } catch (error) {
      void this.#log.errorRemoteNoPii(`Failed to store ${this.#options.name}`, error);
    }
  }

  async #fetch(): Promise<void> {
    let lastChange: number;
    do {
      lastChange = this.#lastChange;
      this.#fetched = await this.#options.cloud.load();
    } while (lastChange !== this.#lastChange);
    this.#publish();
  }

  async #fetchAgain(): Promise<void> {
    await this.#fetch().catch((error: unknown) => {
      void this.#log.errorRemoteNoPii(`Failed to load ${this.#options.name}s`, error);
    });
  }

  #show(id: string, item: Item | undefined) {
    const change = { item };
    this.#changes.set(id, change);
    this.#publish();
    return change;
  }

  /** The cloud has answered: without an `apply`, it refused. */
  #settle(id: string, change: object, apply?: (items: Item[]) => Item[]): void {
    this.#lastChange += 1;
    if (apply) this.#fetched &&= apply(this.#fetched);
    if (this.#changes.get(id) === change) this.#changes.delete(id);
    this.#publish();
  }

  #publish(): void {
    if (this.#fetched) this.hasFailed$.next(false);
    if (!this.#fetched && this.#changes.size === 0) return;
    let items = this.#fetched ?? [];
    for (const [id, { item }] of this.#changes) {
      items = item ? putById(items, item) : withoutId(items, id);
    }
    this.items$.next(this.#options.sort?.(items) ?? items);
  }
}
