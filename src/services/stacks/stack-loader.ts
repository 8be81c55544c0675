import type { Hlc, Stack, StackItem, StackZeltData } from '#api/records/stack.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { requireNonEmpty, requireValue } from '#runtime/present-values.ts';
import type { ApiClient } from '#services/hvk-api/contract.ts';
import { isStackOfShareId } from '#stack-model/stack.ts';
import type { PreviewOptions, StackNamespaceMigration, StackWithItems } from './contract.ts';
import {
  processStackNamespaceMigrations,
  reportMalformedMigrations,
} from './namespace-migrations.ts';
import { describeSeen } from './stack-records.ts';
import type { StacksCache } from './stacks-cache.ts';
import type { UnsentEdits } from './unsent-edits.ts';

const log = tagged('stacks-service');

export interface StackLoaderOptions {
  store: StacksCache;
  api: Pick<ApiClient, 'callApiV2'>;
  /** Stand over what the cloud says. */
  unsent: UnsentEdits;
  /** Whether to forget where a stack was before the cloud moved it. */
  followsMigrations: () => Promise<boolean>;
  onMigration: (migration: StackNamespaceMigration) => void;
}

export interface RefreshOptions {
  hlc?: Hlc | undefined;
  isInterrupted?: () => boolean;
  /** Loads the items even where the local copy has none. */
  withItems?: boolean;
}

/** Brings stacks and their items from the cloud into the local copy. */
export class StackLoader {
  readonly #options: StackLoaderOptions;
  #isStopped = false;

  constructor(options: StackLoaderOptions) {
    this.#options = options;
  }

  get isStopped(): boolean {
    return this.#isStopped;
  }

  /** Whether the cloud has still to make the stack: there is nothing to load of it. */
  async isWaiting(namespaceId: string | undefined): Promise<boolean> {
    const { unsent } = this.#options;
    await unsent.ready();
    return namespaceId !== undefined && unsent.isWaiting(namespaceId);
  }

  /** Ends all loading that takes long. */
  stop(): void {
    this.#isStopped = true;
  }

  /** All of the user's stacks with no more than tells whether they have changed. */
  async listChanges(hlc?: Hlc): Promise<{ stacks: Stack[]; userChannel?: StackZeltData }> {
    const answer = await this.#options.api.callApiV2('stacksQueryStacks', {
      fields: { max_hlc: true },
      stack_types: { all: true },
      ...(hlc && { hlc }),
    });
    const stacks = await this.#takeIn(answer.stacks);
    return { stacks, ...(answer.zelt_data && { userChannel: answer.zelt_data }) };
  }

  /** Tells which of these stacks have changed, as far as they still exist. */
  async findChanges(namespaceIds: string[], hlc?: Hlc): Promise<Stack[]> {
    if (namespaceIds.length === 0) return [];
    const answer = await this.#options.api.callApiV2('stacksQueryStacks', {
      fields: { max_hlc: true },
      namespace_ids: namespaceIds,
      ...(hlc && { hlc }),
    });
    return this.#takeIn(answer.stacks);
  }

  /** Loads stacks whole. Those that don't exist any more are left out. */
  async query({ namespaceIds, hlc }: { namespaceIds: string[]; hlc?: Hlc | undefined }) {
    const { store } = this.#options;
    const reading = store.startReading();
    const stacks = await this.#fetch(requireNonEmpty(namespaceIds, 'args.namespaceIds'), hlc);
    await reading.putStacks(stacks);
    for (const stack of stacks) {
      const id = stack.namespace_id ?? '';
      // With items in the copy the stack has to be looked at again, for they may have changed.
      if (!(await store.getStackItems(id))) await reading.markSeen(id, describeSeen(stack));
    }
    return { stacks };
  }

  /** Loads a stack anew, with its items if they are in the local copy. */
  async refresh(
    namespaceId: string,
    { hlc, isInterrupted = () => false, withItems = false }: RefreshOptions = {},
  ): Promise<void> {
    const { store } = this.#options;
    const reading = store.startReading();
    const stacks = await this.#fetch([namespaceId], hlc);
    if (isInterrupted()) return;
    await reading.putStacks(stacks);
    for (const stack of stacks) {
      const id = stack.namespace_id ?? '';
      if (withItems || (await store.getStackItems(id))) {
        const items = await this.#fetchItems(id, hlc);
        if (isInterrupted()) return;
        await reading.putItems(id, items);
      }
      await reading.markSeen(id, describeSeen(stack));
    }
  }

  /** Tries again when an edit came between: who asks for items wants to hear of their changes. */
  async listItems(namespaceId: string): Promise<StackItem[]> {
    if (await this.isWaiting(namespaceId)) {
      return [...((await this.#options.store.getStackItems(namespaceId)) ?? [])];
    }
    for (let attempt = 1; ; attempt += 1) {
      const reading = this.#options.store.startReading();
      const items = await this.#fetchItems(namespaceId);
      if ((await reading.putItems(namespaceId, items)) || attempt === 3) return items;
    }
  }

  /** A stack by the last segment of its page, from the local copy when that has it all. */
  async preview(
    shareId: string,
    { refresh, forceTamsel, fetchInBackground }: PreviewOptions = {},
  ): Promise<StackWithItems> {
    const { store } = this.#options;
    const stack = (await store.getStacks())?.find(
      (one) => one.sharing_id === shareId || isStackOfShareId(one, shareId),
    );
    const items = stack?.namespace_id && (await store.getStackItems(stack.namespace_id));
    const isWaiting = await this.isWaiting(stack?.namespace_id);
    if (stack && items && (isWaiting || (!refresh && !forceTamsel))) {
      if (fetchInBackground && !isWaiting) {
        this.#fetchPreview(shareId).catch((error: unknown) => {
          log.warnRemoteNoPii('Failed to renew a stack in the background', error);
        });
      }
      return { stack, items: [...items] };
    }
    return this.#fetchPreview(shareId);
  }

  async #fetchPreview(shareId: string): Promise<StackWithItems> {
    const { store, api, unsent } = this.#options;
    const reading = store.startReading();
    const answer = await api.callApiV2('stacksPreviewStack', { sharing_id: shareId });
    await unsent.ready();
    const stack = unsent.applyTo(requireValue(answer.stack, 'response.stack'));
    const items = unsent.applyToItems(answer.items ?? [], stack.namespace_id, stack.sharing_id);
    // Not every stack that the user looks at is one of theirs.
    if (stack.namespace_id && (await store.getStack(stack.namespace_id))) {
      await reading.putStacks([stack]);
      await reading.putItems(stack.namespace_id, items);
    }
    return { stack, items };
  }

  async #fetch(namespaceIds: string[], hlc?: Hlc): Promise<Stack[]> {
    const answer = await this.#options.api.callApiV2('stacksQueryStacks', {
      fields: { all: true },
      namespace_ids: namespaceIds,
      ...(hlc && { hlc }),
    });
    return this.#takeIn(answer.stacks);
  }

  async #fetchItems(namespaceId: string, hlc?: Hlc): Promise<StackItem[]> {
    const answer = await this.#options.api.callApiV2('stacksListStackItems', {
      namespace_id: namespaceId,
      ...(hlc && { hlc }),
    });
    const items = requireValue(answer.items, 'listResponse.items');
    const stack = await this.#options.store.getStack(namespaceId);
    await this.#options.unsent.ready();
    return this.#options.unsent.applyToItems(items, namespaceId, stack?.sharing_id);
  }

  /** Follows stacks that the cloud has moved, and leaves out what has no place at all. */
  async #takeIn(answered: readonly Stack[] = []): Promise<Stack[]> {
    const { store, unsent, followsMigrations, onMigration } = this.#options;
    await unsent.ready();
    const migrated = (await followsMigrations()) && processStackNamespaceMigrations(answered);
    if (migrated) {
      reportMalformedMigrations(migrated);
      for (const migration of migrated.migrations) {
        await store.removeStack(migration.deprecatedNamespaceId);
        onMigration(migration);
      }
    }
    return (migrated ? migrated.stacks : answered)
      .filter(({ namespace_id }) => namespace_id)
      .map((stack) => unsent.applyTo(stack));
  }
}
