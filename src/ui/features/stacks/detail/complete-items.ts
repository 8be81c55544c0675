import type { CallAuth } from '#services/hvk-api/contract.ts';
import {
  mergeItemPage,
  type RefreshOutcome,
  revisionOf,
  type StackDetail,
  type StackRefresh,
  sectionOrderSignature,
} from '#stack-model/detail/detail-entry.ts';
import { fetchAllItems, fetchItemPage } from './load-stack.ts';
import { stackDetailKeys } from './stack-detail-keys.ts';
import type { StackDetails } from './stack-details.ts';

/** Which stack counts afterwards: the loaded one, its sections alone, or the one that is shown. */
export type PublicationMode = 'replace-stack' | 'replace-sections' | 'preserve-current-stack';

export type ItemCompletion =
  | { mode: 'progressive' }
  | { mode: 'invalidated'; revision: number; publicationMode: PublicationMode };

/** Tries after which it is given up that sections stand still. */
const mostTries = 3;
/** Milliseconds between them. */
const retryDelayMs = 500;

/** Loads what is missing of a stack's items. One run at a time serves all who ask for the same. */
export function completeStackItems(
  details: StackDetails,
  shareId: string,
  completion: ItemCompletion,
): Promise<RefreshOutcome | undefined> {
  const key = [shareId, ...Object.values(completion)].join();
  const underWay = runs.get(details) ?? new Map<string, Promise<RefreshOutcome | undefined>>();
  runs.set(details, underWay);
  const known = underWay.get(key);
  if (known) return known;
  const run =
    completion.mode === 'progressive'
      ? drainItemPages(details, shareId)
      : completeInvalidatedRevision(details, shareId, completion);
  underWay.set(key, run);
  const end = () => underWay.delete(key);
  run.then(end, end);
  return run;
}

const runs = new WeakMap<StackDetails, Map<string, Promise<RefreshOutcome | undefined>>>();

/** Loads page after page. An edit that makes the pages old ends it. */
async function drainItemPages(details: StackDetails, shareId: string): Promise<undefined> {
  for (;;) {
    const detail = details.getStackPreviewCacheData(shareId);
    if (!detail || detail.itemPaginationState === 'invalidated') return undefined;
    const { nextCursor: cursor } = detail;
    if (!cursor) {
      if (detail.itemPaginationState === 'complete') return undefined;
      throw new Error('Stack detail item cache remains incomplete without a pagination cursor');
    }
    const mayBeOutdated = details.startReading(shareId);
    const page = await fetchItemPage(shareId, cursor, authFor(detail));
    if (mayBeOutdated(detail.stack)) {
      details.invalidateStackItemPagination(shareId);
      return undefined;
    }
    const after = details.change(shareId, (current) =>
      current.nextCursor === cursor ? mergeItemPage(current, page) : current,
    );
    if (after?.nextCursor === cursor) {
      throw new Error('Stack detail item completion did not advance cursor');
    }
  }
}

const stackModes = {
  'replace-stack': 'replace',
  'replace-sections': 'replace-sections',
  'preserve-current-stack': 'preserve-current',
} as const satisfies Record<PublicationMode, StackRefresh['stackMode']>;

class SupersededError extends Error {}
class SectionOrderError extends Error {}

/** Loads all items anew, for a revision that an edit has begun. A later edit makes that useless. */
export async function completeInvalidatedRevision(
  details: StackDetails,
  shareId: string,
  request: { revision: number; publicationMode: PublicationMode },
): Promise<RefreshOutcome> {
  const { revision, publicationMode } = request;
  const isCurrent = (detail: StackDetail | undefined): detail is StackDetail =>
    detail?.itemPaginationState === 'invalidated' && revisionOf(detail) === revision;
  const before = details.getStackPreviewCacheData(shareId);
  const signature = sectionOrderSignature(before?.stack);
  if (!isCurrent(before) || signature === undefined) return 'superseded';
  const preserves = publicationMode === 'preserve-current-stack';

  const fetchAll = async () => {
    const detail = details.getStackPreviewCacheData(shareId);
    const isExpected = !preserves || sectionOrderSignature(detail?.stack) === signature;
    if (!isCurrent(detail) || !isExpected) throw new SupersededError();
    const mayBeOutdated = details.startReading(shareId);
    const all = await fetchAllItems(shareId, authFor(detail));
    if (mayBeOutdated(all.stack)) {
      // The next revision is loaded in place of this one.
      details.invalidateStackItemPagination(shareId);
      throw new SupersededError();
    }
    if (preserves && sectionOrderSignature(all.stack) !== signature) throw new SectionOrderError();
    return { ...all, ...(detail.publicStack && { publicStack: true }) };
  };
  try {
    const refreshedData = await details.client.fetchQuery({
      queryKey: stackDetailKeys.completeRefresh(shareId, revision),
      queryFn: fetchAll,
      staleTime: 0,
      gcTime: 0,
      retry: (failures, error) => error instanceof SectionOrderError && failures < mostTries - 1,
      retryDelay: retryDelayMs,
    });
    const outcome = details.publishStackRefresh(shareId, {
      expectedRevision: revision,
      expectedSectionOrderSignature: signature,
      refreshedData,
      stackMode: stackModes[publicationMode],
    });
    if (outcome === 'section-order-mismatch') throw new SectionOrderError();
    return outcome;
  } catch (error) {
    if (error instanceof SupersededError) return 'superseded';
    throw error;
  }
}

/** Visitors who aren't signed in see public stacks in the application's name. */
function authFor({ publicStack }: StackDetail): CallAuth {
  return publicStack ? 'app' : 'user';
}
