import { useMemo, useRef } from 'react';
import type { StackSection } from '#api/records/stack.ts';
import { type DetailItem, hasAllItems } from '#stack-model/detail/detail-entry.ts';
import { linksBySection, reuseUnchangedLists } from '#stack-model/detail/section-list.ts';
import { defaultSectionId } from '#stack-model/sections.ts';
import {
  useCurrentStackItems,
  useCurrentStackShareId,
  useStackDetail,
  useStackSections,
} from '#ui/features/stacks/entry.ts';

const noItems: readonly DetailItem[] = [];
const noSections: readonly StackSection[] = [];

export interface VisibleSections {
  /** The default one first. While items are still loaded, those that they have reached. */
  sections: readonly StackSection[];
  itemsOf: (sectionId: string | undefined) => readonly DetailItem[];
  /** Whether all items of the stack are there. */
  isComplete: boolean;
  /** All sections count, however many are shown. */
  sectionCount: number;
}

/** The sections of the page's stack with their items. */
export function useVisibleSections(): VisibleSections {
  const shareId = useCurrentStackShareId();
  const { allSections = noSections } = useStackSections(shareId);
  const items = useCurrentStackItems() ?? noItems;
  const isComplete = useStackDetail(shareId, hasAllItems) ?? false;
  const previous = useRef<ReadonlyMap<string, readonly DetailItem[]>>(undefined);
  return useMemo(() => {
    const lists = reuseUnchangedLists(
      previous.current,
      linksBySection(items, allSections),
      (item) => item.api_file_id,
    );
    previous.current = lists;
    const itemsOf = (sectionId = defaultSectionId) => lists.get(sectionId) ?? noItems;
    const reached = allSections.findLastIndex(({ id }) => itemsOf(id).length > 0);
    return {
      sections: isComplete ? allSections : allSections.slice(0, Math.max(reached, 0) + 1),
      itemsOf,
      isComplete,
      sectionCount: allSections.length,
    };
  }, [allSections, items, isComplete]);
}
