/*
 * Deletes a section in the cloud and brings the cached stack in line with it. Checks come first
 * and refuse without changing anything. Then the operation is opened, the call is made, the
 * section leaves the cached list and the items are loaded anew. A last comparison of the cache
 * with what was deleted only writes to the log and doesn't alter the result.
 */
import { getp } from '#mesh/services.ts';
import { ensureErrorObject, reportLogOnlyError } from '#runtime/errors/report.ts';
import { sleep } from '#runtime/sleep.ts';
import {
  hasAllItems,
  itemCountOf,
  itemsInSection,
  revisionOf,
} from '#stack-model/detail/detail-entry.ts';
import { checkSectionDeleteConsistency } from '#stack-model/detail/section-delete-check.ts';
import { sectionsOf, withSections } from '#stack-model/detail/section-list.ts';
import { defaultSectionId } from '#stack-model/sections.ts';
import { completeStackItems, stackDetails } from '#ui/features/stacks/entry.ts';
import type { SectionResult } from './section-result.ts';

export interface SectionDeletion {
  shareId: string;
  sectionId: string;
  /** Whether the section's items go too. Otherwise they move to the default section. */
  deleteItems: boolean;
}

/** Milliseconds that the cloud takes until its list of items knows of the change. */
const settlingMs = 500;

/** Deletes a section. It goes at once, and comes back when the cloud refuses. */
export async function deleteSectionV2(deletion: SectionDeletion): Promise<SectionResult> {
  const { shareId, sectionId, deleteItems } = deletion;
  const before = stackDetails.getStackPreviewCacheData(shareId);
  const isThere = sectionsOf(before?.stack)?.some(({ id }) => id === sectionId);
  if (!before || !isThere || sectionId === defaultSectionId) {
    return { status: 'blocked', reason: 'invalid-section' };
  }
  // The ids below come from the cached items: with a partial list, some of the section's items
  // would be missed.
  if (!hasAllItems(before)) return { status: 'blocked', reason: 'cache-incomplete' };
  const state = stackDetails.getSectionState(shareId);
  // Nothing is awaited between this check and the beginning of the operation, so a second call
  // can't slip in between.
  if (state.hasActiveSectionOperation) return { status: 'blocked', reason: 'operation-active' };

  const operation = state.beginSectionDelete({ sectionId, deleteItems, items: before.items });
  // Items without a file id drop out: three items of which one has none give two ids.
  const itemIds = itemsInSection(before.items, sectionId).flatMap((item) => item.api_file_id ?? []);
  const hidden = deleteItems
    ? stackDetails.applyOptimisticItemDeletes(shareId, itemIds)
    : undefined;
  const startedAt = Date.now();
  try {
    const response = await getp('hvk-api').callApiV2('stacksV2DeleteSection', {
      stack_id: shareId,
      section_id: sectionId,
      delete_items: deleteItems,
    });
    stackDetails.changeStack(shareId, (stack) =>
      withSections(stack, sectionsOf(stack)?.filter(({ id }) => id !== sectionId) ?? []),
    );
    hidden?.confirm();
    // Without item ids there is nothing to load anew, and the section counts as refreshed at once.
    const isRefreshed = itemIds.length === 0 || (await loadItemsAnew(shareId));
    const data = stackDetails.getStackPreviewCacheData(shareId);
    const mismatch =
      data &&
      isRefreshed &&
      checkSectionDeleteConsistency({
        data,
        operation,
        response,
        elapsedMs: Date.now() - startedAt,
        previousItemCount: itemCountOf(before.stack),
      });
    if (mismatch) {
      const error = new Error('A deleted section has left something behind');
      reportLogOnlyError(error, JSON.stringify(mismatch), { op: 'deleteSection' });
    }
    // The cloud has already deleted the section here. The reason 'refresh' says that only loading
    // the items fell short, unlike 'request'.
    return isRefreshed ? { status: 'succeeded' } : { status: 'failed', reason: 'refresh' };
  } catch (error) {
    hidden?.undo();
    return { status: 'failed', reason: 'request', error };
  } finally {
    // Closes the operation after success and failure alike, as an open one blocks the next
    // deletion of a section in this stack.
    state.endSectionDelete(operation);
  }
}

async function loadItemsAnew(shareId: string): Promise<boolean> {
  await sleep(settlingMs);
  const detail = stackDetails.invalidateStackItemsAfterSectionChange(shareId);
  if (!detail) return false;
  // Taken after the invalidation, so that a higher revision later on means that something else has
  // changed the entry since.
  const revision = revisionOf(detail);
  try {
    await completeStackItems(stackDetails, shareId, {
      mode: 'invalidated',
      revision,
      publicationMode: 'replace-sections',
    });
  } catch (error) {
    reportLogOnlyError(ensureErrorObject(error), 'Failed to load a stack after a section went');
    return false;
  }
  // The page itself, or a later edit, may have loaded them before.
  const after = stackDetails.getStackPreviewCacheData(shareId);
  // If the revision was 7, an entry at 8 counts as refreshed even with items missing. One still at
  // 7 needs all its items.
  return after !== undefined && (hasAllItems(after) || revisionOf(after) > revision);
}
