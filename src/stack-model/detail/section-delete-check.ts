/*
 * Compares three accounts of one section's deletion: the counts the operation carries, the numbers
 * in the response, and the stack and items loaded afterwards. One disagreement is enough to yield
 * a record with all the figures, while undefined means that they agree. It changes nothing it is
 * given.
 */
import { isShortcutItem } from '../stack.ts';
import { itemCountOf, type StackDetail } from './detail-entry.ts';
import type { SectionDelete } from './section-state.ts';

export interface SectionDeleteMismatch {
  elapsedMs: number;
  expectedItemCount: number | undefined;
  fetchedItemCount: number | undefined;
  fetchedItemCountMismatch: boolean;
  itemsStillInDeletedSectionCount: number;
  responseItemsDeleted: number;
  responseItemsMoved: number;
  responseMismatch: boolean;
  sectionStillPresent: boolean;
}

/** What doesn't fit together after a section was deleted and the stack was loaded anew. */
export function checkSectionDeleteConsistency(request: {
  data: Pick<StackDetail, 'stack' | 'items'>;
  elapsedMs: number;
  operation: SectionDelete;
  previousItemCount: number | undefined;
  response: { items_deleted?: number; items_moved?: number };
}): SectionDeleteMismatch | undefined {
  const { data, elapsedMs, operation, previousItemCount, response } = request;
  const { sectionId, deleteItems, affectedItemCount } = operation;
  const deletedCount = deleteItems ? affectedItemCount : 0;
  const { items_deleted: responseItemsDeleted = 0, items_moved: responseItemsMoved = 0 } = response;
  // With 3 items before and 2 in the section, 1 is expected if they were deleted with it, and 3 if
  // they were moved.
  const expectedItemCount =
    previousItemCount === undefined ? undefined : previousItemCount - deletedCount;
  const fetchedItemCount = itemCountOf(data.stack);
  // Stays false when the earlier count is unknown. When it is known, a fetched count of undefined
  // is a mismatch too.
  const fetchedItemCountMismatch =
    expectedItemCount !== undefined && expectedItemCount !== fetchedItemCount;
  const itemsStillInDeletedSectionCount = data.items.filter(
    (item) => isShortcutItem(item) && item.parent_section_id === sectionId,
  ).length;
  // Keeping 2 affected items needs a response of 0 deleted and 2 moved; a field left out counts as
  // 0.
  const responseMismatch =
    responseItemsDeleted !== deletedCount ||
    responseItemsMoved !== affectedItemCount - deletedCount;
  // A stack without a list of sections counts as one where the section is gone.
  const sections = data.stack?.stack_data?.section_data?.sections ?? [];
  const sectionStillPresent = sections.some(({ id }) => id === sectionId);
  const isConsistent = !(
    sectionStillPresent ||
    itemsStillInDeletedSectionCount ||
    responseMismatch ||
    fetchedItemCountMismatch
  );
  if (isConsistent) return undefined;
  return {
    elapsedMs,
    expectedItemCount,
    fetchedItemCount,
    fetchedItemCountMismatch,
    itemsStillInDeletedSectionCount,
    responseItemsDeleted,
    responseItemsMoved,
    responseMismatch,
    sectionStillPresent,
  };
}
