import { deepEqual } from 'fast-equals';
import { Subject } from 'rxjs';
import type { Stack, StackItem, StackZeltData } from '#api/records/stack.ts';
import type { KvNamespace } from '#runtime/storage/kv-namespace.ts';
import type { StackItemsChange } from './contract.ts';
import {
  itemsOf,
  type SeenStack,
  StackRecords,
  seenStacks,
  stackList,
  userChannel,
} from './stack-records.ts';

/** Hear of every change, whoever is signed in. */
export class StackChanges {
  /** The whole list after each change. */
  readonly stacks$ = new Subject<Stack[]>();
  readonly items$ = new Subject<StackItemsChange>();
}

/**
 * The local copy of one user. What is read from the cloud may be older than an edit that was made
 * meanwhile, or than another answer that came earlier: it enters by a `StackReading`, which leaves
 * that out.
 */
export class StacksCache {
  readonly #records: StackRecords;
  readonly #changes: StackChanges;
  /** Counts readings and edits, to tell which came first. */
  #time = 0;
  /** Since when the copy of a stack is known to be good, by `namespace_id`. */
  readonly #times = new Map<string, number>();
  readonly #inEdit = new Set<string>();

  constructor(namespace: KvNamespace, changes: StackChanges) {
    this.#records = new StackRecords(namespace);
    this.#changes = changes;
  }

  /** Undefined until they were loaded for the first time. */
  getStacks(): Promise<readonly Stack[] | undefined> {
    return this.#records.read(stackList);
  }

  async getStack(namespaceId: string): Promise<Stack | undefined> {
    return (await this.getStacks())?.find((stack) => stack.namespace_id === namespaceId);
  }

  async getSharedStack(shareId: string): Promise<Stack | undefined> {
    return (await this.getStacks())?.find((stack) => stack.sharing_id === shareId);
  }

  /** Undefined when the items were never loaded. */
  getStackItems(namespaceId: string): Promise<readonly StackItem[] | undefined> {
    return this.#records.read(itemsOf(namespaceId));
  }

  /** Items by `namespace_id`, without those of stacks that were never loaded. */
  getAllItems(): Promise<Record<string, StackItem[]>> {
    return this.#records.readTogether(async (read) => {
      const all: [string, StackItem[]][] = [];
      for (const { namespace_id = '' } of (await read(stackList)) ?? []) {
        const items = await read(itemsOf(namespace_id));
        if (items) all.push([namespace_id, [...items]]);
      }
      return Object.fromEntries(all);
    });
  }

  /** Replaces a stack where it stands, or adds it. */
  setStack(stack: Stack): Promise<void> {
    return this.#changeStacks((stacks) => withStacks(stacks, [stack]));
  }

  /** Changes a stack that is here. */
  changeStack(namespaceId: string, change: (stack: Stack) => Stack): Promise<void> {
    return this.#changeStacks((stacks) =>
      stacks.map((stack) => (stack.namespace_id === namespaceId ? change(stack) : stack)),
    );
  }

  /** Adds a stack that has no items yet. */
  async addNewStack(stack: Stack): Promise<void> {
    await Promise.all([this.setStack(stack), this.setStackItems(stack.namespace_id ?? '', [])]);
  }

  /**
   * The cloud has made a stack that may stand here under an id of ours: it takes its place, and keeps what the
   * user has put into that one meanwhile.
   */
  async addMadeStack(made: Stack, ownId = ''): Promise<void> {
    const { namespace_id = '' } = made;
    const added = (await this.getStackItems(ownId)) ?? [];
    await this.#changeItems(namespace_id, (items) => (items?.length ? items : added));
    await this.#changeStacks((stacks) => {
      const { stack_data } = stacks.find((stack) => stack.namespace_id === ownId) ?? {};
      const stack = {
        ...made,
        ...(stack_data && { stack_data: { ...made.stack_data, ...stack_data } }),
      };
      return withStacks(
        stacks.filter((one) => one.namespace_id !== ownId),
        [stack],
      );
    });
    await this.#changeItems(ownId, () => undefined);
  }

  async setStackItems(namespaceId: string, items: readonly StackItem[]): Promise<void> {
    await this.#changeItems(namespaceId, () => items);
  }

  /** Changes the items if they were ever loaded. Answers what they were and are. */
  async changeItems(
    namespaceId: string,
    change: (items: readonly StackItem[]) => readonly StackItem[],
  ): Promise<{ before: readonly StackItem[]; after: readonly StackItem[] } | undefined> {
    let before: readonly StackItem[] | undefined;
    const after = await this.#changeItems(namespaceId, (items) => {
      before = items;
      return items && change(items);
    });
    return before && after && { before, after };
  }

  /** Adds an item, if they were ever loaded. One that leads to the same address makes way for it. */
  async setStackItem(namespaceId: string, item: StackItem): Promise<void> {
    await this.changeItems(namespaceId, (items) => {
      const place = items.findIndex(({ url }) => url !== undefined && url === item.url);
      return place < 0 ? [...items, item] : items.with(place, item);
    });
  }

  /** Removes a stack with its items. */
  async removeStack(namespaceId: string): Promise<void> {
    await Promise.all([
      this.#changeStacks((stacks) => stacks.filter((one) => one.namespace_id !== namespaceId)),
      this.#changeItems(namespaceId, () => undefined),
      this.#forget(namespaceId),
    ]);
  }

  /** Puts a stack back, unless something else has taken the place of the failed change. */
  revertStack(previous: Stack, failed: Stack): Promise<void> {
    return this.#changeStacks((stacks) =>
      stacks.some((stack) => deepEqual(stack, failed)) ? withStacks(stacks, [previous]) : stacks,
    );
  }

  async revertStackItems(
    namespaceId: string,
    { before, after }: { before: readonly StackItem[]; after: readonly StackItem[] },
  ): Promise<void> {
    await this.#changeItems(namespaceId, (items) => (deepEqual(items, after) ? before : items));
  }

  /**
   * While the user changes a stack, nothing that is read from the cloud may replace it. Afterwards it
   * counts as unseen: only the cloud knows what has become of it. Returns what ends this.
   */
  beginEdit(namespaceId: string): () => Promise<void> {
    this.#inEdit.add(namespaceId);
    const forgotten = this.#forget(namespaceId);
    return async () => {
      this.#inEdit.delete(namespaceId);
      this.#times.set(namespaceId, ++this.#time);
      await forgotten;
    };
  }

  /** Call it before the cloud is asked. */
  startReading(): StackReading {
    const since = ++this.#time;
    const isCurrent = (id: string | undefined): id is string =>
      id !== undefined && !this.#inEdit.has(id) && (this.#times.get(id) ?? 0) <= since;
    const take = (id: string | undefined): id is string => {
      if (!isCurrent(id)) return false;
      this.#times.set(id, since);
      return true;
    };
    return {
      putStacks: (found) =>
        this.#changeStacks((stacks) =>
          withStacks(
            stacks,
            found.filter((stack) => take(stack.namespace_id)),
          ),
        ),
      putItems: async (id, items) => {
        let isTaken = false;
        await this.#changeItems(id, (before) => {
          isTaken = take(id);
          return isTaken ? items : before;
        });
        return isTaken;
      },
      markSeen: async (id, seen) => {
        await this.#records.change(seenStacks, (all) =>
          isCurrent(id) ? { ...all, [id]: seen } : all,
        );
      },
      remove: async (id) => {
        if (!take(id)) return false;
        await this.removeStack(id);
        return true;
      },
    };
  }

  getSeen(): Promise<Readonly<Record<string, SeenStack>> | undefined> {
    return this.#records.read(seenStacks);
  }

  /** The channel that tells of new stacks. */
  getUserZeltData(): Promise<StackZeltData | undefined> {
    return this.#records.read(userChannel);
  }

  async setUserZeltData(channel: StackZeltData | undefined): Promise<void> {
    await this.#records.change(userChannel, () => channel);
  }

  /** Forgets everything before the next user comes. What is still under way changes nothing any more. */
  async clear(): Promise<void> {
    await this.#records.close();
    this.#changes.stacks$.next([]);
  }

  async #changeStacks(change: (stacks: readonly Stack[]) => readonly Stack[]): Promise<void> {
    await this.#records.change(
      stackList,
      (stacks = []) => change(stacks),
      (after = [], before) => {
        if (after !== before) this.#changes.stacks$.next([...after]);
      },
    );
  }

  /** Tells of the items even when they are what they were: listeners may have shown others. */
  #changeItems(
    namespaceId: string,
    change: (items: readonly StackItem[] | undefined) => readonly StackItem[] | undefined,
  ): Promise<readonly StackItem[] | undefined> {
    return this.#records.change(itemsOf(namespaceId), change, (after, before) => {
      if (after) this.#changes.items$.next({ namespaceId, items: [...after] });
      else if (before) {
        this.#changes.items$.next({ namespaceId, items: [], removedFromCache: true });
      }
    });
  }

  async #forget(namespaceId: string): Promise<void> {
    await this.#records.change(seenStacks, (all) => {
      if (!all?.[namespaceId]) return all;
      const { [namespaceId]: _, ...others } = all;
      return others;
    });
  }
}

/** What the cloud answers to one request, on its way into the local copy. */
export interface StackReading {
  putStacks(stacks: readonly Stack[]): Promise<void>;
  /** False when they are left out. */
  putItems(namespaceId: string, items: readonly StackItem[]): Promise<boolean>;
  /** Notes a stack whose items are as good as itself, or were never loaded. */
  markSeen(namespaceId: string, seen: SeenStack): Promise<void>;
  /** False when it stays. */
  remove(namespaceId: string): Promise<boolean>;
}

/** Each stack once: the last of several records counts, at the place of the first. */
function withStacks(stacks: readonly Stack[], added: readonly Stack[]): readonly Stack[] {
  if (added.length === 0) return stacks;
  const byId = new Map(stacks.map((stack) => [stack.namespace_id, stack]));
  for (const stack of added) byId.set(stack.namespace_id, stack);
  return [...byId.values()];
}
