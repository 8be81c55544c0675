import { useMemo } from 'react';
import { sectionsOf } from '#stack-model/detail/section-list.ts';
import { sectionIdOrDefault } from '#stack-model/sections.ts';
import {
  isSyncedSection,
  type UnsyncActionType,
  useSyncedSectionGuard,
} from '#ui/features/stack-sharing/entry.ts';
import { stackDetails, useCurrentStackShareId } from '#ui/features/stacks/entry.ts';

/**
 * What each change of items by hand passes through. A section that follows a folder would take it back:
 * there the user is asked first whether that is to end.
 */
export interface ItemGuard {
  /** For a change of items where they are, or their removal. */
  forItems: (itemIds: readonly string[], type: UnsyncActionType, change: () => void) => void;
  /** For items that come into a section, and leave others. */
  forMove: (itemIds: readonly string[], sectionId: string, change: () => void) => void;
}

export function useItemGuard(): ItemGuard {
  const shareId = useCurrentStackShareId();
  const guard = useSyncedSectionGuard();
  return useMemo(() => {
    const passAll = (
      sectionIds: ReadonlySet<string>,
      type: UnsyncActionType,
      change: () => void,
    ) => {
      const sections = sectionsOf(stackDetails.getStackPreviewCacheData(shareId)?.stack) ?? [];
      const [first, ...others] = sections.filter(
        (section) => sectionIds.has(section.id ?? '') && isSyncedSection(section),
      );
      if (!first) {
        change();
        return;
      }
      const rest = new Set(others.map(({ id = '' }) => id));
      // One question after the other: each has to have gone before the next.
      const goOn = () => setTimeout(() => passAll(rest, type, change));
      guard(first, rest.size > 0 ? goOn : change, type);
    };
    const sectionsOfItems = (itemIds: readonly string[]) =>
      new Set(
        stackDetails
          .getStackPreviewCacheData(shareId)
          ?.items.filter(({ api_file_id = '' }) => itemIds.includes(api_file_id))
          .map(sectionIdOrDefault),
      );
    return {
      forItems: (itemIds, type, change) => passAll(sectionsOfItems(itemIds), type, change),
      forMove(itemIds, sectionId, change) {
        const left = sectionsOfItems(itemIds);
        const isEntering = left.size > 1 || !left.has(sectionId);
        left.delete(sectionId);
        passAll(left, 'remove', () => {
          if (isEntering) passAll(new Set([sectionId]), 'add', change);
          else change();
        });
      },
    };
  }, [shareId, guard]);
}
