import type { Stack, StackItem, StackSection } from '#api/records/stack.ts';
import { getp } from '#mesh/services.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { hasAllItems } from '#stack-model/detail/detail-entry.ts';
import { linksBySection, sectionsOf } from '#stack-model/detail/section-list.ts';
import { type ItemKeyUpdate, planAppendToSection } from '#stack-model/item-sort-keys.ts';
import { defaultSectionId } from '#stack-model/sections.ts';
import { sortStackItems } from '#stack-model/sort-items.ts';
import { joinSectionSortKey } from '#stack-model/sort-keys.ts';
import { isTemporaryId } from '#stack-model/temporary-ids.ts';
import { stackDetails } from '#ui/features/stacks/entry.ts';

const log = tagged('stack-adding');

export interface Places {
  /** Sort keys of the new items, in order. */
  keys: string[];
  /** New sort keys of items that the stack has already. */
  repairs: ItemKeyUpdate[];
}

/** Room for new items at the end of a section. */
export async function planPlaces(request: {
  stack: Stack;
  count: number;
  /** The section that gets the items. The default section when absent. */
  sectionId?: string;
  /** Given when the sections in `stack` are out of date. */
  sections?: readonly StackSection[];
}): Promise<Places> {
  const {
    stack,
    count,
    sectionId = defaultSectionId,
    sections = sectionsOf(stack) ?? [],
  } = request;
  if (count === 0) return { keys: [], repairs: [] };
  const sectionKey = sections.find(({ id }) => id === sectionId)?.sort_key;
  const plan = planAppendToSection({
    appendCount: count,
    sectionKey,
    sectionLinks: linksBySection(await allItemsOf(stack), sections).get(sectionId) ?? [],
  });
  return {
    keys: plan.newSortKeys.map((key) => storedKey(key, sectionKey)),
    repairs: plan.existingItemUpdates.filter((edit) => !isTemporaryId(edit.api_file_id)),
  };
}

/** What is in a stack, in display order. When nobody can tell, only what its page has. */
export async function allItemsOf(stack: Stack): Promise<readonly StackItem[]> {
  const detail = stackDetails.getStackPreviewCacheData(stack.sharing_id ?? '');
  // A page may have only the first ones so far.
  if (detail && hasAllItems(detail)) return detail.items;
  try {
    const { items } = await getp('stacks').listStackItems(stack.namespace_id ?? '');
    return sortStackItems([...items]);
  } catch (error) {
    log.warnLocal('The items of a stack are unknown', error);
    return detail?.items ?? [];
  }
}

export function storedKey(key: string, sectionKey: string | undefined): string {
  return joinSectionSortKey(key, sectionKey) ?? key;
}
