import { BehaviorSubject, type Observable } from 'rxjs';
import { dedupeConcurrentCalls } from '#runtime/dedupe-concurrent-calls.ts';
import { followStream } from '#runtime/follow-stream.ts';
import { tagged } from '#runtime/logging/logger.ts';
import type { PageView, RecordChanges } from '#services/compose/contract.ts';
import { putById, withoutId } from './list-by-id.ts';

const log = tagged('compose/records');
/** What the service offers for one kind of record. */
export interface RecordSource<Item> {
  follow(): Observable<RecordChanges<Item>>;
  sync(): Promise<void>;
  save(item: Item, view: PageView): Promise<void>;
  delete(id: string): Promise<void>;
  /** Milliseconds between two looks at the cloud, which sends all records with each. */
  lookRestMs: number;
}

/**
 * One kind of the user's records as this page shows them. The page is never behind what its user has just
 * done: what the service tells of a record waits until it has taken the page's own changes.
 */
export class RecordsStore<Item extends { id: string }> {
  /** Undefined until there is something to show, or it is known that there is nothing. */
  readonly items$ = new BehaviorSubject<readonly Item[] | undefined>(undefined);
  /** Only a complete list tells that there is no such record. */
  readonly status$ = new BehaviorSubject<'loading' | 'complete' | 'failed'>('loading');
  readonly #source: RecordSource<Item>;
  readonly #page = crypto.randomUUID();
  /** The newest step of each record that this page has seen. */
  readonly #steps = new Map<string, number>();
  /** How many changes of a record are on their way to the service. */
  readonly #changing = new Map<string, number>();
  /** What the service has said meanwhile. Undefined for a record that is gone. */
  readonly #held = new Map<string, RecordChanges<Item>['records'][number] | undefined>();
  /** An answer may still be writing into a draft that the user has thrown away. */
  readonly #deletedIds = new Set<string>();
  /** Records that went while this page was open: a draft may still be written by them. */
  readonly #gone = new Map<string, Item>();
  readonly #known = Promise.withResolvers<void>();
  #isFollowing = false;
  #lastLookMs = Number.NEGATIVE_INFINITY;

  constructor(source: RecordSource<Item>) {
    this.#source = source;
  }

  /** Loads once. After a failure, the next call tries again. Never fails. */
  readonly load = async (): Promise<void> => {
    if (this.status$.value !== 'complete') await this.refresh();
  };

  /** Takes what other machines have changed since. */
  readonly refresh = dedupeConcurrentCalls(async (): Promise<void> => {
    this.#follow();
    if (this.status$.value === 'failed') this.status$.next('loading');
    try {
      await Promise.all([this.#known.promise, this.#source.sync()]);
      this.items$.next(this.items$.value ?? []);
      this.status$.next('complete');
      this.#lastLookMs = performance.now();
    } catch (error) {
      log.errorRemoteNoPii('Error loading or synchronizing records', error);
      if (this.status$.value === 'loading') this.status$.next('failed');
    }
  });

  /** For who may look away and back many times: fetches what has changed elsewhere, but not without a pause. */
  readonly catchUp = async (): Promise<void> => {
    if (performance.now() - this.#lastLookMs < this.#source.lookRestMs) return;
    await this.refresh();
  };

  /** The list shows it at once. Settles as the service says. */
  readonly save = async (item: Item): Promise<void> => {
    const { id } = item;
    if (this.#deletedIds.has(id)) return;
    this.items$.next(putById(this.items$.value, item));
    const view = { page: this.#page, step: this.#steps.get(id) ?? 0 };
    await this.#change(id, () => this.#source.save(item, view));
  };

  /** The record as this page has last seen it, also after it was deleted. */
  find(id: string): Item | undefined {
    return this.items$.value?.find((item) => item.id === id) ?? this.#gone.get(id);
  }

  /** For drafts that tell by what they were written. It may have gone before this page was opened. */
  remember(item: Item): void {
    if (!this.find(item.id)) this.#gone.set(item.id, item);
  }

  readonly delete = async (id: string): Promise<void> => {
    this.#deletedIds.add(id);
    this.#noteGone(id);
    this.items$.next(this.items$.value && withoutId(this.items$.value, id));
    await this.#change(id, () => this.#source.delete(id));
  };

  #follow(): void {
    if (this.#isFollowing) return;
    this.#isFollowing = true;
    followStream(() => this.#source.follow()).subscribe({
      next: (changes) => this.#take(changes),
      error: (error: unknown) => {
        this.#isFollowing = false;
        log.errorRemoteNoPii('Lost the records', error);
      },
    });
  }

  async #change(id: string, act: () => Promise<void>): Promise<void> {
    this.#follow();
    this.#changing.set(id, (this.#changing.get(id) ?? 0) + 1);
    try {
      await act();
    } finally {
      const left = (this.#changing.get(id) ?? 1) - 1;
      if (left > 0) this.#changing.set(id, left);
      else this.#endChange(id);
    }
  }

  #endChange(id: string): void {
    this.#changing.delete(id);
    if (!this.#held.has(id)) return;
    const record = this.#held.get(id);
    this.#held.delete(id);
    this.#take({ records: record ? [record] : [], deletedIds: record ? [] : [id] });
  }

  #noteGone(id: string): void {
    const item = this.items$.value?.find((known) => known.id === id);
    if (item) this.#gone.set(id, item);
  }

  #take({ records, deletedIds, isWhole }: RecordChanges<Item>): void {
    const before = this.items$.value;
    const listed = new Set(records.map(({ item }) => item.id));
    // Records that this page is about to add aren't in it yet.
    let items = (before ?? []).filter(
      ({ id }) => !isWhole || listed.has(id) || this.#changing.has(id),
    );
    for (const record of records) {
      const { item, step } = record;
      if (this.#changing.has(item.id)) {
        this.#held.set(item.id, record);
        continue;
      }
      this.#steps.set(item.id, step);
      this.#deletedIds.delete(item.id);
      items = putById(items, item);
    }
    for (const id of deletedIds) {
      if (this.#changing.has(id)) {
        this.#held.set(id, undefined);
        continue;
      }
      this.#noteGone(id);
      items = withoutId(items, id);
    }
    if (isWhole) this.#known.resolve();
    // An empty list may only mean that this machine is new.
    if (before || items.length > 0) this.items$.next(items);
  }
}
