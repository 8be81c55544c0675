import type { Stack, StackItem } from '#api/records/stack.ts';
import { t } from '#i18n/i18n.ts';
import { dedupeConcurrentCalls } from '#runtime/dedupe-concurrent-calls.ts';
import { ensureErrorObject, reportNonFatalError } from '#runtime/errors/report.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { createMetrics } from '#runtime/metrics/metrics.ts';
import type { KvNamespace } from '#runtime/storage/kv-namespace.ts';
import type { ApiClient } from '#services/hvk-api/contract.ts';
import type { Account } from '#services/vesk-auth/contract.ts';
import { DescriptionSuggestions } from './description-suggestions.ts';
import { EditTurns } from './edit-turns.ts';
import { ItemEdits } from './item-edits.ts';
import { loadAllItems, loadAllStacks } from './load-all-stacks.ts';
import { NewLinks } from './new-links.ts';
import { SectionEdits } from './section-edits.ts';
import { StackEditing, type StackNews } from './stack-editing.ts';
import { StackLoader } from './stack-loader.ts';
import { StackRemovals } from './stack-removals.ts';
import { type StackChanges, StacksCache } from './stacks-cache.ts';
import { StacksSyncer } from './stacks-syncer.ts';
import { StacksZeltSync } from './stacks-zelt-sync.ts';
import { textOfEdit } from './text-of-edit.ts';
import { type KeptEdit, UnsentEdits } from './unsent-edits.ts';
import { WholeStackEdits } from './whole-stack-edits.ts';

const log = tagged('stacks-service');
const metrics = createMetrics('stacks');

export interface StacksSessionOptions {
  /** The namespace holds nothing else. */
  records: KvNamespace;
  /** Keeps what the user has written and the cloud doesn't have. */
  edits: KvNamespace;
  api: Pick<ApiClient, 'callApiV2'>;
  getAccount: () => Promise<Account | undefined>;
  followsMigrations: () => Promise<boolean>;
  /** Keeps a text that the cloud has refused when nobody waited for it any more. */
  keepRefusedText: (text: string) => Promise<void>;
  /** Keeps what has been begun in the fields of a stack that is the user's no more. */
  keepUnsentTexts: (shareId: string) => Promise<void>;
  /** What has been begun in fields stays with what they are about when the cloud gives that another id. */
  followIds: (ids: Readonly<Record<string, string>>) => Promise<void>;
  changes: StackChanges;
  news: StackNews;
}

/** The stacks of one user, from the sign-in to the sign-out. */
export class StacksSession {
  readonly loader: StackLoader;
  readonly store: StacksCache;
  readonly stacks: WholeStackEdits;
  readonly sections: SectionEdits;
  readonly removals: StackRemovals;
  readonly newLinks: NewLinks;
  readonly items: ItemEdits;
  readonly descriptions: DescriptionSuggestions;
  readonly unsent: UnsentEdits;
  readonly #sync: StacksSyncer;
  readonly #channels: StacksZeltSync;
  #isLoading = false;

  constructor(options: StacksSessionOptions) {
    const { records, api, getAccount, followsMigrations, changes, news } = options;
    const store = new StacksCache(records, changes);
    const takeBack = this.#takeBack.bind(this);
    const turns = new EditTurns(() => this.#sync.scheduleDelayedSync());
    const unsent = new UnsentEdits({
      namespace: options.edits,
      send: (edit, earlier) =>
        edit.links
          ? this.newLinks.send(edit, edit.links, earlier)
          : this.stacks.send(edit, earlier),
      onRefused(edit, error) {
        void takeBack(edit, error);
        options.keepRefusedText(textOfEdit(edit)).catch((failure: unknown) => {
          log.errorRemoteNoPii('A text that the cloud has refused was not kept', failure);
        });
      },
      onIds(ids) {
        options.followIds(Object.fromEntries(ids)).catch((failure: unknown) => {
          log.errorRemoteNoPii('Texts that were begun have lost their fields', failure);
        });
      },
    });
    const loader = new StackLoader({
      store,
      api,
      unsent,
      followsMigrations,
      onMigration(migration) {
        editing.followMigration(migration.deprecatedNamespaceId, migration.newNamespaceId);
        news.migrations$.next(migration);
      },
    });
    const editing = new StackEditing({
      store,
      loader,
      turns,
      api,
      news,
      makeUnsent: (requestId) => unsent.sendFor(requestId),
    });
    this.store = store;
    this.unsent = unsent;
    this.loader = loader;
    this.stacks = new WholeStackEdits(editing, unsent);
    this.sections = new SectionEdits(editing, unsent);
    this.removals = new StackRemovals(editing, unsent);
    this.newLinks = new NewLinks({ editing, loader, unsent, getAccount });
    this.items = new ItemEdits({ editing, unsent, getAccount });
    this.descriptions = new DescriptionSuggestions(records);
    this.#channels = new StacksZeltSync((revision) => this.#sync.syncToLatest(revision));
    this.#sync = new StacksSyncer({
      store,
      loader,
      edits: turns,
      onChannels: (channels) => this.#channels.resetAllZeltData(channels),
      onTakenAway(shareId) {
        options.keepUnsentTexts(shareId).catch((failure: unknown) => {
          log.errorRemoteNoPii('What was written in a stack that has gone was not kept', failure);
        });
      },
    });
  }

  /**
   * For pages, by `namespace_id`. Where no items were ever loaded, the links that wait for the cloud are
   * all that there is to show.
   */
  async getShownItems(): Promise<Record<string, StackItem[]>> {
    await this.unsent.ready();
    const shown = await this.store.getAllItems();
    for (const { namespace_id = '', sharing_id } of (await this.store.getStacks()) ?? []) {
      const waiting = shown[namespace_id]
        ? []
        : this.unsent.applyToItems([], namespace_id, sharing_id);
      if (waiting.length > 0) shown[namespace_id] = waiting;
    }
    return shown;
  }

  /** The first call starts to follow the cloud's changes, and so does `restartSync`. */
  async getStacks(forceFetch = false, restartSync = false): Promise<Stack[]> {
    if (!forceFetch) {
      const startTime = performance.now();
      const stacks = await this.store.getStacks();
      metrics.recordStatLocal('cache.getStacks() latency', performance.now() - startTime);
      if (stacks) {
        // While they are loaded for the first time, these are the first of them.
        if (restartSync || !(this.#sync.started || this.#isLoading)) {
          await this.#follow();
          void this.#sync.syncToLatest();
        }
        return [...stacks];
      }
    }
    await this.#loadAll();
    const stacks = await this.store.getStacks();
    // To know of none is something else than to know that there are none.
    if (!stacks && !this.loader.isStopped) throw new Error('None of the stacks could be loaded');
    return [...(stacks ?? [])];
  }

  /** Both windows ask at once when they start. */
  readonly #loadAll = dedupeConcurrentCalls(async () => {
    this.#isLoading = true;
    try {
      const { stacks, userChannel } = await this.loader.listChanges();
      await this.store.setUserZeltData(userChannel);
      await loadAllStacks(this.loader, stacks);
      // Now it is known that there are no stacks.
      if (stacks.length === 0) await this.store.startReading().putStacks([]);
      await this.stacks.showWaiting();
    } finally {
      this.#isLoading = false;
    }
    await this.#follow();
  });

  async loadAllItems(): Promise<void> {
    await loadAllItems(this.loader, (await this.store.getStacks()) ?? []);
  }

  async #follow(): Promise<void> {
    const [stacks = [], userChannel] = await Promise.all([
      this.store.getStacks(),
      this.store.getUserZeltData(),
    ]);
    if (this.loader.isStopped) return;
    this.#sync.startSyncJob();
    this.#channels.resetAllZeltData([...stacks.map((stack) => stack.zelt_data), userChannel]);
  }

  /** The cloud has refused what the user wrote while it was away. */
  async #takeBack(edit: KeptEdit, error: unknown): Promise<void> {
    const { namespaceId, shareId, creation } = edit;
    const message = t(creation ? 'failed_to_create_stack' : 'failed_to_update_stack');
    reportNonFatalError(ensureErrorObject(error), message);
    try {
      if (creation && namespaceId) {
        await this.store.removeStack(namespaceId);
        await this.unsent.dropStack(namespaceId);
        return;
      }
      if (namespaceId) await this.loader.refresh(namespaceId);
      else if (shareId) await this.loader.preview(shareId, { refresh: true });
    } catch (failure) {
      log.warnRemoteNoPii('A stack keeps a refused text until the next sync', failure);
    }
  }

  /** Goes on with what an earlier run or sign-in has left. */
  async takeUpUnsent(left: readonly unknown[] = []): Promise<void> {
    await this.unsent.takeBack(left);
    await this.stacks.showWaiting();
  }

  /** Forgets everything. First ends what could write it back. */
  async end(): Promise<void> {
    this.loader.stop();
    this.#sync.stopSyncJob();
    this.#channels.stop();
    await this.unsent.clear();
    await this.store.clear();
  }
}
