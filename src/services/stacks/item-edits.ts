/*
 * Changes and deletes links of a stack, both in the local store and in the cloud. Updates pass
 * through `#permitted`, and the work on a stack runs in a turn taken from `editing`. Single and V2
 * updates are added to `unsent` and delivered from there, while the batch methods call the API
 * themselves and use `unsent` only for links that still have temporary ids. Deletions first settle
 * which links the cloud knows, then hide the rows and send just those ids.
 */
import type { StackItem } from '#api/records/stack.ts';
import { t } from '#i18n/i18n.ts';
import { ensureErrorObject, reportNonFatalError } from '#runtime/errors/report.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { requireNonEmpty } from '#runtime/present-values.ts';
import type { Account } from '#services/vesk-auth/contract.ts';
import {
  changedShortcutFields,
  itemFieldUpdates,
  itemFieldUpdatesV2,
  permittedEdit,
  withItemEdits,
} from '#stack-model/stack-edits.ts';
import { isTemporaryId } from '#stack-model/temporary-ids.ts';
import type { StackItemEdit, StacksService } from './contract.ts';
import { sendItemEdits } from './send-item-edits.ts';
import { showItems } from './show-items.ts';
import { currentHlcMicros, type StackEditing } from './stack-editing.ts';
import type { UnsentEdits } from './unsent-edits.ts';

const log = tagged('stacks-service');

type Items = readonly StackItem[];
type Methods = Pick<
  StacksService,
  | 'updateStackItem'
  | 'updateStackItemsBatch'
  | 'updateStackItems'
  | 'updateStackItemsV2'
  | 'deleteStackItems'
  | 'deleteStackItemsV2'
>;

export interface ItemEditsOptions {
  editing: StackEditing;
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

  updateStackItem: StacksService['updateStackItem'] = async (namespaceId, edit, options = {}) => {
    const { hideSnackbarOnError, skipOnEmptyUpdates, updateLastModifiedTime } = options;
    requireNonEmpty(edit.api_file_id, 'fileId');
    // `#permitted` gives back one edit for each that it gets, so the default serves only the type.
    let [allowed = edit] = await this.#permitted([edit]);
    if (skipOnEmptyUpdates) {
      // Comparing with the stored item drops fields that wouldn't change. A link that isn't in the
      // store can't be compared, so its edit stops here only when it has no fields at all.
      const items = await this.#editing.store.getStackItems(namespaceId);
      const item = items?.find(({ api_file_id }) => api_file_id === edit.api_file_id);
      if (item) allowed = changedShortcutFields(allowed, item);
      if (itemFieldUpdates(allowed).length === 0) return;
    }
    const items = [allowed];
    const place = await this.#placeOf(namespaceId);
    // Adding starts before the turn is taken, so an edit doesn't wait behind earlier ones to be
    // kept. The promise is awaited in the send step, as `deliver` needs its result.
    const keeping = this.#options.unsent.add({ ...place, items, updateLastModifiedTime });
    await this.#editing.edit(namespaceId, () =>
      showItems(this.#editing, namespaceId, changeBy(items), async () =>
        this.#options.unsent.deliver(await keeping),
      ).catch((error: unknown) => {
        // The error goes on to the caller whether or not the user is told.
        if (!hideSnackbarOnError) tellUser(error);
        throw error;
      }),
    );
  };

  /**
   * Here the user is not told of a failure unless the caller passes false, the reverse of
   * `updateStackItem`, where a missing option means telling.
   */
  updateStackItemsBatch: StacksService['updateStackItemsBatch'] = (
    namespaceId,
    edits,
    { hideSnackbarOnError = true } = {},
  ) =>
    this.#editing.edit(namespaceId, async () => {
      const allowed = await this.#permitted(edits);
      // Links with temporary ids are taken out and delivered through `unsent` first; the rest go
      // out as one batch. If there is no rest, `#sendBatch` returns without a call.
      const send = async () =>
        this.#sendBatch(namespaceId, await this.#keepOfNew(namespaceId, allowed));
      await showItems(this.#editing, namespaceId, changeBy(allowed), send).catch(
        (error: unknown) => {
          const message = `Failed to batch update stack items (count=${edits.length})`;
          log.errorRemoteNoPii(message, error);
          if (!hideSnackbarOnError) tellUser(error);
          throw error;
        },
      );
    });

  updateStackItems: StacksService['updateStackItems'] = (
    namespaceId,
    edits,
    { cacheBehavior = 'updateServiceCache', useV2Api = false } = {},
  ) =>
    this.#editing.edit(namespaceId, async () => {
      // Edits without a field to send are dropped before anything is shown. If none are left,
      // neither the store nor the cloud is touched.
      const allowed = (await this.#permitted(edits)).filter(
        (edit) => itemFieldUpdates(edit).length > 0,
      );
      if (allowed.length === 0) return;
      if (cacheBehavior === 'updateServiceCache') {
        // This changes the store directly and not through `showItems`. The catch below only logs
        // and rethrows, so it doesn't take the change back.
        await this.#editing.store.changeItems(namespaceId, changeBy(allowed));
      }
      try {
        const { sharing_id } = await this.#editing.requireStack(namespaceId);
        // Other values of `cacheBehavior` skip the store change above, but links with temporary
        // ids are still changed in the store by this call.
        const known = await this.#keepOfNew(namespaceId, allowed);
        if (known.length === 0) return;
        // The V2 route needs a share id. Without one the batch route is taken, which checks for
        // the id itself.
        if (useV2Api && sharing_id) await this.#sendV2(sharing_id, known);
        else await this.#sendBatch(namespaceId, known);
      } catch (error) {
        const message = `Failed to persist stack item sort key repairs (count=${edits.length})`;
        log.errorRemoteNoPii(message, error);
        throw error;
      }
    });

  async updateStackItemsV2({ stackId, updates }: { stackId: string; updates: StackItemEdit[] }) {
    const items = await this.#permitted(updates);
    // Kept under the share id alone, because the namespace id is known only inside `editShared`.
    const keeping = this.#options.unsent.add({ shareId: stackId, useV2: true, items });
    await this.#editing.editShared(stackId, (namespaceId) =>
      showItems(this.#editing, namespaceId, changeBy(items), async () =>
        this.#options.unsent.deliver(await keeping),
      ),
    );
  }

  deleteStackItems: StacksService['deleteStackItems'] = (namespaceId, fileIds) =>
    this.#editing.edit(namespaceId, async () => {
      const { sharing_id } = await this.#editing.requireStack(namespaceId);
      // Given T1, which the cloud has since named A, and T2, which still waits, this drops T2 from
      // `unsent` and answers [A]. It has to come before sending, since the cloud doesn't know T2.
      const file_ids = await this.#dropKept(fileIds);
      const argument = { sharing_id: requireNonEmpty(sharing_id, 'sharing_id'), file_ids };
      const send = async () => {
        // When all the links were still waiting there is nothing to ask of the cloud, yet their
        // rows must go.
        if (file_ids.length === 0) return;
        await this.#editing.api.callApiV2('stacksDeleteStackItemBatch', argument);
      };
      // Both lists are hidden, because the store may hold a link under its temporary id or under
      // the one it was given: T1, T2 and A in the example above.
      await showItems(this.#editing, namespaceId, without([...fileIds, ...file_ids]), send).catch(
        (error: unknown) => {
          const message = `Failed to batch delete stack items (count=${fileIds.length}) for ${namespaceId}`;
          log.errorRemoteNoPii(message, error);
          throw error;
        },
      );
    });

  deleteStackItemsV2({ stackId, itemIds }: { stackId: string; itemIds: string[] }) {
    return this.#editing.editShared(stackId, async (namespaceId) => {
      // As in `deleteStackItems`, ids are settled first, so that no temporary id reaches the API.
      const item_ids = await this.#dropKept(itemIds);
      await showItems(this.#editing, namespaceId, without([...itemIds, ...item_ids]), async () => {
        if (item_ids.length === 0) return;
        const argument = { stack_id: stackId, item_ids };
        await this.#editing.api.callApiV2('stacksV2DeleteStackItem', argument);
      });
    });
  }

  /** Drops those that wait for the cloud. Answers the ids that it has given the others. */
  async #dropKept(itemIds: readonly string[]): Promise<string[]> {
    const { unsent } = this.#options;
    // A caller may still hold a temporary id after the cloud has made the link. Ids are therefore
    // translated first, and only those that stay temporary count as waiting.
    const ids = itemIds.map((id) => unsent.withGivenIds(id));
    const kept = new Set(ids.filter(isTemporaryId));
    if (kept.size > 0) await unsent.dropLinks(kept);
    return ids.filter((id) => !kept.has(id));
  }

  /** Links that wait for the cloud get their changes after it has made them. Gives the changes of the others. */
  async #keepOfNew(
    namespaceId: string,
    edits: readonly StackItemEdit[],
  ): Promise<readonly StackItemEdit[]> {
    const { unsent } = this.#options;
    const items = edits.filter(({ api_file_id }) => isTemporaryId(api_file_id));
    if (items.length === 0) return edits;
    const place = await this.#placeOf(namespaceId);
    const keeping = unsent.add({ ...place, items });
    // Nobody else tells of them.
    await this.#editing.store.changeItems(namespaceId, changeBy(items));
    // Awaited, so the changes of new links are dealt with before the caller sends the others.
    await unsent.deliver(await keeping);
    // Compares by identity, which works because `items` holds the very objects of `edits`. Copying
    // them on the way would let temporary ids through to the API.
    return edits.filter((edit) => !items.includes(edit));
  }

  /** As for new links: they come first. */
  async #placeOf(namespaceId: string) {
    const stack = await this.#editing.store.getStack(namespaceId);
    return { namespaceId, shareId: stack?.sharing_id, useV2: false };
  }

  async #permitted(edits: readonly StackItemEdit[]): Promise<StackItemEdit[]> {
    // The account is looked up only when an edit carries a description that isn't empty. Otherwise
    // the edits pass unchanged, in a new array.
    if (!edits.some(({ description }) => description)) return [...edits];
    const account = await this.#options.getAccount();
    return edits.map((edit) => permittedEdit(edit, account?.email));
  }

  async #sendBatch(namespaceId: string, edits: readonly StackItemEdit[]): Promise<void> {
    // Returns before the share id is required, so an empty batch can't fail for want of one.
    if (edits.length === 0) return;
    const { sharing_id } = await this.#editing.requireStack(namespaceId);
    const shareId = requireNonEmpty(sharing_id, 'sharing_id');
    const { api } = this.#editing;
    // The body is built from `sent`, the edits handed to the callback, and not from the whole
    // list.
    await sendItemEdits(api, shareId, edits, (sent) =>
      api.callApiV2('stacksUpdateStackItemBatch', {
        sharing_id: shareId,
        item_updates: sent.map((edit) => ({
          file_id: edit.api_file_id,
          stack_data_updates: itemFieldUpdates(edit),
        })),
      }),
    );
  }

  async #sendV2(shareId: string, edits: readonly StackItemEdit[]): Promise<void> {
    const { api } = this.#editing;
    await sendItemEdits(api, shareId, edits, (sent) => {
      // This route takes one flat list of updates for all links, whereas the batch route groups
      // them by file.
      const updates = sent.flatMap(itemFieldUpdatesV2);
      return api.callApiV2('stacksV2UpdateStackItem', { stack_id: shareId, updates });
    });
  }
}

function changeBy(edits: readonly StackItemEdit[]): (items: Items) => Items {
  // The clock is read when the change is applied, not when it is prepared, so an edit that waited
  // for its turn gets the later stamp.
  return (items) => withItemEdits(items, edits, currentHlcMicros());
}

function without(ids: readonly string[]): (items: Items) => Items {
  const gone = new Set(ids);
  return (items) => items.filter(({ api_file_id = '' }) => !gone.has(api_file_id));
}

function tellUser(error: unknown): void {
  reportNonFatalError(ensureErrorObject(error), t('error_updating_stack_item'));
}
