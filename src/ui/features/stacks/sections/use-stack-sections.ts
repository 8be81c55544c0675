import { useCallback, useMemo, useSyncExternalStore } from 'react';
import type { StackSection } from '#api/records/stack.ts';
import type { StackDetail } from '#stack-model/detail/detail-entry.ts';
import { deriveVisibleSections, sectionsOf } from '#stack-model/detail/section-list.ts';
import type { SectionState } from '#stack-model/detail/section-state.ts';
import { stackDetails } from '../detail/stack-details.ts';
import { useStackDetail } from '../detail/use-stack-detail.ts';

export interface StackSections {
  /** As the page shows them, the default section first. Absent until the stack is loaded. */
  allSections?: readonly StackSection[];
  defaultSection?: StackSection | undefined;
  otherSections?: readonly StackSection[];
}

const none: StackSections = {};

/** The sections of a stack, with those that are being made and without those that are being deleted. */
export function useStackSections(shareId: string): StackSections {
  const sections = useStackDetail(shareId, sectionsOfDetail);
  const { state, version } = useSectionState(shareId);
  // biome-ignore lint/correctness/useExhaustiveDependencies: the state changes inside.
  return useMemo(() => {
    if (!sections) return none;
    const allSections = deriveVisibleSections(
      sections,
      state.activeSectionCreate,
      state.activeSectionDelete,
    );
    const [defaultSection, ...otherSections] = allSections;
    return { allSections, defaultSection, otherSections };
  }, [sections, state, version]);
}

const sectionsOfDetail = ({ stack }: StackDetail) => sectionsOf(stack);

/** The section changes of a stack that are under way. The version differs after each step of them. */
export function useSectionState(shareId: string): { state: SectionState; version: number } {
  const state = stackDetails.getSectionState(shareId);
  const subscribe = useCallback((listener: () => void) => state.subscribe(listener), [state]);
  const version = useSyncExternalStore(subscribe, () => state.version);
  return { state, version };
}
