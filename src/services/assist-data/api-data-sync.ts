/*
 * Keeps a list of items in memory, stores it on this machine and brings it in step with a server.
 * Every public read or change first waits for one shared load, which merges both copies. A save or
 * delete then alters the map, publishes it, and leaves the server call to a queue per item. The
 * key that the server gives an item, dataId, has to survive all of these steps, or a later save or
 * delete couldn't name the item there.
 */
import { type Observable, Subject } from 'rxjs';
import { reportLogOnlyError } from '#runtime/errors/report.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { ApiOpQueue } from './api-op-queue.ts';
import type { AssistRecord } from './records.ts';

const log = tagged('apiDataSync');

export interface SyncedRecord extends AssistRecord {
  /** The cloud hasn't taken the latest change yet. */
  isDirty?: boolean;
}

export interface DataSyncOptions<Item> {
  local: { load(): Promise<Item[]>; save(items: Item[]): Promise<void> };
  server: {
    load(): Promise<Item[]>;
    /** Gives the item as the cloud has it, with its key there. */
    save(item: Item): Promise<Item | undefined>;
    delete(item: Item): Promise<void>;
  };
  /** What callers get to see of the list. */
  present(items: Item[]): Item[];
  /**
   * What the first load does with items that somebody has deleted elsewhere: "ON" removes them, "TEST"
   * reports them.
   */
  getDeletionMode(): Promise<unknown>;
}

export interface DataSync<Item> {
  getItems(): Promise<Item[]>;
  /** Shows the change at once; the cloud gets it later. */
  saveItem(item: Item): Promise<void>;
  deleteItem(item: Item): Promise<void>;
  /** Takes what has changed elsewhere. */
  checkForNewAPIItems(): Promise<void>;
  /** Each change from now on. */
  itemsObservable(): Observable<Item[]>;
  /** Ends the calls to the cloud that wait. */
  tearDown(): void;
}

/** A list on this machine that is kept in step with its copy in the cloud. */
export function createApiDataSync<Item extends SyncedRecord>({
  local,
  server,
  present,
  getDeletionMode,
}: DataSyncOptions<Item>): DataSync<Item> {
  const items = new Map<string, Item>();
  const queues = new Map<string, ApiOpQueue<Item>>();
  const changes = new Subject<Item[]>();
  let firstLoad: Promise<void> | undefined;

  const list = () => [...items.values()];
  // Storing isn't awaited: listeners get the list even if it can't be written, and the failure is
  // only logged.
  const publish = () => {
    local
      .save(list())
      .catch((error: unknown) => log.errorRemoteNoPii('Failed to store items', error));
    changes.next(present(list()));
  };
  // Has to be called before the map changes, because a new queue starts with the item as it stands
  // there, including its key.
  const queueOf = (id: string) => {
    const queue = queues.get(id) ?? new ApiOpQueue(items.get(id));
    queues.set(id, queue);
    return queue;
  };
  const isUnsaved = ({ isDirty, dataId }: Item) => isDirty || !dataId;

  /** Saves one state of an item. What has been changed since stays, and goes out next. */
  const upload = async (item: Item) => {
    const saved = await server.save(item);
    if (!saved) throw new Error('Save op completed with undefined result');
    const now = items.get(item.id);
    // Compares by identity. The same object means nothing has changed since, so the server's
    // version replaces it. A newer object keeps its content and takes only the key. An item
    // deleted meanwhile isn't put back.
    if (now === item) items.set(item.id, saved);
    else if (now) items.set(item.id, { ...now, dataId: saved.dataId });
    return saved;
  };

  const ready = () => {
    // Callers share one load. A failed one is forgotten, so the next call tries again.
    firstLoad ??= load().catch((error: unknown) => {
      firstLoad = undefined;
      throw error;
    });
    return firstLoad;
  };

  const load = async () => {
    const [known, fetched] = await Promise.all([local.load(), server.load()]);
    // Cleared only after both copies have arrived, so a failed load leaves the map alone.
    items.clear();
    for (const item of known) items.set(item.id, item);
    for (const item of fetched) {
      const mine = items.get(item.id);
      // The server's version wins unless the item here is dirty; then the local content stays and
      // only the key is taken over.
      items.set(item.id, mine?.isDirty ? { ...mine, dataId: item.dataId } : item);
    }
    const unsaved = list().filter(isUnsaved);
    // Unsaved items count as kept, since the server can't list what it has never received.
    const keptIds = new Set([...unsaved, ...fetched].map(({ id }) => id));
    const gone = list().filter(({ id }) => !keptIds.has(id));
    if (gone.length > 0) await removeGone(gone);
    await Promise.all(
      unsaved.map(async (item) => {
        void log.infoLocal(`found locally modified item, kicking off API save: ${item.id}`);
        // One that the cloud refuses must not keep the others away.
        await upload(item).catch((error: unknown) => logFailure('save', item, error));
      }),
    );
    await local.save(list());
  };

  const removeGone = async (gone: readonly Item[]) => {
    // Any mode other than the two below leaves the items in place without a report.
    const mode = await getDeletionMode();
    for (const { id } of gone) {
      if (mode === 'ON') remove(id);
      if (mode === 'TEST') {
        const message = `[Assist KV] found server-deleted item when syncing: ${id}`;
        reportLogOnlyError(new Error(message), message);
      }
    }
  };

  const remove = (id: string) => {
    void log.infoLocal(`found server-deleted item, deleting: ${id}`);
    items.delete(id);
  };

  const logFailure = (what: 'save' | 'delete', { id }: Item, error: unknown) => {
    void log.errorRemoteNoPii(`Failed to ${what} item`, id, error);
  };

  return {
    async getItems() {
      await ready();
      return present(list());
    },

    async saveItem(item) {
      await ready();
      const dataId = item.dataId || items.get(item.id)?.dataId;
      const changed = { ...item, dataId, isDirty: true };
      const queue = queueOf(item.id);
      items.set(item.id, changed);
      publish();
      // Runs later, and so reads the map again. With quick saves A, B and C, A is under way while
      // C replaces B in the queue; two calls still bring the last state to the server.
      queue.addOp(async (current) => {
        try {
          const latest = items.get(item.id) ?? changed;
          const key = latest.dataId || current?.dataId;
          const keyed = key === latest.dataId ? latest : { ...latest, dataId: key };
          // The map must hold this very object, or upload would take the item for changed and
          // leave it dirty.
          if (items.has(item.id)) items.set(item.id, keyed);
          const saved = await upload(keyed);
          publish();
          return saved;
        } catch (error) {
          logFailure('save', item, error);
          // Hands the former value to the next call. The item stays dirty, so a later first load
          // sends it again.
          return current;
        }
      });
    },

    async deleteItem(item) {
      await ready();
      const queue = queueOf(item.id);
      items.delete(item.id);
      publish();
      queue.addOp(async (current) => {
        try {
          // The caller may hold a copy from before the first save; the queue then supplies the
          // key.
          await server.delete({ ...item, dataId: item.dataId || current?.dataId });
          return undefined;
        } catch (error) {
          logFailure('delete', item, error);
          return current;
        }
      });
    },

    async checkForNewAPIItems() {
      await ready();
      // Noted before the fetch: an item saved while it runs may be absent from the answer and must
      // not pass for deleted.
      const unsavedIds = new Set(
        list()
          .filter(isUnsaved)
          .map(({ id }) => id),
      );
      const fetched = await server.load();
      let hasChanged = false;
      for (const item of fetched) {
        const mine = items.get(item.id);
        // A known item gives way only to a higher revision: 3 yields to 4, but 4 stays against 4.
        // Without a revision here, the local one stays.
        if (mine && !((mine.rev ?? Number.POSITIVE_INFINITY) < (item.rev ?? 0))) continue;
        items.set(item.id, item);
        hasChanged = true;
      }
      const fetchedIds = new Set(fetched.map(({ id }) => id));
      for (const { id } of list()) {
        if (unsavedIds.has(id) || fetchedIds.has(id)) continue;
        remove(id);
        hasChanged = true;
      }
      if (hasChanged) publish();
    },

    itemsObservable: () => changes,

    tearDown() {
      for (const queue of queues.values()) queue.stop();
      // A later change starts a new queue from the item then in the map.
      queues.clear();
    },
  };
}
