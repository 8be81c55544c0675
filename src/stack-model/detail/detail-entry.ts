import { deepEqual } from 'fast-equals';
import type { Stack, StackItem } from '#api/records/stack.ts';
import { isShortcutItem } from '../stack.ts';

/** An item as a page shows it. */
export interface DetailItem extends StackItem {
  /** Keeps a row the same while its item gets its real id. See `rowKeyOf`. */
  row_key?: string;
}

/** What a page holds of one stack. A write that changes nothing gives back the same objects. */
export interface StackDetail extends ItemPagination {
  /** Null when the stack is known to be missing. */
  stack: Stack | null;
  /** As far as they are loaded, in display order. */
  items: readonly DetailItem[];
  /** Loaded for a visitor who isn't signed in. */
  publicStack?: boolean;
  /** `max_hlc_micros` of the newest stack that the cloud itself has told this page. */
  cloudHlcMicros?: number;
  /** The same of the stack when all these items were loaded: as long as it is that, they are good. */
  itemsHlcMicros?: number;
}

export interface ItemPagination {
  /** Absent when all items came at once. */
  itemPaginationState?: 'has-more-pages' | 'complete' | 'invalidated';
  /** Grows with each edit after which the items have to be loaded anew. 0 when absent. */
  itemPaginationRevision?: number;
  /** While the items are loaded anew: whether all were there before. */
  itemPaginationHasCompleteSnapshot?: boolean;
  /** Of the next page of items, if there is one. */
  nextCursor?: string;
}

export interface ItemPage {
  items: readonly StackItem[];
  nextCursor?: string;
  /** How many the stack has in all. */
  totalItemCount?: number;
}

export function rowKeyOf({ row_key, api_file_id = '' }: DetailItem): string {
  return row_key ?? api_file_id;
}

export function itemCountOf(stack: Stack | null | undefined): number | undefined {
  return stack?.item_count?.count;
}

export function withItemCount(detail: StackDetail, count: number | undefined): StackDetail {
  const { stack } = detail;
  if (!stack || count === undefined || itemCountOf(stack) === count) return detail;
  return { ...detail, stack: { ...stack, item_count: { ...stack.item_count, count } } };
}

export function hasCompleteItemSnapshot(
  snapshot: Pick<ItemPagination, 'itemPaginationState' | 'nextCursor'> & {
    loadedItemCount: number;
    totalItemCount?: number | undefined;
  },
): boolean {
  const { itemPaginationState: state, nextCursor, loadedItemCount, totalItemCount = 0 } = snapshot;
  if (state === 'complete') return true;
  return !nextCursor && state !== 'has-more-pages' && loadedItemCount >= totalItemCount;
}

/** Whether a page has all items of its stack. */
export function hasAllItems(detail: StackDetail): boolean {
  const loadedItemCount = detail.items.length;
  const totalItemCount = itemCountOf(detail.stack);
  return hasCompleteItemSnapshot({ ...detail, loadedItemCount, totalItemCount });
}

/** Differs whenever there are other sections or they stand in another order. */
export function sectionOrderSignature(stack: Stack | null | undefined): string | undefined {
  const sections = stack?.stack_data?.section_data?.sections;
  return sections && JSON.stringify(sections.map(({ id }) => id));
}

/** After an edit that moves items about: only a complete list is good from now on. */
export function withInvalidatedItems(detail: StackDetail): StackDetail {
  const { itemPaginationState: state, itemPaginationHasCompleteSnapshot: wasComplete } = detail;
  if (!state) return detail;
  return invalidated(detail, state === 'complete' || (state === 'invalidated' && !!wasComplete));
}

/** `withInvalidatedItems` for a change of the sections, also when all items came at once. */
export function withInvalidatedSections(detail: StackDetail): StackDetail {
  if (detail.itemPaginationState) return withInvalidatedItems(detail);
  return invalidated(detail, hasAllItems(detail));
}

function invalidated(detail: StackDetail, wasComplete: boolean): StackDetail {
  const { nextCursor: _, ...rest } = detail;
  return {
    ...rest,
    itemPaginationState: 'invalidated',
    itemPaginationRevision: revisionOf(detail) + 1,
    itemPaginationHasCompleteSnapshot: wasComplete,
  };
}

export function revisionOf({ itemPaginationRevision = 0 }: ItemPagination): number {
  return itemPaginationRevision;
}

/** A stack or items from elsewhere, such as the answer to an edit. */
export function withNewStack(
  detail: StackDetail,
  stack: Stack,
  items?: readonly StackItem[],
): StackDetail {
  const changed = { ...detail, stack, ...(items && { items }) };
  if (!items && !needsItems(detail.stack, stack)) return changed;
  if (detail.itemPaginationState) return withInvalidatedItems(changed);
  const { nextCursor: _, ...rest } = changed;
  return rest;
}

function needsItems(before: Stack | null, after: Stack): boolean {
  return (
    itemCountOf(before) !== itemCountOf(after) ||
    sectionOrderSignature(before) !== sectionOrderSignature(after)
  );
}

/** Appends a page of items, without those that are there already. */
export function mergeItemPage(detail: StackDetail, page: ItemPage): StackDetail {
  const { nextCursor, totalItemCount } = page;
  const known = new Set(detail.items.map(({ api_file_id }) => api_file_id));
  const added = page.items.filter(({ api_file_id }) => {
    const isNew = !api_file_id || !known.has(api_file_id);
    known.add(api_file_id);
    return isNew;
  });
  const items = added.length > 0 ? [...detail.items, ...added] : detail.items;
  const { nextCursor: before, ...rest } = detail;
  const isCounted = !nextCursor && totalItemCount !== undefined && totalItemCount >= 0;
  const merged = withItemCount(
    {
      ...rest,
      items,
      itemPaginationState: nextCursor ? 'has-more-pages' : 'complete',
      ...(nextCursor && { nextCursor }),
    },
    isCounted ? Math.max(totalItemCount, items.length) : undefined,
  );
  const isSame =
    items === detail.items &&
    before === merged.nextCursor &&
    merged.stack === detail.stack &&
    merged.itemPaginationState === detail.itemPaginationState;
  return isSame ? detail : merged;
}

/** What there is to load of a stack's items. The key changes when there is something new to try. */
export type CompletionTrigger =
  | { mode: 'invalidated'; key: string; revision: number }
  | { mode: 'progressive'; key: string; cursor: string };

export function completionTriggerOf(
  detail: StackDetail | undefined,
): CompletionTrigger | undefined {
  if (!detail) return undefined;
  if (detail.itemPaginationState === 'invalidated') {
    const revision = revisionOf(detail);
    return { mode: 'invalidated', key: `invalidated:${revision}`, revision };
  }
  const { nextCursor: cursor } = detail;
  return cursor ? { mode: 'progressive', key: `progressive:${cursor}`, cursor } : undefined;
}

export interface StackRefresh {
  /** The revision for which the items were loaded. */
  expectedRevision: number;
  expectedSectionOrderSignature?: string | undefined;
  refreshedData: Pick<StackDetail, 'stack' | 'items' | 'publicStack'>;
  /** Which of the two stacks counts. In "preserve-current" no section may have moved meanwhile. */
  stackMode: 'replace' | 'replace-sections' | 'preserve-current';
}

export type RefreshOutcome = 'published' | 'superseded' | 'section-order-mismatch';

/**
 * Takes in all items of a stack, unless an edit has come since they were asked for.
 *
 * @param reconcile lays pending changes over them, in "preserve-current" only.
 */
export function publishRefresh(
  detail: StackDetail | undefined,
  refresh: StackRefresh,
  reconcile: (items: readonly StackItem[]) => readonly StackItem[],
): { outcome: RefreshOutcome; detail: StackDetail | undefined } {
  const { expectedRevision, expectedSectionOrderSignature, refreshedData, stackMode } = refresh;
  const preserves = stackMode === 'preserve-current';
  const isExpected = (stack: Stack | null) =>
    !preserves || sectionOrderSignature(stack) === expectedSectionOrderSignature;
  if (!isExpected(refreshedData.stack)) return { outcome: 'section-order-mismatch', detail };
  if (!detail || revisionOf(detail) !== expectedRevision || !isExpected(detail.stack)) {
    return { outcome: 'superseded', detail };
  }
  const { items, publicStack, stack } = refreshedData;
  const published: StackDetail = {
    stack: chooseStack(detail.stack, stack, stackMode),
    items: preserves ? reconcile(items) : items,
    itemPaginationRevision: expectedRevision,
    itemPaginationState: 'complete',
    ...(publicStack !== undefined && { publicStack }),
    ...(detail.cloudHlcMicros && { cloudHlcMicros: detail.cloudHlcMicros }),
    ...(stack?.max_hlc_micros && { itemsHlcMicros: stack.max_hlc_micros }),
  };
  return { outcome: 'published', detail: published };
}

function chooseStack(
  current: Stack | null,
  refreshed: Stack | null,
  mode: StackRefresh['stackMode'],
): Stack | null {
  if (mode === 'replace' || !current || !refreshed) return mode === 'replace' ? refreshed : current;
  const { item_count } = refreshed;
  const counted = { ...current, ...(item_count && { item_count }) };
  const section_data = refreshed.stack_data?.section_data;
  if (mode === 'preserve-current' || !section_data) return counted;
  return { ...counted, stack_data: { ...current.stack_data, section_data } };
}

/**
 * The stack to show when the stacks service tells of a change; undefined when there is none. What the
 * service takes back after a failed edit is older than what it told before, and counts all the same.
 *
 * @param told what the service told last. Only what differs is news: of the rest this page may know more,
 *   since it makes some changes without the service.
 */
export function planStackWrite(
  { stack, cloudHlcMicros = 0 }: StackDetail,
  pushed: Stack,
  told?: Stack,
): Stack | undefined {
  if (cloudHlcMicros > (pushed.max_hlc_micros ?? 0)) return undefined;
  const planned = told ? withNews(stack ?? {}, told, pushed) : { ...stack, ...pushed };
  if (told && planned.stack_data) {
    const { stack_data = {} } = stack ?? {};
    planned.stack_data = withNews(stack_data, told.stack_data ?? {}, pushed.stack_data ?? {});
  }
  return deepEqual(planned, stack) ? undefined : planned;
}

/** Only what has changed from one record to the next changes in the current one as well. */
function withNews<Value extends object>(current: Value, before: Value, after: Value): Value {
  const fields = new Map<string, unknown>(Object.entries(current));
  const [old, fresh] = [new Map(Object.entries(before)), new Map(Object.entries(after))];
  for (const name of new Set([...old.keys(), ...fresh.keys()])) {
    const value: unknown = fresh.get(name);
    if (deepEqual(old.get(name), value)) continue;
    if (value === undefined) fields.delete(name);
    else fields.set(name, value);
  }
  return Object.fromEntries(fields) as Value;
}

/** Notes how new a stack is that the cloud itself has answered. */
export function withCloudTime(detail: StackDetail, answered: Stack): StackDetail {
  const { max_hlc_micros: hlc = 0 } = answered;
  return hlc > (detail.cloudHlcMicros ?? 0) ? { ...detail, cloudHlcMicros: hlc } : detail;
}

/** Links by their section: what the sections of a page show. */
export function itemsInSection(items: readonly DetailItem[], sectionId: string): DetailItem[] {
  return items.filter((item) => isShortcutItem(item) && item.parent_section_id === sectionId);
}
