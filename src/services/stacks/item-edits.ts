import { randomUUID } from 'node:crypto';
import { setTimeout as wait } from 'node:timers/promises';
import type { Stack, StackItem } from '#api/records/stack.ts';
import type { NewStackItem } from '#api/routes/stacks.ts';
import type { EarlierTry } from '#api/unsent-changes.ts';
import { t } from '#i18n/i18n.ts';
import { buildSettings } from '#runtime/build-settings.ts';
import { ensureErrorObject, reportNonFatalError } from '#runtime/errors/report.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { requireNonEmpty } from '#runtime/present-values.ts';
import type { Account } from '#services/vesk-auth/contract.ts';
import { titleForLink } from '#stack-model/link-titles.ts';
import { isShortcutItem } from '#stack-model/stack.ts';
import {
  changedShortcutFields,
  itemFieldUpdates,
  itemFieldUpdatesV2,
  permittedEdit,
  withItemEdits,
} from '#stack-model/stack-edits.ts';
import { isTemporaryId, newTemporaryId } from '#stack-model/temporary-ids.ts';
import {
  type AddedLink,
  fieldsOf,
  rowOfLink,
  sendAddedLinks,
  withAddedLinks,
} from './added-links.ts';
import type { NewStackLink, StackItemEdit, StacksService, StackTarget } from './contract.ts';
import { defaultData } from './new-stacks.ts';
import { currentHlcMicros, type StackEditing } from './stack-editing.ts';
import type { StackLoader } from './stack-loader.ts';
import type { EditAnswer, KeptEdit, UnsentEdits } from './unsent-edits.ts';

const log = tagged('stacks-service');

type Items = readonly StackItem[];
type Methods = Pick<
  StacksService,
  | 'createStackItem'
  | 'createStackItemsBatch'
  | 'createKqzStackItemsBatch'
  | 'createStackItemsV2'
  | 'updateStackItem'
  | 'updateStackItemsBatch'
  | 'updateStackItems'
  | 'updateStackItemsV2'
  | 'deleteStackItems'
  | 'deleteStackItemsV2'
>;

export interface ItemEditsOptions {
  editing: StackEditing;
  loader: StackLoader;
  unsent: UnsentEdits;
  getAccount: () => Promise<Account | undefined>;
}

/** Changes of the links in a stack, by its `namespace_id` or, in the V2 routes, by its share id. */
export class ItemEdits implements Methods {
  readonly #options: ItemEditsOptions;
  readonly #editing: StackEditing;

  constructor(options: ItemEditsOptions) {
    this.#options = options;
    this.#editing = options.editing;
  }

  createStackItem(
    target: StackTarget,
    link: NewStackLink,
    creationTypeTag?: string,
  ): Promise<StackItem & { nsId: string }> {
    const title = link.metadata_title?.trim() || titleForLink(link.url);
    const fields = fieldsOf({ ...link, metadata_title: title });
    const temporary = { '.tag': 'shortcut', ...fields, api_file_id: randomUUID() };
    const data = defaultData();
    const creation = {
      shown: { stack: { stack_data: data }, stackItemsForStack: [temporary] },
      stack: { ...data, ...(creationTypeTag && { creationTypeTag }) },
    };
    return this.#editing.editTarget(target, creation, async (nsId) => {
      const item = await this.#createNativeStackItem(nsId, title, fields);
      await this.#editing.store.setStackItem(nsId, item);
      return { ...item, nsId };
    });
  }

  async createStackItemsBatch(
    namespaceId: string,
    links: NewStackLink[],
    { skipDelayedCacheRefresh = false } = {},
  ) {
    const shareId = await this.#shareIdOf(namespaceId);
    const { items } = await this.#add({ namespaceId, shareId, useV2: false }, links);
    if (!skipDelayedCacheRefresh) void this.#listLater(namespaceId);
    return {
      item_results: items.map(({ '.tag': tag, api_file_id = '' }) => ({
        response:
          tag === 'shortcut'
            ? { '.tag': 'create_item_response' as const, api_file_id }
            : { '.tag': 'create_item_error' as const },
      })),
    };
  }

  async createKqzStackItemsBatch(
    namespaceId: string,
    links: NewStackLink[],
  ): Promise<{ isKept: boolean }> {
    const shareId = await this.#shareIdOf(namespaceId);
    const place = { namespaceId, shareId, useV2: false, areFiles: true };
    const { isKept } = await this.#add(place, links);
    return { isKept };
  }

  async createStackItemsV2({
    stackId,
    items: links,
  }: {
    stackId: string;
    items: NewStackLink[];
  }): Promise<StackItem[]> {
    const { items } = await this.#add({ shareId: stackId, useV2: true }, links);
    return items;
  }

  /** Brings links to the cloud that were kept, and has their items take their places. */
  async send(
    edit: KeptEdit,
    links: readonly AddedLink[],
    earlier: EarlierTry | undefined,
  ): Promise<EditAnswer> {
    const items = await sendAddedLinks(this.#editing.api, edit, links, earlier);
    const made = new Map(links.map(({ api_file_id }, index) => [api_file_id, items[index]]));
    const stack = await this.#findStack(edit);
    await this.#editing.store.changeItems(stack?.namespace_id ?? '', (known) =>
      known.flatMap((item) => {
        const own = made.get(item.api_file_id ?? '');
        if (!own) return item;
        // Files have an id of their own only in the cloud's next list.
        return isShortcutItem(own) && !isTemporaryId(own.api_file_id) ? own : [];
      }),
    );
    const refused = items.filter((item, index) => !isShortcutItem(item) && !links[index]?.isGone);
    if (earlier && refused.length > 0) {
      const message = t('stack_add_snackbar_failed_items', { count: refused.length });
      reportNonFatalError(new Error('The cloud has refused some links'), message);
    }
    return { items };
  }

  /** Shows links at once. They stay when the cloud can't be reached. */
  async #add(place: KeptEdit, newLinks: readonly NewStackLink[]) {
    const links = newLinks.map((link) => ({ api_file_id: newTemporaryId(), ...link }));
    const keeping = this.#options.unsent.add({ ...place, links });
    const namespaceId = (await this.#findStack(place))?.namespace_id;
    let made: StackItem[] | undefined;
    const send = async () => {
      made = (await this.#options.unsent.deliver(await keeping))?.items;
    };
    const edit = () => this.#show(namespaceId, (known) => withAddedLinks(known, links), send);
    await (namespaceId ? this.#editing.edit(namespaceId, edit) : this.#editing.takeTurn(edit));
    return { items: made ?? links.map(rowOfLink), isKept: !made };
  }

  async #shareIdOf(namespaceId: string): Promise<string | undefined> {
    return (await this.#editing.store.getStack(namespaceId))?.sharing_id;
  }

  /** Gives up those that wait for the cloud, and gives the others as the cloud knows them. */
  async #dropKept(itemIds: readonly string[]): Promise<string[]> {
    const { unsent } = this.#options;
    const ids = itemIds.map((id) => unsent.withGivenIds(id));
    const kept = new Set(ids.filter(isTemporaryId));
    if (kept.size > 0) await unsent.dropLinks(kept);
    return ids.filter((id) => !kept.has(id));
  }

  async #findStack({ shareId, namespaceId }: KeptEdit): Promise<Stack | undefined> {
    const stacks = (await this.#editing.store.getStacks()) ?? [];
    return stacks.find((stack) =>
      namespaceId ? stack.namespace_id === namespaceId : stack.sharing_id === shareId,
    );
  }

  updateStackItem: StacksService['updateStackItem'] = async (namespaceId, edit, options = {}) => {
    const { hideSnackbarOnError, skipOnEmptyUpdates, updateLastModifiedTime } = options;
    requireNonEmpty(edit.api_file_id, 'fileId');
    let [allowed = edit] = await this.#permitted([edit]);
    if (skipOnEmptyUpdates) {
      const items = await this.#editing.store.getStackItems(namespaceId);
      const item = items?.find(({ api_file_id }) => api_file_id === edit.api_file_id);
      if (item) allowed = changedShortcutFields(allowed, item);
      if (itemFieldUpdates(allowed).length === 0) return;
    }
    const items = [allowed];
    const change = { namespaceId, useV2: false, items, updateLastModifiedTime };
    const keeping = this.#options.unsent.add(change);
    await this.#editing.edit(namespaceId, () =>
      this.#show(namespaceId, changeBy(items), async () =>
        this.#options.unsent.deliver(await keeping),
      ).catch((error: unknown) => {
        if (!hideSnackbarOnError) tellUser(error);
        throw error;
      }),
    );
  };

  updateStackItemsBatch: StacksService['updateStackItemsBatch'] = (
    namespaceId,
    edits,
    { hideSnackbarOnError = true } = {},
  ) =>
    this.#editing.edit(namespaceId, async () => {
      const allowed = await this.#permitted(edits);
      const send = () => this.#sendBatch(namespaceId, allowed);
      await this.#show(namespaceId, changeBy(allowed), send).catch((error: unknown) => {
        const message = `Failed to batch update stack items (count=${edits.length})`;
        void log.errorRemoteNoPii(message, error);
        if (!hideSnackbarOnError) tellUser(error);
        throw error;
      });
    });

  updateStackItems: StacksService['updateStackItems'] = (
    namespaceId,
    edits,
    { cacheBehavior = 'updateServiceCache', useV2Api = false } = {},
  ) =>
    this.#editing.edit(namespaceId, async () => {
      const allowed = (await this.#permitted(edits)).filter(
        (edit) => itemFieldUpdates(edit).length > 0,
      );
      if (allowed.length === 0) return;
      if (cacheBehavior === 'updateServiceCache') {
        await this.#editing.store.changeItems(namespaceId, changeBy(allowed));
      }
      try {
        const { sharing_id } = await this.#editing.requireStack(namespaceId);
        if (useV2Api && sharing_id) await this.#sendV2(sharing_id, allowed);
        else await this.#sendBatch(namespaceId, allowed);
      } catch (error) {
        const message = `Failed to persist stack item sort key repairs (count=${edits.length})`;
        void log.errorRemoteNoPii(message, error);
        throw error;
      }
    });

  async updateStackItemsV2({ stackId, updates }: { stackId: string; updates: StackItemEdit[] }) {
    const items = await this.#permitted(updates);
    const keeping = this.#options.unsent.add({ shareId: stackId, useV2: true, items });
    await this.#editShared(stackId, (namespaceId) =>
      this.#show(namespaceId, changeBy(items), async () =>
        this.#options.unsent.deliver(await keeping),
      ),
    );
  }

  deleteStackItems: StacksService['deleteStackItems'] = (namespaceId, fileIds) =>
    this.#editing.edit(namespaceId, async () => {
      const { sharing_id } = await this.#editing.requireStack(namespaceId);
      const file_ids = await this.#dropKept(fileIds);
      const argument = { sharing_id: requireNonEmpty(sharing_id, 'sharing_id'), file_ids };
      const send = async () => {
        if (file_ids.length === 0) return;
        await this.#editing.api.callApiV2('stacksDeleteStackItemBatch', argument);
      };
      await this.#show(namespaceId, without([...fileIds, ...file_ids]), send).catch(
        (error: unknown) => {
          const message = `Failed to batch delete stack items (count=${fileIds.length}) for ${namespaceId}`;
          void log.errorRemoteNoPii(message, error);
          throw error;
        },
      );
    });

  deleteStackItemsV2({ stackId, itemIds }: { stackId: string; itemIds: string[] }) {
    return this.#editShared(stackId, async (namespaceId) => {
      const item_ids = await this.#dropKept(itemIds);
      await this.#show(namespaceId, without([...itemIds, ...item_ids]), async () => {
        if (item_ids.length === 0) return;
        const argument = { stack_id: stackId, item_ids };
        await this.#editing.api.callApiV2('stacksV2DeleteStackItem', argument);
      });
    });
  }

  async #createNativeStackItem(
    namespaceId: string,
    filename: string,
    fields: NewStackItem,
  ): Promise<StackItem> {
    const { email, name, profile_photo_url } = (await this.#options.getAccount()) ?? {};
    const answer = await this.#editing.api.callApiV2('stacksCreateNativeStackItem', {
      parent_ns_id: namespaceId,
      filename,
      data: { ...fields, ...(email && { creator_email: email }) },
    });
    const { api_file_id, hlc, last_modified_time_utc_sec, latest_cache_id } = answer;
    return {
      '.tag': 'shortcut',
      ...fields,
      api_file_id: requireNonEmpty(api_file_id, 'response.api_file_id'),
      creator: {
        ...(email && { email }),
        ...(name?.display_name && { display_name: name.display_name }),
        ...(profile_photo_url && { profile_photo_url }),
      },
      hlc_micros: hlc?.unix_micros ?? currentHlcMicros(),
      ...(last_modified_time_utc_sec && { last_modified_time_utc_sec }),
      ...(latest_cache_id && { latest_cache_id }),
    };
  }

  /** The cloud needs a moment until all links are there. */
  async #listLater(namespaceId: string): Promise<void> {
    const { loader } = this.#options;
    await wait(buildSettings.stackItemsRefreshDelayMs);
    if (loader.isStopped) return;
    try {
      await loader.listItems(namespaceId);
    } catch (error) {
      void log.warnRemoteNoPii('Failed to refresh cache after batch item creation', error);
    }
  }

  /** Shows the items of a stack as they will be, and takes that back when the cloud refuses. */
  async #show(
    namespaceId: string | undefined,
    change: (items: Items) => Items,
    send: () => Promise<unknown>,
  ): Promise<void> {
    const { store } = this.#editing;
    const stack = namespaceId && (await store.getStack(namespaceId));
    if (!namespaceId || !stack) {
      await send();
      return;
    }
    const changed = { ...stack, max_hlc_micros: currentHlcMicros() };
    await this.#editing.show(stack, changed, async () => {
      const shown = await store.changeItems(namespaceId, change);
      try {
        await send();
      } catch (error) {
        if (shown) await store.revertStackItems(namespaceId, shown);
        throw error;
      }
    });
  }

  /** Gets where the stack is stored if it is in the local copy. */
  async #editShared<Result>(
    shareId: string,
    edit: (namespaceId: string | undefined) => Promise<Result>,
  ): Promise<Result> {
    const stacks = (await this.#editing.store.getStacks()) ?? [];
    const id = stacks.find(({ sharing_id }) => sharing_id === shareId)?.namespace_id;
    return id ? this.#editing.edit(id, () => edit(id)) : this.#editing.takeTurn(() => edit(id));
  }

  async #permitted(edits: readonly StackItemEdit[]): Promise<StackItemEdit[]> {
    if (!edits.some(({ description }) => description)) return [...edits];
    const account = await this.#options.getAccount();
    return edits.map((edit) => permittedEdit(edit, account?.email));
  }

  async #sendBatch(namespaceId: string, edits: readonly StackItemEdit[]): Promise<void> {
    const { sharing_id } = await this.#editing.requireStack(namespaceId);
    await this.#editing.api.callApiV2('stacksUpdateStackItemBatch', {
      sharing_id: requireNonEmpty(sharing_id, 'sharing_id'),
      item_updates: edits.map((edit) => ({
        file_id: edit.api_file_id,
        stack_data_updates: itemFieldUpdates(edit),
      })),
    });
  }

  async #sendV2(shareId: string, edits: readonly StackItemEdit[]): Promise<void> {
    await this.#editing.api.callApiV2('stacksV2UpdateStackItem', {
      stack_id: shareId,
      updates: edits.flatMap(itemFieldUpdatesV2),
    });
  }
}

function changeBy(edits: readonly StackItemEdit[]): (items: Items) => Items {
  return (items) => withItemEdits(items, edits, currentHlcMicros());
}

function without(ids: readonly string[]): (items: Items) => Items {
  const gone = new Set(ids);
  return (items) => items.filter(({ api_file_id = '' }) => !gone.has(api_file_id));
}

function tellUser(error: unknown): void {
  reportNonFatalError(ensureErrorObject(error), t('error_updating_stack_item'));
}
