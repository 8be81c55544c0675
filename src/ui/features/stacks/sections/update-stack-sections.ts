import type { Stack, StackSection } from '#api/records/stack.ts';
import { getp } from '#mesh/services.ts';
import { isStructuralSectionChange } from '#stack-model/detail/section-list.ts';
import { repairSectionSortKeys } from '#stack-model/sections.ts';
import { isUsableShareId, stackUpdateTarget } from '#stack-model/stack.ts';
import { type StackDetails, stackDetails } from '../detail/stack-details.ts';

export interface SectionListUpdate {
  /** All sections of the stack, in their order. */
  sections: readonly StackSection[];
  namespaceId: string;
  shareId: string;
  /** Whether sections have keys for their order: then each gets a good one. */
  hasSortKeys: boolean;
  /** The caller has the items loaded anew when it is done with them. */
  deferItemPaginationInvalidation?: boolean;
}

/**
 * Replaces the list of a stack's sections. Where sections can't be changed one by one, every change of
 * one is a change of the list: only one may be under way.
 */
export async function updateStackSections(
  update: SectionListUpdate,
  details: StackDetails = stackDetails,
): Promise<Stack> {
  const { namespaceId, shareId, hasSortKeys, deferItemPaginationInvalidation = false } = update;
  const sections = [...(hasSortKeys ? repairSectionSortKeys(update.sections) : update.sections)];
  const isStructural = isStructuralSectionChange(
    details.getStackPreviewCacheData(shareId)?.stack,
    sections,
  );
  const shown = details.showStackData(shareId, { section_data: { sections } });
  try {
    const target = stackUpdateTarget(namespaceId, undefined);
    const field = { '.tag': 'section_data_update', sections };
    const { stack } = await getp('stacks').updateStackData(target, [{ field }]);
    shown.confirm();
    details.takeStack(shareId, stack);
    if (isStructural && !deferItemPaginationInvalidation) {
      details.invalidateStackItemsAfterSectionChange(shareId);
    }
    return stack;
  } catch (error) {
    shown.undo();
    if (isUsableShareId(shareId)) void details.invalidateStackCaches(shareId);
    throw error;
  }
}
