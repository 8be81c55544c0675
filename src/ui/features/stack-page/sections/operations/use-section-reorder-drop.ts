/*
 * Moves a section within the current stack, shows the new order early and stores it. A move is
 * planned from the cached stack, its item updates are shown optimistically, and then the order is
 * stored either by one request per changed section key or as a whole list. Item keys follow after
 * the sections. Moves asked for meanwhile are added up per section and replayed once the running
 * move has released its operation. If storing fails, the item updates are undone and a snackbar
 * says so.
 */
import { deepEqual } from 'fast-equals';
import { useCallback } from 'react';
import type { StackSection } from '#api/records/stack.ts';
import { t } from '#i18n/i18n.ts';
import { getp } from '#mesh/services.ts';
import { ensureErrorObject, reportLogOnlyError } from '#runtime/errors/report.ts';
import { hasAllItems, revisionOf } from '#stack-model/detail/detail-entry.ts';
import { sectionsOf, withSections } from '#stack-model/detail/section-list.ts';
import type { SectionState } from '#stack-model/detail/section-state.ts';
import { defaultSectionId } from '#stack-model/sections.ts';
import { isUsableShareId } from '#stack-model/stack.ts';
import { announce } from '#ui/design/announce/announce.ts';
import { showSnackbar } from '#ui/design/snackbar/show-snackbar.tsx';
import {
  completeStackItems,
  stackDetails,
  updateStackSections,
  useCurrentStackShareId,
  useSectionSortKeysEnabled,
  useSectionState,
  useStacksV2Apis,
} from '#ui/features/stacks/entry.ts';
import { planSectionReorder, type SectionOrder } from './plan-section-reorder.ts';
import { updateStackSectionV2 } from './update-section.ts';

/** How many places sections are to move on when the present move is stored, by the state of their stack. */
const laterSteps = new WeakMap<SectionState, Map<string, number>>();

/**
 * Gives what moves a section of the page's stack to a place between the others as they stand, the
 * default one left out: it always comes first. Keys come faster than the cloud answers: while one section
 * moves, further moves wait. Nothing happens while another change is under way.
 */
export function useSectionReorderDrop(): (sectionId: string, position: number) => Promise<void> {
  const shareId = useCurrentStackShareId();
  const hasSortKeys = useSectionSortKeysEnabled();
  // Storing section by section writes sort keys, so it needs them enabled besides the newer APIs.
  const isV2 = useStacksV2Apis() && hasSortKeys && isUsableShareId(shareId);
  const { state } = useSectionState(shareId);

  return useCallback(
    async function move(sectionId, position) {
      const detail = stackDetails.getStackPreviewCacheData(shareId);
      const namespaceId = detail?.stack?.namespace_id;
      const all = sectionsOf(detail?.stack) ?? [];
      const others = movableSections(shareId);
      const from = others.findIndex(({ id }) => id === sectionId);
      const moved = others[from];
      if (!detail || !namespaceId || !moved || !hasAllItems(detail)) return;
      // The position counts gaps while the moved section still stands in its place, so gaps after
      // it shift down by one. In A B C D, moving B (from 1) to gap 3 gives 2, hence A C B D. Gaps
      // 1 and 2 both give 1, which is no move.
      const to = position > from ? position - 1 : position;
      if (to === from || to < 0 || to >= others.length) return;
      // Has to come before tryBeginSectionOperation, since the running move holds the operation
      // and the wish would be dropped instead of kept.
      const waiting = laterSteps.get(state);
      if (waiting) {
        // Steps are summed, not positions: two moves down give 2, one down and one up give 0.
        waiting.set(sectionId, (waiting.get(sectionId) ?? 0) + to - from);
        return;
      }
      const operation = { scope: 'all-sections', type: 'section-reorder' } as const;
      if (!state.tryBeginSectionOperation(operation)) return;
      const later = new Map<string, number>();
      // This entry marks a move as running for later calls, so it is set before anything is
      // awaited.
      laterSteps.set(state, later);

      const order = planSectionReorder({
        sections: [
          ...all.filter(({ id }) => id === defaultSectionId),
          ...others.toSpliced(from, 1).toSpliced(to, 0, moved),
        ],
        movedId: sectionId,
        items: detail.items,
        hasSortKeys,
      });
      const items = stackDetails.applyOptimisticItemUpdates(shareId, order.itemUpdates);
      try {
        const request = { shareId, namespaceId, order };
        await (isV2 ? storeOneByOne(request) : storeAsList({ ...request, hasSortKeys }));
        items.confirm();
        // Counted from one for the listener: index 2 of 4 sections is announced as 3 of 4.
        const place = t('one_of', { numerator: to + 1, denominator: others.length });
        announce(`${moved.title ?? ''}: ${place}`);
      } catch (error) {
        items.undo();
        reportLogOnlyError(ensureErrorObject(error), 'Failed to move a stack section');
        showSnackbar({ title: t('failed_to_update_stack') });
      } finally {
        // Must go before the replay below, or those moves would find the map and merely queue
        // themselves again.
        laterSteps.delete(state);
        state.endSectionOperation(operation);
      }
      // Replays the summed steps from where the section stands now, held within the list. Moving
      // down adds one to turn an index into a gap: place 1 with 2 steps among 5 gives index 3, so
      // gap 4, which move turns back into 3. A section that has gone meanwhile is not found by
      // move, and nothing happens.
      for (const [id, steps] of later) {
        const present = movableSections(shareId);
        const place = present.findIndex((section) => section.id === id);
        const next = Math.min(Math.max(place + steps, 0), present.length - 1);
        await move(id, next > place ? next + 1 : next);
      }
    },
    [shareId, hasSortKeys, isV2, state],
  );
}

function movableSections(shareId: string): readonly StackSection[] {
  const { stack } = stackDetails.getStackPreviewCacheData(shareId) ?? {};
  return (sectionsOf(stack) ?? []).filter(({ id }) => id !== defaultSectionId);
}

interface OrderRequest {
  shareId: string;
  namespaceId: string;
  order: SectionOrder;
}

/**
 * Afterwards the page has the sections as the cloud does, whether or not all went well: without an answer
 * as they were before.
 */
async function storeOneByOne({ shareId, namespaceId, order }: OrderRequest): Promise<void> {
  // Read before the new order is shown, as it is what a failure falls back to.
  const before = sectionsOf(stackDetails.getStackPreviewCacheData(shareId)?.stack) ?? [];
  stackDetails.changeStack(shareId, (stack) => withSections(stack, order.sections));
  // Waits for all requests, even after one has failed, so that the reload below doesn't run while
  // some are still under way.
  const results = await Promise.allSettled(
    order.rekeyed.map(({ sectionId, sortKey }) =>
      updateStackSectionV2(shareId, sectionId, { sort_key: sortKey }),
    ),
  );
  const failures = results.filter((result) => result.status === 'rejected');
  for (const { reason } of failures) {
    const message = 'Failed to persist reordered Stack section sort key';
    reportLogOnlyError(ensureErrorObject(reason), message);
  }
  const [failure] = failures;
  try {
    // One failed section key is enough to leave the item keys unsent. The error reaches the catch
    // in move, which undoes the item updates.
    if (failure) throw failure.reason;
    await storeItemKeys(namespaceId, order, true);
  } finally {
    // The reload is tied to the revision that this invalidation produced, so the two have to stay
    // in this order.
    const detail = stackDetails.invalidateStackItemsAfterSectionChange(shareId);
    const isAnew = detail !== undefined && (await loadAnew(shareId, revisionOf(detail)));
    // The old order returns only if a section key failed, the reload failed too, and the page
    // still shows exactly the order set above. If the list differs by now, something else has
    // changed it and it is left alone. When just the item keys failed, the sections keep their new
    // order, which the cloud has stored.
    if (failure && !isAnew) {
      stackDetails.changeStack(shareId, (stack) =>
        deepEqual(sectionsOf(stack), order.sections) ? withSections(stack, before) : stack,
      );
    }
  }
}

/**
 * Answers false instead of throwing: it runs in a finally block, where a new error would replace
 * the original one.
 */
async function loadAnew(shareId: string, revision: number): Promise<boolean> {
  try {
    const publicationMode = 'replace-sections';
    await completeStackItems(stackDetails, shareId, {
      mode: 'invalidated',
      revision,
      publicationMode,
    });
    return true;
  } catch (error) {
    reportLogOnlyError(ensureErrorObject(error), 'Failed to reconcile reordered Stack sections');
    return false;
  }
}

async function storeAsList({
  shareId,
  namespaceId,
  order,
  hasSortKeys,
}: OrderRequest & { hasSortKeys: boolean }): Promise<void> {
  await updateStackSections({
    sections: order.sections,
    namespaceId,
    shareId,
    hasSortKeys,
    deferItemPaginationInvalidation: order.itemUpdates.length > 0,
  });
  if (order.itemUpdates.length === 0) return;
  try {
    // Runs after the sections are stored. The invalidation put off above is made up for in the
    // finally block, also when this request fails.
    await storeItemKeys(namespaceId, order, false);
  } finally {
    stackDetails.invalidateStackItemsAfterSectionChange(shareId);
  }
}

async function storeItemKeys(
  namespaceId: string,
  { itemUpdates }: SectionOrder,
  useV2Api: boolean,
): Promise<void> {
  if (itemUpdates.length === 0) return;
  // The new item keys already show through applyOptimisticItemUpdates, and move confirms or undoes
  // them.
  const options = { cacheBehavior: 'callerOwnsCache', ...(useV2Api && { useV2Api }) } as const;
  await getp('stacks').updateStackItems(namespaceId, [...itemUpdates], options);
}
