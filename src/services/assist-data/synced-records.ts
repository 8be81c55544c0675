import { setTimeout as wait } from 'node:timers/promises';
import { shallowEqual } from 'fast-equals';
import { defer, type Observable, Subject, startWith, switchMap } from 'rxjs';
import { OnlyInCloudError } from '#api/only-in-cloud-error.ts';
import { isRefusal, SendQueue } from '#api/send-queue.ts';
import { isRecord } from '#mesh/is-record.ts';
import { buildSettings } from '#runtime/build-settings.ts';
import { coalesceRuns } from '#runtime/coalesce-runs.ts';
import { loadOnce } from '#runtime/load-once.ts';
import { tagged } from '#runtime/logging/logger.ts';
import type { KvNamespace } from '#runtime/storage/kv-namespace.ts';
import { withTimeLimit } from '#runtime/time-limit.ts';

import { RecordOrigins } from './record-origins.ts';
import type { AssistRecord, PageView, RecordChanges } from './records.ts';

const log = tagged('synced-records');
const keyPrefix = 'record/';

/** A record as this machine has it. */
export interface Kept<Item> {
  item: Item;
  /** The cloud hasn't taken the last change yet, be it the deletion. */
  isUnsent?: boolean;
  isDeleted?: boolean;
  /**
   * States that the cloud has had and that are in the item, the oldest first. Copies that have gone different ways
   * since are joined by them.
   */
  bases?: Item[];
}

export interface CloudCopies<Item> {
  /** With the keys of all that is there, also of what can't be read. */
  list(): Promise<{ items: Item[]; keys: ReadonlySet<string> }>;
  /** Gives the item with its key. */
  save(item: Item): Promise<Item>;
  delete(item: Item): Promise<void>;
}

export interface RecordRules<Item> {
  /**
   * Other machines may have written since: the cloud is asked before each save. Without it, the last one to save
   * wins.
   */
  looksBeforeSaving: boolean;
  /** Users write in them, and each pause is a save: looks and saves keep some distance. */
  savesOften?: boolean;
  /**
   * A page hands in a record.
   *
   * @param unseen what stands here, when the page hasn't seen all of it; with what the same page handed in last.
   */
  change(item: Item, known: Item | undefined, unseen?: { former: Item | undefined }): Item;
  /**
   * Both sides have a copy. Gives `mine` when nothing is to be done.
   *
   * @param isSettled it hasn't changed here while the cloud was asked.
   */
  meet(mine: Kept<Item>, theirs: Item, isSettled: boolean): Kept<Item>;
  /** What `meet` needs of a former state. Without it, none is kept. */
  toBase?(item: Item): Item;
}

export interface SyncedRecordsOptions<Item> {
  /** Each record has a key of its own there. */
  namespace: KvNamespace;
  cloud: CloudCopies<Item>;
  rules: RecordRules<Item>;
  /**
   * Whether the first look may drop what the cloud has no longer. Later ones always do, and so does the first
   * when absent.
   *
   * @param ids of the records in question.
   */
  mayDropAtFirst?(ids: readonly string[]): Promise<boolean>;
  /** Records that older versions have left, and what forgets those. */
  former: { load(): Promise<Kept<Item>[]>; clear(): Promise<void> };
}

/**
 * What the user has on this machine and in the cloud. Every change is on the disk first, then on the pages, and
 * goes to the cloud as soon as that can be reached, also after a restart. Deletions do the same. What other
 * machines have changed or deleted comes with each look at the cloud.
 */
export class SyncedRecords<Item extends AssistRecord> {
  readonly #options: SyncedRecordsOptions<Item>;
  readonly #kept = new Map<string, Kept<Item>>();
  /** Why the disk hasn't taken the present state of a record, by its id. It is tried again with each change. */
  readonly #unwritten = new Map<string, { reason: unknown }>();
  readonly #origins = new RecordOrigins<Item>();
  readonly #changes = new Subject<RecordChanges<Item>>();
  readonly #queue = new SendQueue((id) => this.#bring(id));
  /** Brings the cloud's copies here. Whoever calls during a look gets the next one. */
  readonly #takeCopies = coalesceRuns(() => this.#look());
  #load = loadOnce(() => this.#read());
  /** Ends with the user who is signed in: nothing may be written for them afterwards. */
  #life = new AbortController();
  /** End and length of the last look at the cloud. Milliseconds, of the clock of this process. */
  #lastLook = { end: Number.NEGATIVE_INFINITY, duration: 0 };
  #lastSaveMs = Number.NEGATIVE_INFINITY;
  #hasLooked = false;
  /**
   * When records were saved, of the clock of this process, until a later look has found them. Another
   * machine may have been about to save over them, which no route can prevent.
   */
  readonly #unseenSaves = new Map<string, number>();
  /** Resolved when nobody can wait for the pause between two looks, as before a sign-out. */
  #hurry = Promise.withResolvers<void>();

  constructor(options: SyncedRecordsOptions<Item>) {
    this.#options = options;
  }

  /** All records first, then each change. */
  readonly observe = (): Observable<RecordChanges<Item>> => {
    return defer(() => this.ready()).pipe(
      switchMap(() =>
        this.#changes.pipe(startWith({ ...this.#show(this.#kept.keys()), isWhole: true })),
      ),
    );
  };

  readonly getItems = async (): Promise<Item[]> => {
    await this.ready();
    return [...this.#kept.values()].flatMap(({ item, isDeleted }) => (isDeleted ? [] : item));
  };

  /**
   * Resolves when the change is on the disk. A full disk doesn't keep it from the cloud: then it fails with
   * `OnlyInCloudError` when the cloud has it, and with the disk's error when nobody has.
   */
  readonly put = async (item: Item, view?: PageView): Promise<void> => {
    if (await this.#store(item, view)) await this.#sendOrFail(item.id);
  };

  /** Like `put`, for a deletion. */
  readonly delete = async (id: string): Promise<void> => {
    if (await this.#storeDeletion(id)) await this.#sendOrFail(id);
  };

  /**
   * Resolves when the cloud has it, or can't be reached. Fails when it refuses the change, which is taken back
   * then; a new record stays. So does one that was deleted while the user changed it in another window.
   */
  readonly save = async (item: Item): Promise<void> => {
    await this.ready();
    const { isDeleted, isUnsent } = this.#kept.get(item.id) ?? {};
    if (isDeleted) this.#kept.delete(item.id);
    // The cloud has nothing of that id any longer.
    const isGone = isDeleted && !isUnsent;
    await this.#store(isGone ? { ...item, dataId: '' } : item);
    await this.#settle(item.id);
  };

  /** Like `save`, for a deletion. */
  readonly saveDeletion = async (id: string): Promise<void> => {
    if (await this.#storeDeletion(id)) await this.#settle(id);
  };

  async #sendOrFail(id: string): Promise<void> {
    const diskError = this.#unwritten.get(id);
    if (!diskError) {
      this.#queue.add(id);
      return;
    }
    const isInCloud = await this.#queue.send(id).then(
      () => true,
      () => false,
    );
    // There may be room by now.
    if (this.#unwritten.has(id)) throw isInCloud ? new OnlyInCloudError() : diskError.reason;
  }

  /** Takes what has changed in the cloud. */
  readonly look = async (): Promise<void> => {
    await this.#takeCopies();
    this.#queue.noteCloudIsBack();
  };

  /** Before the user goes. Tells how many changes the cloud hasn't taken. */
  async sendAll(): Promise<number> {
    await this.ready();
    this.#hurry.resolve();
    await withTimeLimit(this.#sendAll(), buildSettings.lastSendTimeLimitMs).catch(() => {});
    this.#hurry = Promise.withResolvers();
    return (await this.getUnsent()).length;
  }

  async #sendAll(): Promise<void> {
    const unsent = await this.#queue.sendAll();
    if (unsent.length > 0 || !this.#options.rules.savesOften) return;
    // Another machine may have been about to save over it, and nobody will be here to see that.
    const settledMs = this.#lastSaveMs + buildSettings.draftSettleMs;
    // Timers may be a little early.
    await wait(Math.max(0, Math.ceil(settledMs - performance.now()) + 1));
    await this.look();
    await this.#queue.sendAll();
  }

  /** What the cloud hasn't taken, or perhaps has no longer, for `takeBack`. */
  async getUnsent(): Promise<Kept<Item>[]> {
    await this.ready();
    return [...this.#kept.values()]
      .filter(({ item, isUnsent }) => isUnsent || this.#unseenSaves.has(item.id))
      .map((kept) => ({ ...kept, isUnsent: true }));
  }

  /** Unsent changes of an earlier sign-in. The cloud's copy may be here already, and newer. */
  readonly takeBack = async (values: readonly unknown[]): Promise<void> => {
    await this.ready();
    for (const left of values) {
      if (!isKept<Item>(left)) continue;
      const { id } = left.item;
      const known = this.#kept.get(id);
      if (known?.isDeleted) continue;
      const met = known ? this.#options.rules.meet(left, known.item, false) : left;
      const isUnsent = Boolean(met.isUnsent || known?.isUnsent);
      // A page that is being written in would save over what comes back.
      this.#origins.noteNews(id, this.#toStates(known?.item, met.item));
      await this.#set(id, { ...met, isUnsent });
      if (isUnsent) this.#queue.add(id);
      const diskError = this.#unwritten.get(id);
      // Where it was left it has to stay.
      if (diskError) throw diskError.reason;
    }
  };

  /** Forgets everything of the user who has gone. */
  async clear(): Promise<void> {
    this.#life.abort();
    this.#life = new AbortController();
    this.#load = loadOnce(() => this.#read());
    this.#queue.clear();
    this.#kept.clear();
    this.#unwritten.clear();
    this.#unseenSaves.clear();
    this.#hasLooked = false;
    this.#origins.clear();
    await this.#options.namespace.clear();
    this.#changes.next({ records: [], deletedIds: [], isWhole: true });
  }

  /** Has read what is on the disk, and begun to send what the cloud doesn't have. */
  readonly ready = (): Promise<void> => this.#load();

  async #read(): Promise<void> {
    const { namespace, former } = this.#options;
    const { signal } = this.#life;
    const stored = Object.entries((await namespace.getAll()) ?? {});
    const known = stored.filter(([key]) => key.startsWith(keyPrefix)).map(([, kept]) => kept);
    const left = await former.load();
    signal.throwIfAborted();
    for (const kept of [...left, ...known]) {
      if (isKept<Item>(kept)) this.#kept.set(kept.item.id, kept);
    }
    if (left.length > 0) {
      for (const { item } of left) await this.#write(item.id);
      if (this.#unwritten.size === 0) await former.clear();
    }
    for (const [id, { isUnsent }] of this.#kept) if (isUnsent) this.#queue.add(id);
  }

  /** Brings the present state of one record to the cloud. */
  async #bring(id: string): Promise<void> {
    const { rules, cloud } = this.#options;
    const { signal } = this.#life;
    if (!this.#kept.get(id)?.isUnsent) return;
    if (rules.savesOften) await this.#rest();
    signal.throwIfAborted();
    if (rules.looksBeforeSaving) await this.#takeCopies();
    signal.throwIfAborted();
    const kept = this.#kept.get(id);
    if (!kept?.isUnsent) return;
    if (kept.isDeleted) {
      if (kept.item.dataId) await cloud.delete(kept.item);
      signal.throwIfAborted();
      // The next look tells whether it is gone.
      if (this.#kept.get(id) === kept) await this.#set(id, { ...kept, isUnsent: false });
      return;
    }
    const { dataId } = await cloud.save(kept.item).catch(async (error: unknown) => {
      // The cloud may have taken it, and only the answer is lost.
      const now = this.#kept.get(id);
      if (now) await this.#set(id, { ...now, ...this.#withBase(now, kept.item) });
      throw error;
    });
    signal.throwIfAborted();
    this.#lastSaveMs = performance.now();
    if (rules.savesOften) this.#unseenSaves.set(id, this.#lastSaveMs);
    const now = this.#kept.get(id);
    if (!now) return;
    await this.#set(id, {
      ...now,
      item: { ...now.item, dataId },
      isUnsent: now !== kept,
      ...this.#withBase(now, kept.item),
    });
  }

  /** The cloud has had this state of the record. Others may have come meanwhile. */
  #withBase({ bases = [] }: Kept<Item>, item: Item): Pick<Kept<Item>, 'bases'> {
    const { toBase } = this.#options.rules;
    if (!toBase) return {};
    const base = toBase(item);
    // A save may fail many times.
    return { bases: bases.at(-1) === base ? bases : [...bases, base] };
  }

  #toStates(before: Item | undefined, after: Item) {
    const { toBase } = this.#options.rules;
    return { before: before && toBase?.(before), after: toBase?.(after) };
  }

  /** Who writes without a pause doesn't have all drafts fetched without a pause. */
  async #rest(): Promise<void> {
    const { end, duration } = this.#lastLook;
    const { draftSendIntervalMs, draftSendRestFactor } = buildSettings;
    const restMs = Math.max(draftSendIntervalMs, duration * draftSendRestFactor);
    const leftMs = end + restMs - performance.now();
    if (leftMs <= 0) return;
    const done = new AbortController();
    await Promise.race([wait(leftMs, undefined, { signal: done.signal }), this.#hurry.promise]);
    done.abort();
  }

  async #look(): Promise<void> {
    await this.ready();
    const { cloud, rules } = this.#options;
    const { signal } = this.#life;
    const before = new Map(this.#kept);
    const start = performance.now();
    const { items, keys } = await cloud.list();
    signal.throwIfAborted();
    const end = performance.now();
    this.#lastLook = { end, duration: end - start };
    for (const theirs of items) {
      const mine = this.#kept.get(theirs.id);
      const next = mine
        ? rules.meet(mine, theirs, mine === before.get(theirs.id))
        : { item: theirs };
      if (next === mine) continue;
      if (!hasSameFields(next.item, mine?.item)) {
        this.#origins.noteNews(theirs.id, this.#toStates(mine?.item, next.item));
      }
      await this.#set(theirs.id, next);
      if (next.isUnsent) this.#queue.add(theirs.id);
    }
    await this.#dropGone(before, keys);
    for (const [id, savedMs] of this.#unseenSaves) {
      if (savedMs + buildSettings.draftSettleMs <= start) this.#unseenSaves.delete(id);
    }
  }

  /** What the cloud had and has no longer was deleted elsewhere. What was written here since is saved anew. */
  async #dropGone(
    before: ReadonlyMap<string, Kept<Item>>,
    keys: ReadonlySet<string>,
  ): Promise<void> {
    const isGone = (id: string, present: ReadonlySet<string>) => {
      const kept = this.#kept.get(id);
      if (!kept || kept !== before.get(id)) return false;
      const { dataId } = kept.item;
      return dataId ? !present.has(dataId) : kept.isDeleted && !kept.isUnsent;
    };
    const gone = [...before.keys()].filter((id) => isGone(id, keys));
    const isFirst = !this.#hasLooked;
    this.#hasLooked = true;
    if (gone.length === 0) return;
    const { signal } = this.#life;
    if (isFirst && (await this.#options.mayDropAtFirst?.(gone)) === false) return;
    signal.throwIfAborted();
    // Lists come in pages, and one may shift while they are read: only what is missing twice is gone.
    const again = await this.#options.cloud.list();
    signal.throwIfAborted();
    for (const id of gone) {
      const kept = this.#kept.get(id);
      if (!kept || !isGone(id, again.keys)) continue;
      if (kept.isUnsent && !kept.isDeleted) {
        await this.#set(id, { ...kept, item: { ...kept.item, dataId: '' } });
      } else {
        await this.#drop(id);
      }
    }
  }

  async #store(item: Item, view?: PageView): Promise<boolean> {
    await this.ready();
    const { id } = item;
    const kept = this.#kept.get(id);
    // What the user has thrown away doesn't come back by a late answer.
    if (kept?.isDeleted) return false;
    const unseen = kept && view && this.#origins.findUnseen(id, view);
    const next = this.#options.rules.change(item, kept?.item, unseen);
    this.#origins.noteWriting(id, {
      page: view?.page,
      written: item,
      isMixed: unseen !== undefined,
      ...this.#toStates(kept?.item, next),
    });
    const hasBase = !kept || kept.bases !== undefined || kept.isUnsent;
    await this.#set(id, {
      item: next,
      isUnsent: true,
      ...(hasBase ? kept?.bases && { bases: kept.bases } : this.#withBase(kept, kept.item)),
    });
    return true;
  }

  async #storeDeletion(id: string): Promise<boolean> {
    await this.ready();
    const kept = this.#kept.get(id);
    if (!kept || kept.isDeleted) return false;
    await this.#set(id, { item: kept.item, isUnsent: true, isDeleted: true });
    return true;
  }

  async #settle(id: string): Promise<void> {
    try {
      await this.#queue.send(id);
    } catch (error) {
      if (!isRefusal(error)) return;
      const { item } = this.#kept.get(id) ?? {};
      if (item?.dataId) {
        // The cloud's copy counts again.
        await this.#set(id, { item });
        await this.look().catch(() => {});
      }
      throw error;
    }
    const diskError = this.#unwritten.get(id);
    if (diskError && this.#kept.get(id)?.isUnsent) throw diskError.reason;
  }

  async #set(id: string, kept: Kept<Item>): Promise<void> {
    this.#kept.set(id, kept);
    await this.#write(id);
    this.#changes.next(this.#show([id]));
  }

  async #drop(id: string): Promise<void> {
    this.#kept.delete(id);
    this.#unwritten.delete(id);
    // After a restart it would be dropped again.
    await this.#options.namespace.delete(keyPrefix + id).catch(reportDisk);
    this.#changes.next({ records: [], deletedIds: [id] });
  }

  /** Never fails: the cloud shall get what the disk can't take. */
  async #write(id: string): Promise<void> {
    for (const each of new Set([id, ...this.#unwritten.keys()])) {
      const kept = this.#kept.get(each);
      if (!kept) continue;
      try {
        await this.#options.namespace.set(keyPrefix + each, kept);
        if (this.#kept.get(each) === kept) this.#unwritten.delete(each);
      } catch (error) {
        reportDisk(error);
        if (this.#kept.get(each) === kept) this.#unwritten.set(each, { reason: error });
        return;
      }
    }
  }

  #show(ids: Iterable<string>): RecordChanges<Item> {
    const changes: RecordChanges<Item> = { records: [], deletedIds: [] };
    for (const id of ids) {
      const kept = this.#kept.get(id);
      if (!kept || kept.isDeleted) changes.deletedIds.push(id);
      else changes.records.push({ item: kept.item, step: this.#origins.stepOf(id) });
    }
    return changes;
  }
}

function reportDisk(error: unknown): void {
  log.errorRemoteNoPii('A record could not be written to the disk', error);
}

/** Apart from what the cloud has noted on it. */
function hasSameFields<Item extends AssistRecord>(one: Item, other: Item | undefined): boolean {
  if (!other) return false;
  const { dataId, rev } = other;
  return shallowEqual({ ...one, dataId, rev }, { ...other, dataId, rev });
}

/** The record's owner has stored it in this form, or the cloud's reader has looked at it before. */
export function isKept<Item extends AssistRecord>(value: unknown): value is Kept<Item> {
  return isRecord(value) && isRecord(value.item) && typeof value.item.id === 'string';
}
