/*
 * Moves, renames and removes items of the current stack and tells the caller whether that worked.
 * Each operation hands its change to run, which takes the stack from the preview cache at that
 * moment, awaits the change and turns an error into a snackbar, a silent report and the answer
 * false. Moving first works out the edits from the cached sections and items, and sends none if
 * there are none.
 */
import { useMemo } from 'react';
import type { Stack } from '#api/records/stack.ts';
import { t } from '#i18n/i18n.ts';
import { ensureErrorObject, reportNonFatalErrorSilently } from '#runtime/errors/report.ts';
import type { DetailItem } from '#stack-model/detail/detail-entry.ts';
import { linksBySection, sectionsOf } from '#stack-model/detail/section-list.ts';
import { showSnackbar } from '#ui/design/snackbar/show-snackbar.tsx';
import {
  deleteStackItems,
  editStackItems,
  stackDetails,
  stackItemMoveEvent,
  stackItemRenameSaveEvent,
  useAutoPromoteSuggestedStack,
  useCurrentStack,
  useCurrentStackShareId,
  useStackEventReporter,
  useStacksV2Apis,
} from '#ui/features/stacks/entry.ts';
import { planItemMove } from './move-items.ts';

export interface ItemOperations {
  /**
   * Takes items to a place between those that a section shows now. Nothing is sent when the order
   * stays. Answers false when the cloud has refused: the items are back then, and the user knows.
   */
  moveItems: (move: {
    sectionId: string;
    /**
     * Their order is the order in which the items are handed to the move; ids that the cache
     * doesn't know are skipped.
     */
    itemIds: readonly string[];
    /** A place between the section's items; by default its end. */
    position?: number;
    /**
     * Goes into the usage report alone and has no effect on the move; 'drag' if left out.
     */
    method?: 'menu' | 'drag' | 'keyboard';
  }) => Promise<boolean>;
  renameItem: (itemId: string, name: string) => Promise<boolean>;
  /** Takes items out of the stack. Those that couldn't be removed come back. */
  removeItems: (itemIds: readonly string[]) => Promise<boolean>;
}

/** Changes of what is in the page's stack. They show at once. */
export function useStackItemActions(): ItemOperations {
  // Serves the reporter only. The changes take the stack from the cache, as this one may be older
  // by the time they run.
  const stack = useCurrentStack();
  const shareId = useCurrentStackShareId();
  const useV2 = useStacksV2Apis();
  const report = useStackEventReporter(stack);
  const promote = useAutoPromoteSuggestedStack();

  return useMemo(() => {
    async function run(
      change: (stack: Stack) => Promise<void>,
      failure: 'error_updating_stack_item' | 'item_remove_failed',
    ): Promise<boolean> {
      // Read at the call, so that a second change builds on what the first left in the cache.
      // Without a cached stack the answer is false and no message appears.
      const current = stackDetails.getStackPreviewCacheData(shareId)?.stack;
      if (!current) return false;
      try {
        await change(current);
      } catch (error) {
        // The next key is meant for the items.
        showSnackbar({ title: t(failure), takesFocus: false });
        reportNonFatalErrorSilently(ensureErrorObject(error), 'A change of stack items failed');
        return false;
      }
      // Runs after a success only, and the answer doesn't wait for it.
      void promote();
      return true;
    }

    return {
      async moveItems({ sectionId, itemIds, position, method = 'drag' }) {
        const detail = stackDetails.getStackPreviewCacheData(shareId);
        const sections = sectionsOf(detail?.stack) ?? [];
        const section = sections.find(({ id }) => id === sectionId);
        if (!detail || !section) return false;
        const sectionItems = linksBySection(detail.items, sections).get(sectionId) ?? [];
        const moved = itemIds.flatMap((id) => findItem(detail.items, id) ?? []);
        // The position counts the items already in the section, moved ones among them: in a
        // section of four, leaving it out gives 4, the place after the last.
        const edits = planItemMove({
          sectionId,
          sectionItems,
          moved,
          position: position ?? sectionItems.length,
          sectionKey: section.sort_key,
        });
        // Counts as success, but sends no event and doesn't promote the stack.
        if (edits.length === 0) return true;
        // One item from another section is enough: two from here and one from there are reported
        // as 'different_section'. The comparison is by object identity, so sectionItems has to
        // hold the very objects of detail.items.
        const isElsewhere = moved.some((item) => !sectionItems.includes(item));
        report(
          stackItemMoveEvent({
            featureLine: 'stacks',
            moveVeskLinkType: isElsewhere ? 'different_section' : 'same_section',
            moveVeskObjectMethod: method,
          }),
        );
        return run(
          (current) => editStackItems({ stack: current, useV2, edits }),
          'error_updating_stack_item',
        );
      },
      renameItem(itemId, name) {
        report(stackItemRenameSaveEvent({ featureLine: 'stacks' }));
        const edits = [{ api_file_id: itemId, custom_name: name }];
        return run(
          (current) => editStackItems({ stack: current, useV2, edits }),
          'error_updating_stack_item',
        );
      },
      removeItems: (itemIds) =>
        run(
          (current) => deleteStackItems({ stack: current, useV2, itemIds }),
          'item_remove_failed',
        ),
    };
  }, [shareId, useV2, report, promote]);
}

function findItem(items: readonly DetailItem[], id: string): DetailItem | undefined {
  return items.find(({ api_file_id }) => api_file_id === id);
}
