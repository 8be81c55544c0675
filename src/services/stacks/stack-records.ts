import { deepEqual } from 'fast-equals';
import type { Stack, StackItem, StackZeltData } from '#api/records/stack.ts';
import { isRecord } from '#mesh/is-record.ts';
import type { KvNamespace } from '#runtime/storage/kv-namespace.ts';
import { SerialQueue } from '#runtime/storage/serial-queue.ts';

/** Where a part of the local copy is stored, and how it is read. */
export interface StoredPart<Value> {
  key: string;
  parse: (stored: unknown) => Value | undefined;
}

/** How the cloud described a stack when it was last loaded, items and all. */
export interface SeenStack {
  maxHlcMicros: number;
  isPinned: boolean;
}

export function describeSeen({ max_hlc_micros = 0, user_data }: Stack): SeenStack {
  return { maxHlcMicros: max_hlc_micros, isPinned: user_data?.is_pinned ?? false };
}

// A damaged record is left out: it may not keep the others from being read.

export const stackList: StoredPart<readonly Stack[]> = {
  key: 'stacks',
  parse: (stored) =>
    readList<Stack>(stored)?.filter((stack) => typeof stack.namespace_id === 'string'),
};

export const seenStacks: StoredPart<Readonly<Record<string, SeenStack>>> = {
  key: 'seen',
  parse: readRecord,
};

/** The channel that tells of new stacks. */
export const userChannel: StoredPart<StackZeltData> = { key: 'user-channel', parse: readRecord };

export function itemsOf(namespaceId: string): StoredPart<readonly StackItem[]> {
  return {
    key: `items/${namespaceId}`,
    parse: (stored) =>
      readList<StackItem>(stored)?.filter((item) => typeof item['.tag'] === 'string'),
  };
}

function readList<Value>(stored: unknown): Value[] | undefined {
  return Array.isArray(stored) ? stored.filter(isRecord).map((value) => value as Value) : undefined;
}

function readRecord<Value>(stored: unknown): Value | undefined {
  return isRecord(stored) ? (stored as Value) : undefined;
}

type Read = <Value>(part: StoredPart<Value>) => Promise<Value | undefined>;

/** The parts of one user's local copy. Each is read once and then kept in memory, too. */
export class StackRecords {
  readonly #namespace: KvNamespace;
  /** Makes one change at a time, or two would replace each other's. */
  readonly #queue = new SerialQueue();
  readonly #memory = new Map<string, unknown>();
  #isClosed = false;

  constructor(namespace: KvNamespace) {
    this.#namespace = namespace;
  }

  read<Value>(part: StoredPart<Value>): Promise<Value | undefined> {
    return this.#queue.add(() => this.#read(part));
  }

  /** Reads several parts between which nothing changes. */
  readTogether<Result>(run: (read: Read) => Promise<Result>): Promise<Result> {
    return this.#queue.add(() => run((part) => this.#read(part)));
  }

  /** Gives what the part is afterwards. A value without any difference stays the same object. */
  change<Value>(
    part: StoredPart<Value>,
    change: (value: Value | undefined) => Value | undefined,
    announce?: (after: Value | undefined, before: Value | undefined) => void,
  ): Promise<Value | undefined> {
    return this.#queue.add(async () => {
      const { key } = part;
      const before = await this.#read(part);
      const changed = change(before);
      if (this.#isClosed) return before;
      const after = deepEqual(changed, before) ? before : changed;
      if (after !== before) {
        await (after === undefined ? this.#namespace.delete(key) : this.#namespace.set(key, after));
        this.#memory.set(key, after);
      }
      announce?.(after, before);
      return after;
    });
  }

  /** Deletes everything. What is still under way changes nothing any more. */
  async close(): Promise<void> {
    this.#isClosed = true;
    await this.#queue.add(() => this.#namespace.clear());
  }

  async #read<Value>({ key, parse }: StoredPart<Value>): Promise<Value | undefined> {
    if (this.#isClosed) return undefined;
    if (!this.#memory.has(key)) this.#memory.set(key, parse(await this.#namespace.get(key)));
    // Only this class writes to the memory, under one type for each key.
    return this.#memory.get(key) as Value | undefined;
  }
}
