import type { Stack, StackItem } from '#api/records/stack.ts';
import { isRecord } from '#mesh/is-record.ts';
import { getp } from '#mesh/services.ts';
import { getCachedOrFetchFeatureValue } from '#runtime/flags/client.ts';
import { isFeatureOn } from '#runtime/flags/registry.ts';
import { requireValue } from '#runtime/present-values.ts';
import type { CallAuth } from '#services/hvk-api/contract.ts';
import {
  type ItemPage,
  type StackDetail,
  withCloudTime,
  withInvalidatedSections,
} from '#stack-model/detail/detail-entry.ts';
import { sortStackItems } from '#stack-model/sort-items.ts';
import { isTemporaryId } from '#stack-model/temporary-ids.ts';
import { withStackTexts } from '#stack-model/unsent-texts.ts';
import { preloadStackMembers } from '../members/stack-members.ts';
import type { StackDetails } from './stack-details.ts';

/** Milliseconds of quiet before an answer is asked for again that was old when it came. */
const quietMs = 500;
/** Items in each request for the rest of a stack. */
const pageSize = 500;

export interface StackLoadOptions {
  /** Asks the cloud even where the stacks service has the stack. */
  bypassCache?: boolean;
  /** Asks the cloud as well, for a link that it has to resolve anew. */
  forceTamsel?: boolean;
}

/**
 * Loads a stack with all items or the first of them. What this page already has of it stays where it
 * is newer than the answer: then the cloud is asked once more.
 */
export async function fetchStackPreview(
  details: StackDetails,
  shareId: string,
  { bypassCache = false, forceTamsel = false }: StackLoadOptions = {},
): Promise<StackDetail> {
  const mayBeOutdated = details.startReading(shareId);
  // The stacks service has what the cloud has still to make, and knows what it has become.
  const isByPage = !forceTamsel && !isTemporaryId(shareId) && (await isStacksV2DetailEnabled());
  if (isByPage) preloadStackMembers(details.client, shareId);
  const answer = isByPage
    ? await fetchWithTexts(shareId)
    : await fetchWhole(shareId, { refresh: bypassCache, fetchInBackground: false, forceTamsel });
  const current = details.getStackPreviewCacheData(shareId);
  if (mayBeOutdated(answer.stack)) {
    setTimeout(() => void details.invalidateStackCaches(shareId), quietMs);
    if (current?.stack) return current;
  }
  return details.withPending(shareId, takeAnswer(details, shareId, current, answer));
}

export async function isStacksV2DetailEnabled(): Promise<boolean> {
  return isFeatureOn(
    await getCachedOrFetchFeatureValue('stacks_2026_06_04_stacks_detail_page_v2_apis'),
  );
}

interface Answer extends ItemPage {
  stack: Stack;
  /** When false, all items come at once. */
  isByPage?: boolean;
}

async function fetchWhole(
  shareId: string,
  options: { refresh: boolean; fetchInBackground: boolean; forceTamsel: boolean },
): Promise<Answer> {
  const answer = await getp('stacks').previewStack(shareId, options);
  if (!answer) throw new Error('previewStack returned undefined');
  return answer;
}

/**
 * The cloud may be asked before it has what the user wrote while it was away. This page knows of that only if it
 * was written here since the last start, and the stacks service tells no news once the cloud has it.
 */
async function fetchWithTexts(shareId: string): Promise<Answer> {
  const [texts, answer] = await Promise.all([
    getp('stacks').getUnsentTexts(shareId),
    fetchFirstPage(shareId),
  ]);
  return { ...answer, stack: withStackTexts(answer.stack, texts) };
}

async function fetchFirstPage(shareId: string, auth: CallAuth = 'user'): Promise<Answer> {
  const answer = await getp('hvk-api').callApiV2('stacksV2GetStack', { stack_id: shareId }, auth);
  return { ...pageOf(answer), stack: requireValue(answer.stack, 'response.stack'), isByPage: true };
}

/** A public stack, for visitors who aren't signed in. */
export async function fetchPublicStack(shareId: string): Promise<StackDetail> {
  const { stack, items, nextCursor } = await fetchFirstPage(shareId, 'app');
  return {
    stack,
    items,
    publicStack: true,
    itemPaginationState: nextCursor ? 'has-more-pages' : 'complete',
    ...(nextCursor && { nextCursor }),
  };
}

/** @param auth "app" for visitors who aren't signed in. */
export async function fetchItemPage(
  shareId: string,
  cursor: string,
  auth: CallAuth = 'user',
): Promise<ItemPage> {
  const argument = { stack_id: shareId, cursor, limit: pageSize };
  return pageOf(await getp('hvk-api').callApiV2('stacksV2ListStackItems', argument, auth));
}

function pageOf(answer: {
  items?: StackItem[];
  next_cursor?: string;
  total_item_count?: number;
}): ItemPage {
  const { items = [], next_cursor, total_item_count } = answer;
  return {
    items,
    ...(next_cursor && { nextCursor: next_cursor }),
    ...(total_item_count !== undefined && { totalItemCount: total_item_count }),
  };
}

/** Loads a stack with all its items, in display order. */
export async function fetchAllItems(
  shareId: string,
  auth: CallAuth = 'user',
): Promise<{ stack: Stack; items: StackItem[] }> {
  if (auth === 'user' && (isTemporaryId(shareId) || !(await isStacksV2DetailEnabled()))) {
    const answer = await getp('stacks').previewStack(shareId, { refresh: true });
    return { ...answer, items: sortStackItems([...answer.items]) };
  }
  const { stack, items, nextCursor } = await fetchFirstPage(shareId, auth);
  const all = [...items];
  for (let cursor = nextCursor; cursor; ) {
    const page = await fetchItemPage(shareId, cursor, auth);
    if (page.nextCursor === cursor) {
      throw new Error('Stack detail item completion did not advance cursor');
    }
    all.push(...page.items);
    cursor = page.nextCursor;
  }
  return { stack, items: sortStackItems(uniqueItems(all)) };
}

/** An item that moves while the pages are loaded can be on two of them: the later one is right. */
function uniqueItems(items: readonly StackItem[]): StackItem[] {
  return [...new Map(items.map((item) => [item.api_file_id || item, item])).values()];
}

function takeAnswer(
  details: StackDetails,
  shareId: string,
  current: StackDetail | undefined,
  { stack, items, nextCursor, isByPage }: Answer,
): StackDetail {
  const hlc = stack.max_hlc_micros;
  const known = withCloudTime({ ...(current ?? { items: [] }), stack }, stack);
  if (nextCursor && known.items.length > 0) {
    // The answer has only the first of the items: either all are as they were, or all are loaded.
    const isSame = known.itemPaginationState === 'complete' && hlc && known.itemsHlcMicros === hlc;
    return isSame ? known : withInvalidatedSections(known);
  }
  const { nextCursor: _, itemPaginationHasCompleteSnapshot: __, ...rest } = known;
  if (nextCursor) {
    return { ...rest, items, itemPaginationState: 'has-more-pages', nextCursor };
  }
  return {
    ...details.mergeAllItems(shareId, rest, items),
    ...((isByPage || known.itemPaginationState) && { itemPaginationState: 'complete' }),
    ...(hlc && { itemsHlcMicros: hlc }),
  };
}

/** Whether the cloud may answer another time: anything but a refusal. */
export function isRetryableStackError(error: unknown): boolean {
  const status = isRecord(error) ? Number(error.status) || 0 : 0;
  return status === 429 || status < 400 || status >= 500;
}
