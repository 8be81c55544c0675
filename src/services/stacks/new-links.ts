/*
 * Adds links to stacks in two ways. `createStackItem` has the cloud make one native item and
 * stores it afterwards. The other create methods go through `#add`, which gives the links
 * temporary ids, keeps them in `unsent`, shows their rows and then tries to deliver them. `send`
 * takes such kept links to the cloud and puts the items that were made in place of the temporary
 * rows, so the temporary id is what ties a row to its link.
 */
import { randomUUID } from 'node:crypto';
import { setTimeout as wait } from 'node:timers/promises';
import type { Stack, StackItem } from '#api/records/stack.ts';
import type { NewStackItem } from '#api/routes/stacks.ts';
import type { EarlierTry } from '#api/unsent-changes.ts';
import { t } from '#i18n/i18n.ts';
import { buildSettings } from '#runtime/build-settings.ts';
import { reportNonFatalError } from '#runtime/errors/report.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { requireNonEmpty } from '#runtime/present-values.ts';
import type { Account } from '#services/vesk-auth/contract.ts';
import { titleForLink } from '#stack-model/link-titles.ts';
import { isShortcutItem } from '#stack-model/stack.ts';
import { isTemporaryId, newTemporaryId } from '#stack-model/temporary-ids.ts';
import {
  type AddedLink,
  fieldsOf,
  rowOfLink,
  sendAddedLinks,
  withAddedLinks,
  withWaitingTitles,
} from './added-links.ts';
import type { NewStackLink, StacksService, StackTarget } from './contract.ts';
import { defaultData } from './new-stacks.ts';
import { showItems } from './show-items.ts';
import { currentHlcMicros, type StackEditing } from './stack-editing.ts';
import type { StackLoader } from './stack-loader.ts';
import type { EditAnswer, KeptEdit, UnsentEdits } from './unsent-edits.ts';

const log = tagged('stacks-service');

type Methods = Pick<
  StacksService,
  'createStackItem' | 'createStackItemsBatch' | 'createKqzStackItemsBatch' | 'createStackItemsV2'
>;

export interface NewLinksOptions {
  editing: StackEditing;
  loader: StackLoader;
  unsent: UnsentEdits;
  getAccount: () => Promise<Account | undefined>;
}

/** Adds links to stacks. They show at once, and wait for the cloud when it can't be reached. */
export class NewLinks implements Methods {
  readonly #options: NewLinksOptions;
  readonly #editing: StackEditing;

  constructor(options: NewLinksOptions) {
    this.#options = options;
    this.#editing = options.editing;
  }

  createStackItem(
    target: StackTarget,
    link: NewStackLink,
    creationTypeTag?: string,
  ): Promise<StackItem & { nsId: string }> {
    // A title of nothing but spaces counts as missing, hence `||` and not `??`. The result is also
    // the file name of the native item.
    const title = link.metadata_title?.trim() || titleForLink(link.url);
    const fields = fieldsOf({ ...link, metadata_title: title });
    // This row is used only in the `shown` part of the creation. The item stored further down has
    // the id from the cloud.
    const temporary = { '.tag': 'shortcut', ...fields, api_file_id: randomUUID() };
    const data = defaultData();
    const creation = {
      shown: { stack: { stack_data: data }, stackItemsForStack: [temporary] },
      stack: { ...data, ...(creationTypeTag && { creationTypeTag }) },
    };
    return this.#editing.editTarget(target, creation, async (nsId) => {
      // The store is written after the cloud has answered, so a failed call stores no item here.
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
    const { items } = await this.#add(await this.#placeOf(namespaceId), links);
    // Not awaited: the caller gets its results without the delay, and `#listLater` handles a
    // failed list itself.
    if (!skipDelayedCacheRefresh) void this.#listLater(namespaceId);
    // One result for each item, in the same order. Whatever isn't tagged as a shortcut is answered
    // as an error.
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
    // The place is looked up first, so that the links are kept with the share id if the stack has
    // one already.
    const place = await this.#placeOf(namespaceId);
    const { isKept } = await this.#add({ ...place, areFiles: true }, links);
    return { isKept };
  }

  async createStackItemsV2({
    stackId,
    items: links,
  }: {
    stackId: string;
    items: NewStackLink[];
  }): Promise<StackItem[]> {
    // No namespace id is given, so the stack is looked up by its share id.
    const { items } = await this.#add({ shareId: stackId, useV2: true }, links);
    return items;
  }

  /** Brings links to the cloud that were kept, and has their items take their places. */
  async send(
    edit: KeptEdit,
    links: readonly AddedLink[],
    earlier: EarlierTry | undefined,
  ): Promise<EditAnswer> {
    // The account's email is needed only when an earlier try was made; a first try passes
    // undefined.
    const retry = earlier && { email: (await this.#options.getAccount())?.email };
    const items = await sendAddedLinks(this.#editing.api, edit, links, retry);
    // Links and answers are paired by position, so `items` must be in the order of `links`. A link
    // without an answer maps to undefined and its row stays as it is.
    const made = new Map(links.map(({ api_file_id }, index) => [api_file_id, items[index]]));
    const stack = await this.#findStack(edit);
    // The swap works on the items as they stand now and keeps their places. With rows [T1, B] and
    // T1 made as A, the result is [A, B]; if A is there already, as in [T1, A], only [A] remains.
    await this.#editing.store.changeItems(stack?.namespace_id ?? '', (known) =>
      known.flatMap((item) => {
        const own = made.get(item.api_file_id ?? '');
        if (!own) return item;
        // Files that the cloud hasn't made yet come with its next list.
        if (!isShortcutItem(own) || isTemporaryId(own.api_file_id)) return [];
        // One that was moved since an earlier try stands in its new place already.
        if (known.some(({ api_file_id }) => api_file_id === own.api_file_id)) return [];
        // Changes made while the link waited were kept under its temporary id, so that id is
        // needed to find them for the new item.
        return this.#options.unsent.withLaterEdits(own, item.api_file_id ?? '');
      }),
    );
    // A link marked `isGone` doesn't count as refused, so the user hears nothing of it.
    const refused = items.filter((item, index) => !isShortcutItem(item) && !links[index]?.isGone);
    // Only a later try tells the user here. On a first one the refusals are in the answer, from
    // which `#add` takes its items.
    if (earlier && refused.length > 0) {
      const message = t('stack_add_snackbar_failed_items', { count: refused.length });
      reportNonFatalError(new Error('The cloud has refused some links'), message);
    }
    return { items };
  }

  /** Shows links at once. They stay when the cloud can't be reached. */
  async #add(place: KeptEdit, newLinks: readonly NewStackLink[]) {
    const links = newLinks.map((link) => ({ api_file_id: newTemporaryId(), ...link }));
    const namespaceId = (await this.#findStack(place))?.namespace_id;
    const urls = new Set(links.map(({ url }) => url));
    // Collected before the new rows are shown, so these are ids of items that already had one of
    // the URLs, not of the rows about to be added.
    const formerItems = (await this.#editing.store.getStackItems(namespaceId ?? ''))
      ?.filter(({ url = '' }) => urls.has(url))
      .flatMap(({ api_file_id }) => api_file_id ?? []);
    // Adding starts before the turn is taken, so the links needn't wait behind other edits to be
    // kept.
    const keeping = this.#options.unsent.add({ ...place, links, formerItems });
    let made: StackItem[] | undefined;
    const send = async () => {
      // `made` stays undefined when delivery gives no answer. That is how the code below knows
      // that the links are only kept.
      made = (await this.#options.unsent.deliver(await keeping))?.items;
    };
    const edit = async () => {
      await showItems(this.#editing, namespaceId, (known) => withAddedLinks(known, links), send);
      // Runs in the same turn as the showing, so no other edit of the stack comes between the rows
      // and their waiting titles.
      if (!made) await this.#editing.store.changeItems(namespaceId ?? '', withWaitingTitles);
    };
    // A stack that isn't in the store has no namespace id to edit by, so the work takes a general
    // turn.
    await (namespaceId ? this.#editing.edit(namespaceId, edit) : this.#editing.takeTurn(edit));
    // Links that weren't delivered are answered as rows with their temporary ids, and `isKept` is
    // true.
    return { items: made ?? links.map(rowOfLink), isKept: !made };
  }

  async #placeOf(namespaceId: string): Promise<KeptEdit> {
    const stack = await this.#editing.store.getStack(namespaceId);
    return { namespaceId, shareId: stack?.sharing_id, useV2: false };
  }

  async #findStack({ shareId, namespaceId }: KeptEdit): Promise<Stack | undefined> {
    const { store } = this.#editing;
    // The namespace id wins when both are there; the share id serves places that have no other.
    return namespaceId ? store.getStack(namespaceId) : store.getSharedStack(shareId ?? '');
  }

  async #createNativeStackItem(
    namespaceId: string,
    filename: string,
    fields: NewStackItem,
  ): Promise<StackItem> {
    // Without an account all three are undefined, so no creator email is sent and `creator` ends
    // up empty.
    const { email, name, profile_photo_url } = (await this.#options.getAccount()) ?? {};
    const answer = await this.#editing.api.callApiV2('stacksCreateNativeStackItem', {
      parent_ns_id: namespaceId,
      filename,
      data: { ...fields, ...(email && { creator_email: email }) },
    });
    const { api_file_id, hlc, last_modified_time_utc_sec, latest_cache_id } = answer;
    // Put together from the fields that were sent and the ids and times in the answer, which saves
    // listing the stack again. Without a clock value in the answer the local one is used, while a
    // missing file id is not accepted.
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
    // Checked after the wait, since the loader may have been stopped meanwhile.
    if (loader.isStopped) return;
    try {
      await loader.listItems(namespaceId);
    } catch (error) {
      // Nobody awaits this method, so a failed list is logged here and not thrown. The links
      // themselves were dealt with before.
      log.warnRemoteNoPii('Failed to refresh cache after batch item creation', error);
    }
  }
}
