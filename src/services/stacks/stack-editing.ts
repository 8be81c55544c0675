import { setTimeout as wait } from 'node:timers/promises';
import { Subject } from 'rxjs';
import type { Hlc, Stack } from '#api/records/stack.ts';
import type { EarlierTry } from '#api/unsent-changes.ts';
import { buildSettings } from '#runtime/build-settings.ts';
import { requireNonEmpty, requireValue } from '#runtime/present-values.ts';
import { SerialQueue } from '#runtime/storage/serial-queue.ts';
import type { ApiClient } from '#services/hvk-api/contract.ts';
import { defaultSectionData } from '#stack-model/sections.ts';
import type {
  NewStack,
  StackMutationEvent,
  StackNamespaceMigration,
  StackTarget,
} from './contract.ts';
import type { EditTurns } from './edit-turns.ts';
import type { StackLoader } from './stack-loader.ts';
import type { StacksCache } from './stacks-cache.ts';
import { type Attempt, UnansweredCreations } from './unanswered-creations.ts';

export interface CreatedStack {
  stack: Stack;
  namespaceId: string;
  hlc: Hlc | undefined;
  /** An earlier try has made it, whose answer was lost. */
  isFound: boolean;
}

/** What there is to show until the cloud has made the stack, and what it is made from. */
export interface Creation {
  shown: Omit<
    Extract<StackMutationEvent, { eventType: 'optimisticEdit' }>,
    'requestId' | 'eventType'
  >;
  stack: NewStack;
}

/** Hear of what is made here, whoever is signed in. */
export class StackNews {
  readonly mutations$ = new Subject<StackMutationEvent>();
  readonly created$ = new Subject<Stack>();
  readonly migrations$ = new Subject<StackNamespaceMigration>();
}

export interface StackEditingOptions {
  store: StacksCache;
  loader: StackLoader;
  turns: EditTurns;
  api: Pick<ApiClient, 'callApiV2'>;
  news: StackNews;
  /** Makes the stack if an earlier edit under this request id waits for the cloud, or fails. */
  makeUnsent: (requestId: string) => Promise<void>;
}

/** What all edits have in common: their turn, the stack that they are for, and the way back. */
export class StackEditing {
  readonly store: StacksCache;
  readonly api: Pick<ApiClient, 'callApiV2'>;
  readonly #options: StackEditingOptions;
  /** Ids of the stacks that were made, by request id. */
  readonly #created = new Map<string, string>();
  readonly #unanswered: UnansweredCreations;
  readonly #creations = new SerialQueue();

  constructor(options: StackEditingOptions) {
    this.#options = options;
    this.store = options.store;
    this.api = options.api;
    this.#unanswered = new UnansweredCreations(options);
  }

  /** Runs an edit in its turn: one that isn't about a single stack which is known here. */
  takeTurn<Result>(edit: () => Promise<Result>): Promise<Result> {
    return this.#options.turns.take(edit);
  }

  edit<Result>(namespaceId: string, edit: () => Promise<Result>): Promise<Result> {
    return this.takeTurn(() => this.#guard(namespaceId, edit));
  }

  /** Edits a stack by its share id. Gets where it is stored if it is in the local copy. */
  async editShared<Result>(
    shareId: string,
    edit: (namespaceId: string | undefined) => Promise<Result>,
  ): Promise<Result> {
    const id = (await this.store.getSharedStack(shareId))?.namespace_id;
    return id ? this.edit(id, () => edit(id)) : this.takeTurn(() => edit(undefined));
  }

  /** The first edit under a new request id makes the stack. */
  editTarget<Result>(
    target: StackTarget,
    creation: Creation,
    edit: (namespaceId: string, created?: CreatedStack) => Promise<Result>,
  ): Promise<Result> {
    if (target.type === 'nsId') {
      const id = this.createdBy(target.id) ?? target.id;
      return this.edit(id, () => edit(id));
    }
    const requestId = requireNonEmpty(target.id, 'requestId');
    return this.takeTurn(async () => {
      if (!this.#created.has(requestId)) await this.#options.makeUnsent(requestId);
      const known = this.#created.get(requestId);
      if (known) {
        await wait(buildSettings.stackRequestGapMs);
        return this.#guard(known, () => edit(known));
      }
      this.showNewStack(requestId, creation.shown);
      const created = await this.create(creation.stack, requestId);
      const { namespaceId } = created;
      // Before anything else can fail: the next try may not make a second one.
      this.#created.set(requestId, namespaceId);
      try {
        // One that an earlier try has made may lack what this one wants.
        const made = created.isFound ? undefined : created;
        return await this.#guard(namespaceId, () => edit(namespaceId, made));
      } finally {
        this.announceNewStack(requestId, namespaceId);
      }
    });
  }

  /** The stack that edits under a request id have made. */
  createdBy(requestId: string): string | undefined {
    return this.#created.get(requestId);
  }

  /** A stack that an edit under a request id wanted, however long ago. */
  createFor(requestId: string, newStack: NewStack, earlier?: EarlierTry): Promise<CreatedStack> {
    // Two at once would both take up the same stack of an earlier try.
    return this.#creations.add(async () => {
      const known = this.createdBy(requestId);
      if (known) {
        const stack = await this.requireStack(known);
        return { stack, namespaceId: known, hlc: undefined, isFound: true };
      }
      const created = await this.create(newStack, requestId, earlier);
      const { namespaceId } = created;
      this.#created.set(requestId, namespaceId);
      this.announceNewStack(requestId, namespaceId);
      return created;
    });
  }

  announceNewStack(requestId: string, namespaceId: string): void {
    this.#options.news.mutations$.next({ requestId, eventType: 'stackCreated', namespaceId });
  }

  showNewStack(requestId: string, shown: Creation['shown']): void {
    this.#options.news.mutations$.next({ requestId, eventType: 'optimisticEdit', ...shown });
  }

  get #madeIds(): ReadonlySet<string> {
    return new Set(this.#created.values());
  }

  /** The stack that an earlier try has made, if any. */
  findSince(newStack: NewStack, { sinceMs }: EarlierTry): Promise<Stack | undefined> {
    return this.#unanswered.findSince(newStack, sinceMs, this.#madeIds);
  }

  /** Call this within a turn. */
  async create(newStack: NewStack, requestId: string, earlier?: EarlierTry): Promise<CreatedStack> {
    const attempt = await this.#unanswered.begin(newStack, requestId);
    const found =
      (await this.#unanswered.find(attempt, this.#madeIds)) ??
      (earlier && (await this.findSince(newStack, earlier)));
    const { stack, hlc } = found ? { stack: found } : await this.#send(newStack, attempt);
    await this.store.addMadeStack(stack, requestId);
    this.#options.news.created$.next(stack);
    const namespaceId = requireNonEmpty(stack.namespace_id, 'stack.namespace_id');
    return { stack, namespaceId, hlc, isFound: found !== undefined };
  }

  async #send(newStack: NewStack, attempt: Attempt): Promise<{ stack: Stack; hlc?: Hlc }> {
    const { name, description, emoji, colorIndex = 0, creationTypeTag = 'manual' } = newStack;
    const request = {
      stack_data: {
        name: requireNonEmpty(name.trim(), 'name'),
        ...(description !== undefined && { description }),
        ...(emoji && { emoji }),
        color_index: colorIndex,
        creation_type: { '.tag': creationTypeTag },
        section_data: defaultSectionData(),
      },
    };
    try {
      const answer = await this.api.callApiV2('stacksCreateStack', request);
      const stack = requireValue(answer.stack, 'response.stack');
      requireNonEmpty(stack.namespace_id, 'stack.namespace_id');
      return { stack, ...(answer.hlc && { hlc: answer.hlc }) };
    } catch (error) {
      this.#unanswered.note(attempt, error);
      throw error;
    }
  }

  /** The cloud has moved a stack. */
  followMigration(from: string, to: string): void {
    for (const [requestId, id] of this.#created) if (id === from) this.#created.set(requestId, to);
  }

  /** Loads it when it isn't in the local copy yet: the user has just come by its link. */
  async requireStack(namespaceId: string): Promise<Stack> {
    const id = this.createdBy(namespaceId) ?? namespaceId;
    const known = await this.store.getStack(id);
    if (known) return known;
    const { stacks } = await this.#options.loader.query({ namespaceIds: [id] });
    return requireValue(stacks[0], `stack with nsid ${namespaceId}`);
  }

  /** Shows a stack as it will be, and takes that back when the cloud refuses. */
  async show<Result>(previous: Stack, next: Stack, send: () => Promise<Result>): Promise<Result> {
    await this.store.setStack(next);
    try {
      return await send();
    } catch (error) {
      await this.store.revertStack(previous, next);
      throw error;
    }
  }

  async #guard<Result>(namespaceId: string, edit: () => Promise<Result>): Promise<Result> {
    const end = this.store.beginEdit(requireNonEmpty(namespaceId, 'namespaceId'));
    try {
      return await edit();
    } finally {
      await end();
    }
  }
}

/** The time of a change as the cloud writes it, until it tells its own. */
export function currentHlcMicros(): number {
  return Date.now() * 1000;
}
