import type { QueryClient } from '@tanstack/react-query';
import { deepEqual } from 'fast-equals';
import type { Stack, StackData, StackItem, StackSection } from '#api/records/stack.ts';
import {
  type DetailItem,
  planStackWrite,
  publishRefresh,
  type RefreshOutcome,
  type StackDetail,
  type StackRefresh,
  withCloudTime,
  withInvalidatedItems,
  withInvalidatedSections,
  withNewStack,
} from '#stack-model/detail/detail-entry.ts';
import {
  sectionRecord,
  stackDataRecord,
  userDataRecord,
  withItems,
  withRecords,
} from '#stack-model/detail/detail-records.ts';
import { PendingFields } from '#stack-model/detail/pending-fields.ts';
import { keptRow, PendingItems } from '#stack-model/detail/pending-items.ts';
import { SectionState } from '#stack-model/detail/section-state.ts';
import { takeServiceItems } from '#stack-model/detail/service-items.ts';
import { sortStackItems } from '#stack-model/sort-items.ts';
import { isUsableShareId } from '#stack-model/stack.ts';
import { pickShortcutFields, type StackItemEdit } from '#stack-model/stack-edits.ts';
import { queryClient } from '#ui/page/queries/query-client.ts';
import { DetailListeners } from './detail-listeners.ts';
import { stackDetailKeys } from './stack-detail-keys.ts';
import { StackNews } from './stack-news.ts';

/** A change that shows before the cloud has answered. Call one of both when it has. */
export interface ShownChange {
  confirm(): void;
  /** Takes back this change and no other. */
  undo(): void;
}

export interface ShownDeletion extends ShownChange {
  /** Brings back all deleted items, or only these. */
  undo(itemIds?: readonly string[]): void;
}

interface PendingChanges {
  items: PendingItems;
  /** Of the stack's data, of what it has for this user, and of items by their id. */
  fields: PendingFields;
}

/**
 * The stacks that the pages of a window show, by their share id, with all or the first of their items.
 *
 * Everything is written by `setStackPreviewCacheData`, which lays over it what is still on its way to
 * the cloud: no answer brings a deleted item back or takes an edit away. Writes for "new" or "" do
 * nothing, and a write that gives back the same object draws nothing.
 */
export class StackDetails {
  readonly #client: QueryClient;
  readonly #pending = new Map<string, PendingChanges>();
  readonly #sectionStates = new Map<string, SectionState>();
  /** By share id and by `namespace_id`. */
  readonly #news = new StackNews();
  /** The stacks that the service has told last, by `namespace_id`. */
  #told: ReadonlyMap<string | undefined, Stack> = new Map();
  readonly #listeners: DetailListeners;

  constructor(client: QueryClient) {
    this.#client = client;
    this.#listeners = new DetailListeners(client);
  }

  get client(): QueryClient {
    return this.#client;
  }

  getStackPreviewCacheData(shareId: string): StackDetail | undefined {
    return this.#client.getQueryData(stackDetailKeys.byShareId(shareId));
  }

  /** Tells the listener of each change of one stack. Returns what ends that. */
  subscribe(shareId: string, listener: () => void): () => void {
    return this.#listeners.add(shareId, listener);
  }

  /** Answers the detail as it is now. */
  setStackPreviewCacheData(
    shareId: string,
    change: (detail: StackDetail | undefined) => StackDetail | undefined,
  ): StackDetail | undefined {
    if (!isUsableShareId(shareId)) return undefined;
    const before = this.getStackPreviewCacheData(shareId);
    const changed = change(before);
    const after = changed && this.withPending(shareId, changed);
    if (!after || after === before) return before;
    // A write would take away the failure that tells pages that the stack is gone.
    if (before && !before.stack && !after.stack) return before;
    return this.#client.setQueryData<StackDetail>(stackDetailKeys.byShareId(shareId), after);
  }

  /** Changes the detail of a stack, if there is one. */
  change(shareId: string, change: (detail: StackDetail) => StackDetail): StackDetail | undefined {
    return this.setStackPreviewCacheData(shareId, (detail) => detail && change(detail));
  }

  changeStack(shareId: string, change: (stack: Stack) => Stack): StackDetail | undefined {
    return this.change(shareId, (detail) => {
      const stack = detail.stack && change(detail.stack);
      return stack === detail.stack ? detail : { ...detail, stack };
    });
  }

  removeStackPreviewCacheData(shareId: string): void {
    this.#client.removeQueries({ queryKey: stackDetailKeys.byShareId(shareId) });
  }

  /** Has everything of a stack loaded again, or of all stacks. */
  invalidateStackCaches(shareId?: string): Promise<void> {
    return this.#client.invalidateQueries({
      queryKey: shareId ? stackDetailKeys.byShareId(shareId) : stackDetailKeys.all,
    });
  }

  /** Lays what is on its way to the cloud over a detail. */
  withPending(shareId: string, detail: StackDetail): StackDetail {
    const pending = this.#pending.get(shareId);
    if (!pending) return detail;
    const { items, fields } = pending;
    const listed = items.applyTo(detail);
    return fields.isEmpty
      ? listed
      : withRecords(listed, (id, record) => fields.applyTo(id, record));
  }

  /** Call it before the cloud is asked. What it gives tells whether the answer may be out of date. */
  startReading(shareId: string): (answered: Stack | null) => boolean {
    const hasNews = this.#news.watch();
    return (answered) => hasNews([shareId, answered?.namespace_id ?? '']);
  }

  /** A stack that the cloud has answered, to an edit or otherwise; its items where they are given. */
  takeStack(shareId: string, stack: Stack, items?: readonly StackItem[]): void {
    this.setStackPreviewCacheData(shareId, (detail) => {
      const sorted = items && sortStackItems([...items]);
      const changed = detail
        ? withNewStack(detail, { ...detail.stack, ...stack }, sorted)
        : { stack, items: sorted ?? [] };
      return withCloudTime(changed, stack);
    });
  }

  /** What this device has of a stack, to show until the cloud has answered. */
  seed(shareId: string, stack: Stack, items: readonly StackItem[]): void {
    if (isUsableShareId(shareId)) this.#pendingOf(shareId).items.followKept(items);
    this.setStackPreviewCacheData(
      shareId,
      (detail) => detail ?? { stack, items: sortStackItems([...items]) },
    );
  }

  /** Takes all items of a stack into a detail, without what this page knows better. */
  mergeAllItems(shareId: string, detail: StackDetail, items: readonly StackItem[]): StackDetail {
    return takeServiceItems(detail, sortStackItems([...items]), this.#pendingOf(shareId).items);
  }

  /** Takes in all items of a stack, as the stacks service has them. */
  applyServiceItemsToPreviewCaches(namespaceId: string, items: readonly StackItem[]): void {
    const sorted = sortStackItems([...items]);
    const details = this.#detailsOf(namespaceId);
    // One that is only being loaded may come without this.
    if (details.length === 0) this.#news.note(namespaceId);
    for (const [shareId] of details) {
      this.#pendingOf(shareId).items.followKept(items);
      this.change(shareId, (detail) => {
        const changed = takeServiceItems(detail, sorted, this.#pendingOf(shareId).items);
        if (changed === detail) return detail;
        this.#news.note(shareId);
        const { itemsHlcMicros: _, ...rest } = changed;
        return rest;
      });
    }
  }

  /** Takes in stacks as the stacks service has them now. */
  applyUpdatedStacksToPreviewCaches(stacks: readonly Stack[]): void {
    const byNamespace = new Map(stacks.map((stack) => [stack.namespace_id, stack]));
    const told = this.#told;
    this.#told = byNamespace;
    for (const [shareId, { stack }] of this.#details()) {
      const pushed = stack?.namespace_id && byNamespace.get(stack.namespace_id);
      // Whoever no longer has a stack finds nothing of it here, also while the cloud is away.
      if (!pushed && told.has(stack?.namespace_id)) this.#removeUnshown(shareId);
      if (!pushed) continue;
      this.change(shareId, (detail) => {
        const planned = planStackWrite(detail, pushed, told.get(pushed.namespace_id));
        if (!planned) return detail;
        this.#news.note(shareId);
        if (!deepEqual(planned.sharing_data, detail.stack?.sharing_data)) {
          // The cloud tells all members of large stacks elsewhere.
          void this.#client.invalidateQueries({ queryKey: stackDetailKeys.members(shareId) });
        }
        return { ...detail, stack: planned };
      });
    }
  }

  /** Hides items that are being deleted. Ids that name none are left out. */
  applyOptimisticItemDeletes(shareId: string, itemIds: readonly string[]): ShownDeletion {
    const deletion = this.#pendingOf(shareId).items.beginDelete(
      this.getStackPreviewCacheData(shareId),
      itemIds,
    );
    this.change(shareId, (detail) => detail);
    return this.#shownChange(shareId, {
      confirm: () => deletion.confirm(),
      undo: (some?: readonly string[]) => {
        const restored = deletion.rollback(this.getStackPreviewCacheData(shareId), some);
        this.setStackPreviewCacheData(shareId, () => restored);
      },
    });
  }

  applyOptimisticItemUpdates(shareId: string, edits: readonly StackItemEdit[]): ShownChange {
    const items = new Map(
      this.getStackPreviewCacheData(shareId)?.items.map((item) => [item.api_file_id, item]),
    );
    const known = edits.flatMap((edit) => {
      const record = items.get(edit.api_file_id);
      return record ? [{ id: edit.api_file_id, record, fields: pickShortcutFields(edit) }] : [];
    });
    return this.#showFields(shareId, known);
  }

  /** Shows a change of fields of the stack itself. */
  showStackData(shareId: string, fields: Partial<StackData>): ShownChange {
    const record = this.getStackPreviewCacheData(shareId)?.stack?.stack_data ?? {};
    return this.#showFields(shareId, [{ id: stackDataRecord, record, fields: { ...fields } }]);
  }

  /** Shows a change of what the stack has for this user alone. */
  showUserData(shareId: string, fields: Stack['user_data'] & object): ShownChange {
    const record = this.getStackPreviewCacheData(shareId)?.stack?.user_data ?? {};
    return this.#showFields(shareId, [{ id: userDataRecord, record, fields: { ...fields } }]);
  }

  /** Shows a change of one of the stack's sections. */
  showSection(shareId: string, section: StackSection, fields: Partial<StackSection>): ShownChange {
    const id = sectionRecord(section);
    return this.#showFields(shareId, [{ id, record: section, fields: { ...fields } }]);
  }

  #showFields(shareId: string, changes: Parameters<PendingFields['begin']>[0]): ShownChange {
    const edit = this.#pendingOf(shareId).fields.begin(changes);
    this.change(shareId, (detail) => detail);
    return this.#shownChange(shareId, {
      confirm: () => void (edit.confirm() || this.invalidateStackCaches(shareId)),
      undo: () => {
        const restore = edit.undo();
        this.change(shareId, (detail) => withRecords(detail, restore));
      },
    });
  }

  /**
   * Rows for links that are being added. They stay until the cloud has its own of them.
   *
   * @param stack for when nothing is loaded of it yet.
   */
  registerPendingAdds(shareId: string, rows: readonly DetailItem[], stack?: Stack): void {
    if (!isUsableShareId(shareId)) return;
    const detail = this.getStackPreviewCacheData(shareId);
    this.#pendingOf(shareId).items.registerAdds({
      optimisticItems: rows,
      existingItems: detail?.items ?? [],
      baselineComplete: detail !== undefined && !detail.nextCursor,
    });
    this.setStackPreviewCacheData(shareId, (before) => before ?? (stack && { stack, items: [] }));
  }

  /** The cloud has made one of them: its row gets the item's own id, and whatever else is known. */
  replaceTemporaryItemId(
    shareId: string,
    temporaryId: string,
    serverId: string,
    item?: StackItem,
  ): void {
    const { items } = this.#pendingOf(shareId);
    this.#news.note(shareId);
    this.change(shareId, (detail) =>
      withItems(detail, (row) =>
        row.api_file_id === temporaryId ? items.takeServerItem(row, serverId, item) : row,
      ),
    );
  }

  /**
   * These items wait for the cloud: the stacks service tells when they are made or refused. Until then it tells
   * nothing of them where it has never loaded the stack's items.
   */
  noteKeptItems(shareId: string, temporaryIds: readonly string[]): void {
    this.#pendingOf(shareId).items.noteKept(temporaryIds);
    this.change(shareId, (detail) =>
      withItems(detail, (row) =>
        temporaryIds.includes(row.api_file_id ?? '') ? keptRow(row) : row,
      ),
    );
  }

  /** Takes away the rows of items that the cloud has refused. */
  removeTemporaryItems(shareId: string, temporaryIds: readonly string[]): void {
    this.#pendingOf(shareId).items.dropAdds(temporaryIds);
    const gone = new Set(temporaryIds);
    this.change(shareId, (detail) => {
      const items = detail.items.filter(({ api_file_id = '' }) => !gone.has(api_file_id));
      return items.length === detail.items.length ? detail : { ...detail, items };
    });
  }

  /** After a change that moves items about. Answers the revision for which they have to be loaded. */
  invalidateStackItemPagination(shareId: string): StackDetail | undefined {
    this.#news.note(shareId);
    return this.change(shareId, withInvalidatedItems);
  }

  /** After a change of which sections there are, or of their order. */
  invalidateStackItemsAfterSectionChange(shareId: string): StackDetail | undefined {
    const before = this.getStackPreviewCacheData(shareId);
    if (!before) return undefined;
    this.#news.note(shareId);
    const after = this.change(shareId, withInvalidatedSections);
    if (!before.itemPaginationState) void this.invalidateStackCaches(shareId);
    return after;
  }

  /** Takes in all items of a stack, unless an edit has come since they were asked for. */
  publishStackRefresh(shareId: string, refresh: StackRefresh): RefreshOutcome {
    let outcome: RefreshOutcome = 'superseded';
    const { items } = this.#pendingOf(shareId);
    if (refresh.stackMode !== 'preserve-current') {
      // The list is the cloud's as it is now. It counts only when it is taken.
      const detail = this.getStackPreviewCacheData(shareId);
      outcome = publishRefresh(detail, refresh, (list) => list).outcome;
      if (outcome !== 'published') return outcome;
      items.clear();
    }
    this.setStackPreviewCacheData(shareId, (detail) => {
      const published = publishRefresh(detail, refresh, (list) =>
        items.reconcileTemporaryItems(list),
      );
      outcome = published.outcome;
      return published.detail;
    });
    return outcome;
  }

  /** The section changes of a stack that are under way. */
  getSectionState(shareId: string): SectionState {
    const known = this.#sectionStates.get(shareId);
    if (known) return known;
    const state = new SectionState();
    this.#sectionStates.set(shareId, state);
    return state;
  }

  #shownChange(shareId: string, { confirm, undo }: ShownDeletion): ShownDeletion {
    return {
      confirm: () => {
        // What is being asked may be answered from before.
        this.#news.note(shareId);
        confirm();
      },
      undo: (itemIds) => {
        this.#news.note(shareId);
        undo(itemIds);
      },
    };
  }

  #pendingOf(shareId: string): PendingChanges {
    const known = this.#pending.get(shareId);
    if (known) return known;
    const pending = { items: new PendingItems(), fields: new PendingFields() };
    this.#pending.set(shareId, pending);
    return pending;
  }

  /** A page that shows the stack asks for itself what has become of it. */
  #removeUnshown(shareId: string): void {
    this.#client.removeQueries({ queryKey: stackDetailKeys.byShareId(shareId), type: 'inactive' });
  }

  *#details(): Iterable<[shareId: string, StackDetail]> {
    const { all } = stackDetailKeys;
    for (const [key, detail] of this.#client.getQueriesData<StackDetail>({ queryKey: all })) {
      if (detail && key.length === 2) yield [String(key[1]), detail];
    }
  }

  #detailsOf(namespaceId: string): [shareId: string, StackDetail][] {
    return [...this.#details()].filter(([, { stack }]) => stack?.namespace_id === namespaceId);
  }
}

/** The stacks of this window's pages. */
export const stackDetails = new StackDetails(queryClient);
