/*
 * Provides the links that could be added to the page's stack, and the function that adds one.
 * Suggestions whose url is in the stack already are left out. `add` first passes the step for
 * shared stacks, then plans sort keys as if a placeholder were moved into the section, and sends
 * the link together with the changed keys of other items. For dragging, a suggestion is turned
 * into a prefixed url, by which it is found again after the drop.
 */
import { useCallback, useMemo } from 'react';
import { linksBySection, sectionsOf } from '#stack-model/detail/section-list.ts';
import { defaultSectionId } from '#stack-model/sections.ts';
import type { ContentSuggestionLink } from '#stack-model/stack-summaries.ts';
import { isTemporaryId } from '#stack-model/temporary-ids.ts';
import { addToStack, noteAddedItems } from '#ui/features/stack-adding/entry.ts';
import {
  useBeforeAddToSharedStackStep,
  useStackContentSuggestions,
} from '#ui/features/stack-sharing/entry.ts';
import {
  stackDetails,
  stackLinkAddEvent,
  useAutoPromoteSuggestedStack,
  useStackEventReporter,
  useStacksV2Apis,
} from '#ui/features/stacks/entry.ts';
import { planItemMove } from '../items/move-items.ts';
import { useStackPage } from '../page/stack-page-context.ts';
import { useVisibleSections } from '../sections/use-visible-sections.ts';

export interface SuggestedItems {
  /** Links that aren't in the stack yet, the best first. */
  links: readonly ContentSuggestionLink[];
  /** Puts one into the stack: at the end of the default section unless a place is given. */
  add: (link: ContentSuggestionLink, place?: { sectionId: string; position?: number }) => void;
}

/** Stands for the new item while its place is planned. */
const newcomer = 'suggested';

/**
 * One shared array, so that the memos below don't run again on each render while there is no data.
 */
const none: readonly ContentSuggestionLink[] = [];

/** What else would fit into the page's stack, for those who may add it. */
export function useSuggestedItems(): SuggestedItems {
  const { stack, shareId, mayEdit } = useStackPage();
  const { isComplete, sections, itemsOf } = useVisibleSections();
  // Waits for all items: with only some of them loaded, links that are in the stack would be
  // suggested.
  const isEnabled = mayEdit && isComplete && Boolean(stack?.namespace_id);
  const { data = none } = useStackContentSuggestions({ isEnabled });
  const useV2 = useStacksV2Apis();
  const beforeAdding = useBeforeAddToSharedStackStep();
  const promote = useAutoPromoteSuggestedStack();
  const report = useStackEventReporter(stack);

  const links = useMemo(() => {
    if (!isEnabled) return none;
    const known = new Set(sections.flatMap(({ id }) => itemsOf(id).map(({ url }) => url)));
    return data.filter(({ url }) => url !== '' && !known.has(url));
  }, [isEnabled, data, sections, itemsOf]);

  const add: SuggestedItems['add'] = useCallback(
    (link, { sectionId, position } = { sectionId: defaultSectionId }) =>
      void beforeAdding(async () => {
        // Read only when the step before lets the change through, since the stack may be another
        // one than at the last render.
        const detail = stackDetails.getStackPreviewCacheData(shareId);
        if (!detail?.stack) return;
        const all = sectionsOf(detail.stack) ?? [];
        const sectionItems = linksBySection(detail.items, all).get(sectionId) ?? [];
        // The placeholder has no sort key, and the plan gives it one. Without a given place, the
        // position is the number of items: after three items, that is 3.
        const edits = planItemMove({
          sectionId,
          sectionItems,
          moved: [{ '.tag': 'shortcut', api_file_id: newcomer }],
          position: position ?? sectionItems.length,
          sectionKey: all.find(({ id }) => id === sectionId)?.sort_key,
        });
        const keys = edits.map(({ api_file_id, sort_key = '' }) => ({ api_file_id, sort_key }));
        const isNew = (edit: { api_file_id: string }) => edit.api_file_id === newcomer;
        const { url, title, itemIdHash, predictionIdHash, veskRequestId } = link;
        // The plan is split by id: the placeholder's key goes into the new link, and the other
        // keys go along as repairs, without those of items that still have a temporary id.
        const { itemsAdded } = await addToStack({
          stack: detail.stack,
          useV2,
          repairOp: 'addSuggestedItem',
          links: keys.filter(isNew).map(({ sort_key }) => ({
            url,
            metadata_title: title,
            section_id: sectionId,
            sort_key,
          })),
          keyRepairs: keys
            .filter((edit) => !isNew(edit) && !isTemporaryId(edit.api_file_id))
            .map((edit) => ({ '.tag': 'shortcut', ...edit })),
        });
        // When nothing was added, there is nothing to promote or report.
        if (itemsAdded === 0) return;
        void promote();
        // The stack size is that of `detail`, which was read before the link was added.
        report(
          stackLinkAddEvent({
            featureLine: 'content_suggestions',
            itemIdHash,
            predictionIdHash,
            veskRequestId,
            numberOfLinks: 1,
            stackSize: detail.items.length,
            stackSectionId: sectionId,
          }),
        );
        noteAddedItems();
      }),
    [shareId, useV2, beforeAdding, promote, report],
  );
  // The object stays the same until the links or `add` change, so other hooks can depend on it.
  return useMemo(() => ({ links, add }), [links, add]);
}

/**
 * Tells a suggestion apart from the id of an item in the same list.
 */
const prefix = 'suggested:';

/** What stands for a suggestion among the ids of dragged items. */
export function draggedSuggestion({ url }: ContentSuggestionLink): string {
  return `${prefix}${url}`;
}

/** The suggestion that was dropped, if it wasn't an item. */
export function findDropped(
  links: readonly ContentSuggestionLink[],
  itemIds: readonly string[],
): ContentSuggestionLink | undefined {
  // Builds the id of each link again instead of taking the dropped one apart. When only items were
  // dragged, no link fits and the result is `undefined`.
  return links.find((link) => itemIds.includes(draggedSuggestion(link)));
}
