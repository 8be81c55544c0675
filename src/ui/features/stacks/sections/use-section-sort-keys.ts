import { useMemo } from 'react';
import type { StackItem, StackSection } from '#api/records/stack.ts';
import { type AppendPlan, planAppendToSection } from '#stack-model/item-sort-keys.ts';
import { defaultSectionId, repairSectionSortKeys } from '#stack-model/sections.ts';
import { useSectionSortKeysEnabled } from '../use-stack-switches.ts';

export interface SectionSortKeysOptions {
  sections: readonly StackSection[] | undefined;
  /** The links of each section in their order, by its id. See `linksBySection`. */
  linkSectionMap: ReadonlyMap<string, readonly StackItem[]>;
}

export interface SectionSortKeys {
  /** Whether every section has to have a key. */
  compositeKeysEnabled: boolean;
  getSectionSortKey: (sectionId: string | undefined) => string | undefined;
  /** The sections with good keys for their order. */
  getSectionsToPersist: (sections: readonly StackSection[]) => readonly StackSection[];
  /** Makes room for new items at the end of a section. */
  prepareAppendToSection: (sectionId: string | undefined, count: number) => AppendPlan;
}

/** Where links go that are added to a stack or moved in it. */
export function useSectionSortKeys(options: SectionSortKeysOptions): SectionSortKeys {
  const { sections, linkSectionMap } = options;
  const compositeKeysEnabled = useSectionSortKeysEnabled();
  return useMemo(() => {
    const getSectionSortKey = (sectionId: string | undefined) =>
      sections?.find(({ id }) => id === (sectionId || defaultSectionId))?.sort_key || undefined;
    return {
      compositeKeysEnabled,
      getSectionSortKey,
      getSectionsToPersist: repairSectionSortKeys,
      prepareAppendToSection: (sectionId, appendCount) =>
        planAppendToSection({
          appendCount,
          sectionKey: getSectionSortKey(sectionId),
          sectionLinks: linkSectionMap.get(sectionId || defaultSectionId) ?? [],
        }),
    };
  }, [compositeKeysEnabled, sections, linkSectionMap]);
}
