/*
 * Builds a callback that puts one new section into the list the page shows and stores the whole
 * list through `updateStackSections`. The place is found by the id of the section before it, and
 * the sort key, where keys are in use, is made from the two neighbours at that place. The
 * analytics event goes out before the write, and promotion starts only after the write has
 * succeeded. A failed write ends here, in a snackbar and a report, so the returned promise does
 * not reject because of it.
 */
import { useCallback } from 'react';
import { useAnalytics } from '#analytics/events/analytics-context.ts';
import type { StackSection } from '#api/records/stack.ts';
import { t } from '#i18n/i18n.ts';
import { generateSectionKeyBetween } from '#stack-model/detail/section-list.ts';
import { newStackSection } from '#stack-model/sections.ts';
import { stackAnalyticsProperties } from '#stack-model/stack-analytics.ts';
import { showSnackbar } from '#ui/design/snackbar/show-snackbar.tsx';
import { reportStackFailure } from '../edits/report-failure.ts';
import { stackSectionCreateEvent } from '../events/stack-events.ts';
import { useCurrentStack, useCurrentStackShareId } from '../page/current-stack.ts';
import { useAutoPromoteSuggestedStack } from '../suggested/use-auto-promote-suggested-stack.ts';
import { useSectionSortKeysEnabled } from '../use-stack-switches.ts';
import { updateStackSections } from './update-stack-sections.ts';
import { useStackSections } from './use-stack-sections.ts';

export interface CreatedSection {
  sectionId: string;
  sectionSortKey: string | undefined;
}

/**
 * Gives what adds a section to the page's stack, after the one with the given id or at the end.
 * Answers nothing when that failed: the user has been told.
 */
export function useLegacyCreateSection(): (
  section: string | StackSection,
  afterSectionId?: string,
) => Promise<CreatedSection | undefined> {
  const stack = useCurrentStack();
  const shareId = useCurrentStackShareId();
  const { allSections } = useStackSections(shareId);
  const hasSortKeys = useSectionSortKeysEnabled();
  const promote = useAutoPromoteSuggestedStack();
  const { reportQepEvent } = useAnalytics();
  return useCallback(
    async (section, afterSectionId) => {
      const namespaceId = stack?.namespace_id;
      if (!allSections || !namespaceId) return undefined;
      const given = typeof section === 'string' ? newStackSection(section) : section;
      // The check for an id keeps a missing `afterSectionId` from matching a section that has no
      // id itself.
      const before = allSections.findIndex(({ id }) => !!id && id === afterSectionId);
      // With three sections and the first one's id, `before` is 0 and `index` is 1. An id that is
      // missing or not found gives -1, and so `index` 3, the end of the list.
      const index = before < 0 ? allSections.length : before + 1;
      // At the end of the list the second neighbour is undefined, and in an empty list both are.
      // Without sort keys the section keeps whatever key it was given.
      const created = {
        ...given,
        ...(hasSortKeys && {
          sort_key: generateSectionKeyBetween(allSections[index - 1], allSections[index]),
        }),
      };
      const event = { ...stackAnalyticsProperties(stack), featureLine: 'stacks' };
      reportQepEvent(stackSectionCreateEvent(event));
      try {
        const sections = allSections.toSpliced(index, 0, created);
        await updateStackSections({ sections, namespaceId, shareId, hasSortKeys });
      } catch (error) {
        showSnackbar({ title: t('failed_to_update_stack') });
        reportStackFailure('Failed to create stack section:', error);
        return undefined;
      }
      // Not awaited, so the caller gets the new id without waiting for the promotion.
      void promote();
      return { sectionId: created.id ?? '', sectionSortKey: created.sort_key };
    },
    [stack, shareId, allSections, hasSortKeys, promote, reportQepEvent],
  );
}
