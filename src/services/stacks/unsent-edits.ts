import { randomUUID } from 'node:crypto';
import { filter, firstValueFrom, Subject } from 'rxjs';
import type { Hlc, Stack, StackDataUpdate, StackItem } from '#api/records/stack.ts';
import { isRefusal, SendQueue } from '#api/send-queue.ts';
import { isRecord } from '#mesh/is-record.ts';
import { buildSettings } from '#runtime/build-settings.ts';
import type { KvNamespace } from '#runtime/storage/kv-namespace.ts';
import { withTimeLimit } from '#runtime/time-limit.ts';
import { withStackData } from '#stack-model/stack-data-updates.ts';
import { type StackItemEdit, withItemEdits } from '#stack-model/stack-edits.ts';

/** What the user has written into a stack: into its own texts, or into those of its items. */
export interface TextEdit {
  /** At least one of the two. */
  shareId?: string | undefined;
  namespaceId?: string | undefined;
  /** Whether the cloud is told by the share id. */
  useV2: boolean;
  updates?: readonly StackDataUpdate[];
  items?: readonly StackItemEdit[];
  /** Whether the item counts as changed by it. */
  updateLastModifiedTime?: boolean | undefined;
}

export interface EditAnswer {
  stack?: Stack;
  hlc?: Hlc;
}

interface KeptEdit {
  id: string;
  /** They are sent in this order. */
  number: number;
  edit: TextEdit;
}

interface UnsentEditsOptions {
  /** Each edit has a key of its own there. */
  namespace: KvNamespace;
  send: (edit: TextEdit) => Promise<EditAnswer>;
  /** The cloud has refused an edit of an earlier time, and nobody waits for it any more. */
  onRefused: (edit: TextEdit, error: unknown) => void;
}

/**
 * Keeps what the user has written into stacks on the disk until the cloud has taken or refused it, also when
 * they quit. Until then it stands over whatever the cloud says.
 */
export class UnsentEdits {
  readonly #options: UnsentEditsOptions;
  #edits: readonly KeptEdit[] = [];
  readonly #outcomes = new Map<string, { answer: EditAnswer } | { error: unknown }>();
  /** Those whose caller is there to hear of it. */
  readonly #awaited = new Set<string>();
  readonly #queue = new SendQueue((stack) => this.#sendAll(stack));
  /** After each edit that the cloud has answered. */
  readonly #settled$ = new Subject<void>();
  #loading: Promise<void> | undefined;

  constructor(options: UnsentEditsOptions) {
    this.#options = options;
  }

  /** Resolves when it is on the disk, and gives what `deliver` takes. */
  add(edit: TextEdit): Promise<string> {
    const adding = this.#store(edit);
    // Whoever delivers it hears of a failure, though perhaps not at once.
    adding.catch(() => {});
    return adding;
  }

  async #store(edit: TextEdit): Promise<string> {
    await this.ready();
    const id = randomUUID();
    const number = (this.#edits.at(-1)?.number ?? 0) + 1;
    const kept: KeptEdit = { id, number, edit };
    this.#edits = [...this.#edits, kept];
    this.#awaited.add(id);
    await this.#options.namespace.set(id, kept);
    return id;
  }

  /** Fails when the cloud refuses. Undefined when it can't be reached: the edit is sent later. */
  async deliver(id: string): Promise<EditAnswer | undefined> {
    const kept = this.#edits.find((one) => one.id === id);
    try {
      if (kept) await this.#queue.send(stackOf(kept.edit));
    } catch {
      // The outcome tells.
    }
    this.#awaited.delete(id);
    const outcome = this.#outcomes.get(id);
    this.#outcomes.delete(id);
    if (outcome && 'error' in outcome) throw outcome.error;
    return outcome?.answer;
  }

  /** The stack as the user has left it. */
  applyTo(stack: Stack): Stack {
    // Lists of changes tell nothing of the stack itself.
    if (!stack.stack_data) return stack;
    const { namespace_id, sharing_id } = stack;
    const updates = this.#of(namespace_id, sharing_id).flatMap(({ edit }) => edit.updates ?? []);
    return updates.length > 0 ? withStackData(stack, updates) : stack;
  }

  applyToItems(items: StackItem[], namespaceId?: string, shareId?: string): StackItem[] {
    let changed: readonly StackItem[] = items;
    for (const { edit } of this.#of(namespaceId, shareId)) {
      if (edit.items) changed = withItemEdits(changed, edit.items, Date.now() * 1000);
    }
    return [...changed];
  }

  /** Resolves when the cloud has taken or refused everything that was written into the stack until then. */
  async untilSettled(shareId: string, namespaceId?: string): Promise<void> {
    const waiting = new Set(this.#of(namespaceId, shareId));
    if (waiting.size === 0) return;
    await firstValueFrom(
      this.#settled$.pipe(filter(() => !this.#edits.some((edit) => waiting.has(edit)))),
      { defaultValue: undefined },
    );
  }

  /** Before the user signs out. Tells how many edits the cloud hasn't taken. */
  async sendAll(): Promise<number> {
    await this.ready();
    await withTimeLimit(this.#queue.sendAll(), buildSettings.lastSendTimeLimitMs).catch(() => {});
    return this.#edits.length;
  }

  async clear(): Promise<void> {
    this.#queue.clear();
    this.#edits = [];
    this.#settled$.next();
    this.#loading = undefined;
    await this.#options.namespace.clear();
  }

  /** Has begun to send what the last run could not. */
  readonly ready = (): Promise<void> => {
    this.#loading ??= this.#load();
    return this.#loading;
  };

  async #load(): Promise<void> {
    const stored = Object.values((await this.#options.namespace.getAll()) ?? {});
    this.#edits = stored.filter(isKeptEdit).toSorted((one, other) => one.number - other.number);
    for (const { edit } of this.#edits) this.#queue.add(stackOf(edit));
  }

  /** In their order: an older text may not come last. */
  async #sendAll(stack: string): Promise<void> {
    for (const kept of this.#edits.filter(({ edit }) => stackOf(edit) === stack)) {
      if (!this.#edits.includes(kept)) continue;
      const { id, edit } = kept;
      try {
        const answer = await this.#options.send(edit);
        if (this.#awaited.has(id)) this.#outcomes.set(id, { answer });
      } catch (error) {
        if (!isRefusal(error)) throw error;
        if (this.#awaited.has(id)) this.#outcomes.set(id, { error });
        else this.#options.onRefused(edit, error);
      }
      this.#edits = this.#edits.filter((other) => other !== kept);
      this.#settled$.next();
      await this.#options.namespace.delete(id);
    }
  }

  #of(namespaceId: string | undefined, shareId: string | undefined): readonly KeptEdit[] {
    return this.#edits.filter(
      ({ edit }) =>
        (namespaceId && edit.namespaceId === namespaceId) || (shareId && edit.shareId === shareId),
    );
  }
}

function stackOf({ namespaceId, shareId }: TextEdit): string {
  return namespaceId ?? shareId ?? '';
}

function isKeptEdit(value: unknown): value is KeptEdit {
  return isRecord(value) && typeof value.id === 'string' && isRecord(value.edit);
}
