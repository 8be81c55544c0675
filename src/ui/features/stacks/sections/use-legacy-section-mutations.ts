/*
 * Changes, deletes and unsyncs sections of the page's stack by building a new section list and
 * handing it to `updateStackSections`, or, for the unsync, by changing only the cached stack.
 * Deleting has the most steps: hide the items, stop the folder sync, store the list without the
 * section, then delete the items. A failure up to the storing of the list undoes the hiding and
 * answers false; a later one is only logged, because the section is gone by then. The module
 * functions at the end fetch the item list again before they delete, since the page's knowledge of
 * it may be outdated.
 */
import { useMemo } from 'react';
import type { StackItem, StackSection } from '#api/records/stack.ts';
import { getp } from '#mesh/services.ts';
import { ensureErrorObject, reportLogOnlyError } from '#runtime/errors/report.ts';
import { itemsInSection } from '#stack-model/detail/detail-entry.ts';
import { withChangedSections } from '#stack-model/detail/section-list.ts';
import { isShortcutItem } from '#stack-model/stack.ts';
import { stackDetails } from '../detail/stack-details.ts';
import { reportStackFailure } from '../edits/report-failure.ts';
import { stackSectionDeleteEvent, stackSectionTitleEvent } from '../events/stack-events.ts';
import { useStackEventReporter } from '../events/use-stack-event-reporter.ts';
import { useCurrentStack, useCurrentStackShareId } from '../page/current-stack.ts';
import { useAutoPromoteSuggestedStack } from '../suggested/use-auto-promote-suggested-stack.ts';
import { useSectionSortKeysEnabled } from '../use-stack-switches.ts';
import { stopSectionFolderSync } from './stop-section-folder-sync.ts';
import { updateStackSections } from './update-stack-sections.ts';
import { useStackSections } from './use-stack-sections.ts';

type SectionTexts = Pick<StackSection, 'title' | 'description'>;

/**
 * Changes of the sections of the page's stack, for stacks whose sections can't be changed one by one.
 * They report failures themselves, and answer whether the change is stored.
 */
export function useLegacySectionMutations() {
  const stack = useCurrentStack();
  const shareId = useCurrentStackShareId();
  const { allSections } = useStackSections(shareId);
  const hasSortKeys = useSectionSortKeysEnabled();
  const report = useStackEventReporter(stack);
  const promote = useAutoPromoteSuggestedStack();

  // The functions work on the sections of one render and send the whole list built from them. They
  // are made anew when the list changes; one kept from an earlier render would write the older
  // list back.
  return useMemo(() => {
    const namespaceId = stack?.namespace_id;

    // Lets a failed write reject, so that each caller can undo and report in its own way. Both
    // callers have checked `namespaceId` before they come here.
    const send = async (sections: readonly StackSection[]) => {
      if (!namespaceId) return;
      await updateStackSections({ sections, namespaceId, shareId, hasSortKeys });
    };

    async function updateSection(sectionId: string, texts: SectionTexts): Promise<boolean> {
      const { title, description } = texts;
      const section = allSections?.find(({ id }) => id === sectionId);
      // Refuses only when both texts are missing. An empty string is a text too: no title and the
      // description '' give '', which is not null, so the description gets cleared.
      if (!namespaceId || !allSections || !section || (title ?? description) == null) return false;
      // A text that was not given keeps its old value, because its spread adds nothing.
      const changed = {
        ...section,
        ...(title != null && { title }),
        ...(description != null && { description }),
      };
      try {
        // Compares the objects and not the ids, so exactly the section found above is replaced and
        // the order stays as it was.
        await send(allSections.map((one) => (one === section ? changed : one)));
      } catch (error) {
        // Only the lengths of the texts go into the report, not what the user wrote.
        reportStackFailure('Error updating stack section', error, {
          nameLength: title?.length,
          descriptionLength: description?.length,
        });
        return false;
      }
      void promote();
      // A change of the description alone sends no event.
      if (title != null) report(stackSectionTitleEvent({ featureLine: 'stacks' }));
      return true;
    }

    /** @param itemApiFileIds of the items that go with the section; the others stay. */
    async function deleteSection(
      sectionId: string,
      { itemApiFileIds }: { itemApiFileIds?: readonly string[] } = {},
    ): Promise<boolean> {
      const section = allSections?.find(({ id }) => id === sectionId);
      if (!namespaceId || !allSections || !section) return false;
      // The items vanish from the page before any request is sent. Without `itemApiFileIds`
      // nothing is hidden, `hidden` stays undefined, and the optional calls on it below do
      // nothing.
      const hidden =
        itemApiFileIds && stackDetails.applyOptimisticItemDeletes(shareId, itemApiFileIds);
      try {
        // The sync is stopped while the section is still in the stored list. The `catch` on this
        // call alone keeps its failure from reaching the outer one, which would give up the
        // deletion.
        if (section.section_folder_sync_data?.folder_sync_enabled && stack.sharing_id) {
          await stopSectionFolderSync(stack.sharing_id, sectionId).catch(reportSyncFailure);
        }
        await send(allSections.filter((one) => one !== section));
      } catch (error) {
        hidden?.undo();
        reportStackFailure('Error deleting stack section', error);
        return false;
      }
      void promote();
      report(stackSectionDeleteEvent({ featureLine: 'stacks' }));
      // Without ids the caller wants the items kept, so no item is deleted.
      if (!itemApiFileIds) return true;
      // Comes after the list is stored, and cannot turn the answer into false: the helper catches
      // its failures and answers with an empty list. If a, b and c were hidden and a and c are
      // deleted, `undo` gets only b; after a failure it gets all three.
      const deleted = await deleteItemsOfSection(namespaceId, sectionId, itemApiFileIds);
      // The others are in another section by now.
      hidden?.undo(itemApiFileIds.filter((id) => !deleted.includes(id)));
      hidden?.confirm();
      return true;
    }

    /** The section no longer follows its folder: files that the user hid there go. */
    function optimisticallyUnsyncSection(sectionId: string): void {
      if (!allSections) return;
      // Changes the cached stack only. The request that stops the sync is not sent from here.
      stackDetails.changeStack(shareId, (shown) =>
        withChangedSections(shown, (section) =>
          section.id === sectionId
            ? { ...section, section_folder_sync_data: { folder_sync_enabled: false } }
            : section,
        ),
      );
      // Can be left unawaited because `deleteHiddenItems` catches and logs its own failures.
      if (namespaceId) void deleteHiddenItems(namespaceId, sectionId);
    }

    return {
      updateSection,
      renameSection: (sectionId: string, title: string) => updateSection(sectionId, { title }),
      updateSectionDescription: (sectionId: string, description: string) =>
        updateSection(sectionId, { description }),
      deleteSection,
      optimisticallyUnsyncSection,
    };
  }, [stack, shareId, allSections, hasSortKeys, report, promote]);
}

/** The section goes all the same. */
function reportSyncFailure(error: unknown): void {
  const message = 'Failed to stop folder sync before section deletion';
  reportLogOnlyError(ensureErrorObject(error), message, { op: 'stopFolderSyncBeforeDelete' });
}

/** Answers the ids of the items that are gone now. */
async function deleteItemsOfSection(
  namespaceId: string,
  sectionId: string,
  knownIds: readonly string[],
): Promise<readonly string[]> {
  // Somebody may have moved some elsewhere, or others here.
  const ids = await listItemIds(namespaceId, sectionId).catch((error: unknown) => {
    const message = 'Failed to refresh stack items after section deletion';
    reportLogOnlyError(ensureErrorObject(error), message, {
      op: 'listStackItemsAfterDeleteSection',
    });
    // When the list can't be fetched, the deletion goes on with the ids that the caller knew.
    return knownIds;
  });
  // Spares a request that would delete nothing. The empty answer makes the caller show all items
  // that it had hidden.
  if (ids.length === 0) return [];
  try {
    // One request for all ids, so the answer is all of them or, after a failure, none.
    await getp('stacks').deleteStackItems(namespaceId, [...ids]);
    return ids;
  } catch (error) {
    const message = 'Background item batch delete failed';
    reportLogOnlyError(ensureErrorObject(error), message, { op: 'deleteStackItemsBatch' });
    return [];
  }
}

/**
 * Fetches the items of the stack and picks those of the section here, by the id that the deleted
 * section had.
 */
async function listItemIds(namespaceId: string, sectionId: string): Promise<string[]> {
  const { items } = await getp('stacks').listStackItems(namespaceId, true);
  return idsOf(itemsInSection(items, sectionId));
}

/**
 * Takes only items marked hidden, so the visible ones of the section stay. Listing and deleting
 * share one `catch`: a failure of either is logged and goes no further.
 */
async function deleteHiddenItems(namespaceId: string, sectionId: string): Promise<void> {
  try {
    const { items } = await getp('stacks').listStackItems(namespaceId, true);
    const hidden = itemsInSection(items, sectionId).filter(({ is_hidden }) => is_hidden);
    const ids = idsOf(hidden);
    if (ids.length > 0) await getp('stacks').deleteStackItems(namespaceId, ids);
  } catch (error) {
    const message = 'Failed to list stack items before deleting hidden items';
    reportLogOnlyError(ensureErrorObject(error), message, {
      op: 'listStackItemsBeforeDeleteHidden',
    });
  }
}

/**
 * Drops items that are no shortcuts or have no file id, since the empty array adds nothing in
 * `flatMap`. The set removes repeats and keeps the first order: 'a', '', 'b', 'a' become 'a', 'b'.
 */
function idsOf(items: readonly StackItem[]): string[] {
  const ids = items.filter(isShortcutItem).flatMap(({ api_file_id }) => api_file_id || []);
  return [...new Set(ids)];
}
