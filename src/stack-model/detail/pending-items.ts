import { deepEqual } from 'fast-equals';
import type { StackItem } from '#api/records/stack.ts';
import { withAddressForTitle } from '../link-titles.ts';
import { sortStackItems } from '../sort-items.ts';
import { isTemporaryId } from '../temporary-ids.ts';
import { type DetailItem, itemCountOf, type StackDetail, withItemCount } from './detail-entry.ts';

/** An item that the cloud is still making. */
interface PendingAdd {
  temporaryId: string;
  serverId?: string;
  item: DetailItem;
  /** Items of the same link that were there before, and so aren't this one. */
  olderIds: ReadonlySet<string>;
  /** Whether these were all: else an item of the same link may be an older one. */
  isBaselineComplete: boolean;
  /** The stacks service keeps it under the same id until the cloud has made it. */
  isKept?: boolean;
}

/** An item that is hidden because somebody deletes it. */
interface PendingDelete {
  /** Where the items stood, for when they come back. */
  captured: { index: number; item: DetailItem }[];
  /** Each one that leads here: an item that is deleted while it is made has two. */
  ids: Set<string>;
  /** Deletions that are under way. */
  owners: Set<symbol>;
  /** Whether one of the deletions has succeeded. */
  isDone: boolean;
}

/**
 * The additions and deletions of one stack that the cloud hasn't answered yet, or whose effect it
 * doesn't show yet. Whatever list of items arrives, they are laid over it, so that nothing returns
 * that was deleted and nothing goes that was just added.
 */
export class PendingItems {
  #adds: readonly PendingAdd[] = [];
  #deletes = new Set<PendingDelete>();
  /** How many items the stack shows while some are being deleted. */
  #shownCount = 0;

  get isEmpty(): boolean {
    return this.#adds.length === 0 && this.#deletes.size === 0;
  }

  clear(): void {
    this.#adds = [];
    this.#deletes.clear();
  }

  /** Lays them over what was loaded. Gives back the same object when there is nothing to do. */
  applyTo(detail: StackDetail): StackDetail {
    if (this.isEmpty) return detail;
    const items = this.#hide(this.mergeAdds(detail.items));
    const merged = items === detail.items ? detail : { ...detail, items };
    return this.#isDeleting ? withItemCount(merged, this.#shownCount) : merged;
  }

  /** Afterwards the count is the cloud's again. */
  get #isDeleting(): boolean {
    return [...this.#deletes].some(({ isDone }) => !isDone);
  }

  registerAdds(added: {
    optimisticItems: readonly DetailItem[];
    existingItems: readonly StackItem[];
    baselineComplete: boolean;
  }): void {
    const olderIds = new Set(added.existingItems.map(({ api_file_id = '' }) => api_file_id));
    const adds = added.optimisticItems.map((item) => ({
      temporaryId: item.api_file_id ?? '',
      item,
      olderIds,
      isBaselineComplete: added.baselineComplete,
    }));
    this.#adds = [...this.#adds, ...adds];
  }

  /** The cloud can't be reached: from now on the stacks service tells what becomes of them. */
  noteKept(temporaryIds: readonly string[]): void {
    this.#adds = this.#adds.map((add) =>
      temporaryIds.includes(add.temporaryId)
        ? { ...add, item: keptRow(add.item), isKept: true }
        : add,
    );
  }

  /**
   * The stacks service tells all items, with those that it keeps for the cloud: lists of the cloud's lack them.
   * One that it gives up goes.
   */
  followKept(serviceItems: readonly StackItem[]): void {
    const kept = serviceItems.filter(({ api_file_id }) => isTemporaryId(api_file_id));
    const rows = new Map(kept.map((item) => [item.api_file_id ?? '', item]));
    const known = this.#adds
      .filter(
        (add) =>
          !add.isKept ||
          rows.has(add.temporaryId) ||
          serviceItems.some((item) => isSameLink(add, item)),
      )
      .map((add) => ({ ...add, item: rows.get(add.temporaryId) ?? add.item }));
    const knownIds = new Set(known.map(({ temporaryId }) => temporaryId));
    const olderIds = new Set(serviceItems.map(({ api_file_id = '' }) => api_file_id));
    const found = kept
      .filter(({ api_file_id = '' }) => !knownIds.has(api_file_id))
      .map((item) => ({
        temporaryId: item.api_file_id ?? '',
        item,
        olderIds,
        isBaselineComplete: true,
        isKept: true,
      }));
    if (this.#adds.length + found.length > 0) this.#adds = [...known, ...found];
  }

  /** Takes back additions that have failed. */
  dropAdds(temporaryIds: readonly string[]): void {
    this.#adds = this.#adds.filter(({ temporaryId }) => !temporaryIds.includes(temporaryId));
  }

  /** The cloud has made an item: gives the row that takes the place of the temporary one. */
  takeServerItem(
    temporaryRow: DetailItem,
    serverId: string,
    serverItem: StackItem = { ...temporaryRow, api_file_id: serverId },
  ): DetailItem {
    const temporaryId = temporaryRow.api_file_id ?? '';
    const row = continueRow(temporaryRow, serverItem);
    this.#adds = this.#adds.map((add) =>
      add.temporaryId === temporaryId ? { ...add, serverId } : add,
    );
    this.#alias(temporaryId, serverId, row);
    return row;
  }

  mergeAdds(items: readonly DetailItem[]): readonly DetailItem[] {
    let merged = items;
    for (const add of this.#adds) {
      const { serverId, temporaryId, item: row } = add;
      const id = serverId ?? temporaryId;
      const isThere = merged.some(({ api_file_id }) => api_file_id === id);
      if (!serverId && merged.some((item) => isSameLink(add, item))) {
        merged = merged.filter((item) => !isSameLink(add, item));
      }
      if (!isThere) merged = [...merged, continueRow(row, { ...row, api_file_id: id })];
      else if (serverId) merged = mergeRow(merged, add, serverId);
    }
    return merged;
  }

  /** For a complete list of the cloud's: additions that it shows are pending no longer. */
  reconcileTemporaryItems(serviceItems: readonly StackItem[]): readonly DetailItem[] {
    this.#settleDeletes(serviceItems);
    if (this.#adds.length === 0) return this.#hide(serviceItems);
    /** The add that each item turned out to be. */
    const resolved = new Map<StackItem, PendingAdd>();
    for (const add of this.#adds) {
      const item = add.serverId && serviceItems.find((one) => one.api_file_id === add.serverId);
      if (item) resolved.set(item, add);
    }
    const candidates = new Map(
      this.#adds
        .filter(({ serverId }) => !serverId)
        .map((add) => [
          add,
          serviceItems.filter((item) => !resolved.has(item) && isSameLink(add, item)),
        ]),
    );
    const claims = [...candidates.values()].flat();
    const hidden = new Set<StackItem>();
    for (const [add, [item, ...others]] of candidates) {
      const isOnly =
        item && others.length === 0 && claims.filter((one) => one === item).length === 1;
      if (isOnly && add.isBaselineComplete) resolved.set(item, add);
      else for (const one of candidates.get(add) ?? []) hidden.add(one);
    }
    const isResolved = new Set(resolved.values());
    const open = this.#adds.filter((add) => !isResolved.has(add));
    this.#adds = open;
    const rows = serviceItems
      .filter((item) => !hidden.has(item))
      .map((item) => {
        const add = resolved.get(item);
        if (!add) return item;
        const row = mergeAdd(add, item);
        this.#alias(add.temporaryId, item.api_file_id ?? '', row);
        return row;
      });
    const ids = new Set(rows.map(({ api_file_id }) => api_file_id));
    const missing = open.filter(({ temporaryId }) => !ids.has(temporaryId));
    return this.#hide([...rows, ...missing.map(({ item }) => item)]);
  }

  /**
   * Hides items. Several deletions may hide the same one: it comes back when the last has failed.
   * Write the detail again after each call, with `applyTo` or what these functions give.
   */
  beginDelete(detail: StackDetail | undefined, itemIds: readonly string[]): DeletionOfItems {
    const owner = Symbol('deletion');
    const items = detail?.items ?? [];
    this.#shownCount = Math.max(
      this.#isDeleting ? this.#shownCount : 0,
      itemCountOf(detail?.stack) ?? 0,
      items.length,
    );
    const ids = [...new Set(itemIds)].filter(Boolean);
    for (const id of ids) {
      const known = this.#findDelete(id);
      if (known) {
        known.owners.add(owner);
        continue;
      }
      const captured = items.flatMap((item, index) =>
        item.api_file_id === id ? [{ index, item }] : [],
      );
      this.#deletes.add({ captured, ids: new Set([id]), owners: new Set([owner]), isDone: false });
      this.#shownCount = Math.max(0, this.#shownCount - captured.length);
    }
    return {
      confirm: () => {
        for (const entry of this.#owned(ids, owner)) entry.isDone = true;
        this.#release(ids, owner);
      },
      rollback: (current, some = ids) => {
        const released = this.#release(some, owner);
        return current && putBack(current, released, this.#shownCount);
      },
    };
  }

  /** What no deletion holds any longer and none has deleted. */
  #release(ids: readonly string[], owner: symbol): PendingDelete['captured'] {
    const released: PendingDelete['captured'] = [];
    for (const entry of this.#owned(ids, owner)) {
      entry.owners.delete(owner);
      if (entry.owners.size > 0 || entry.isDone) continue;
      this.#deletes.delete(entry);
      this.#shownCount += entry.captured.length;
      released.push(...entry.captured);
    }
    return released;
  }

  #owned(ids: readonly string[], owner: symbol): Set<PendingDelete> {
    const entries = ids.map((id) => this.#findDelete(id));
    return new Set(entries.filter((entry) => entry?.owners.has(owner)) as PendingDelete[]);
  }

  #findDelete(id: string): PendingDelete | undefined {
    for (const entry of this.#deletes) if (entry.ids.has(id)) return entry;
    return undefined;
  }

  /** Deleted items stay hidden until the cloud's list lacks them: an older one may still be on its way. */
  #settleDeletes(serviceItems: readonly StackItem[]): void {
    for (const entry of this.#deletes) {
      const isListed = serviceItems.some(({ api_file_id = '' }) => entry.ids.has(api_file_id));
      if (entry.isDone && entry.owners.size === 0 && !isListed) this.#deletes.delete(entry);
    }
  }

  #hide(items: readonly DetailItem[]): readonly DetailItem[] {
    const isHidden = ({ api_file_id = '' }: DetailItem) => !!this.#findDelete(api_file_id);
    return this.#deletes.size > 0 && items.some(isHidden)
      ? items.filter((item) => !isHidden(item))
      : items;
  }

  /** An item has got another id while it is being deleted. */
  #alias(from: string, to: string, item: DetailItem): void {
    const entry = this.#findDelete(from);
    if (!entry || from === to) return;
    const other = this.#findDelete(to);
    if (other && other !== entry) {
      this.#deletes.delete(other);
      for (const id of other.ids) entry.ids.add(id);
      for (const owner of other.owners) entry.owners.add(owner);
      entry.isDone ||= other.isDone;
    }
    entry.ids.add(to);
    const [first = other?.captured[0]] = entry.captured;
    entry.captured = first ? [{ index: first.index, item }] : [];
  }
}

export interface DeletionOfItems {
  /** The cloud has deleted them. */
  confirm(): void;
  /** The cloud hasn't deleted them, or not these: gives the detail with what comes back, each at its old place. */
  rollback(detail: StackDetail | undefined, itemIds?: readonly string[]): StackDetail | undefined;
}

function putBack(
  detail: StackDetail,
  released: PendingDelete['captured'],
  count: number,
): StackDetail {
  const ids = new Set(detail.items.map(({ api_file_id }) => api_file_id));
  const missing = released
    .filter(({ item }) => !ids.has(item.api_file_id))
    .sort((one, other) => one.index - other.index);
  if (missing.length === 0) return detail;
  const items = [...detail.items];
  for (const { index, item } of missing) items.splice(index, 0, item);
  return withItemCount({ ...detail, items: sortStackItems(items) }, Math.max(count, items.length));
}

function mergeRow(
  items: readonly DetailItem[],
  add: PendingAdd,
  serverId: string,
): readonly DetailItem[] {
  const index = items.findIndex(({ api_file_id }) => api_file_id === serverId);
  const item = items[index];
  const row = item && mergeAdd(add, item);
  return !row || deepEqual(row, item) ? items : items.with(index, row);
}

/** The server's item with what only this page knows so far. */
function mergeAdd({ item: local }: PendingAdd, item: DetailItem): DetailItem {
  const { sort_key, parent_section_id, custom_name, metadata_title } = local;
  const merged = {
    ...item,
    ...(sort_key && { sort_key }),
    ...(parent_section_id && { parent_section_id }),
    ...(custom_name && { custom_name }),
    ...(!item.metadata_title && metadata_title && { metadata_title }),
  };
  return continueRow(local, merged);
}

/** The page's row stays, with another item in it. */
export function continueRow(row: DetailItem, item: StackItem): DetailItem {
  const row_key = row.row_key ?? row.api_file_id;
  return row_key && row_key !== item.api_file_id ? { ...item, row_key } : item;
}

/** An item that has to wait for the cloud, as the stacks service tells it. */
export function keptRow(row: DetailItem): DetailItem {
  return { ...withAddressForTitle(row), is_kept: true };
}

function isSameLink({ item, olderIds }: PendingAdd, other: StackItem): boolean {
  const { api_file_id = '', url } = other;
  return !!url && url === item.url && !olderIds.has(api_file_id) && !isTemporaryId(api_file_id);
}
