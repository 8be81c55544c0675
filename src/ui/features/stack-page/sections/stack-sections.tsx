/*
 * Lays out the sections of a stack inside one `ItemBoard`, which supplies the selection and the
 * active item, and puts a drop area after each section block. Blocks report toggles, moves, view
 * changes and drops with their section's id, and the handlers here pass them on to the operations.
 * Dropped ids may belong to a suggested link instead of an item of the stack, so both ways of
 * dropping look for a suggestion first. The handlers given to the memoized blocks should stay the
 * same between renders.
 */
import { Fragment, useCallback, useEffect, useRef } from 'react';
import { flushSync } from 'react-dom';
import { defaultSectionId } from '#stack-model/sections.ts';
import { useSectionState } from '#ui/features/stacks/entry.ts';
import { found as foundItem } from '../find/find-in-stack.css.ts';
import { FindInStackBar } from '../find/find-in-stack.tsx';
import { useFindInStack } from '../find/use-find-in-stack.ts';
import { ItemBoard, type ItemBoardHandle, type ItemBoardProps } from '../items/item-board.tsx';
import { useStackItemActions } from '../items/use-stack-item-actions.ts';
import { useStackPage } from '../page/stack-page-context.ts';
import { SuggestedItemList } from '../suggestions/suggested-items.tsx';
import { findDropped, useSuggestedItems } from '../suggestions/use-suggested-items.ts';
import { useCollapsedSections } from './collapsed-sections.ts';
import { defaultSectionTitle } from './default-section-title.ts';
import { DroppableEmptySection } from './droppable-empty-section.tsx';
import { EmptiedFirstSection } from './emptied-first-section.tsx';
import { EmptyStack } from './empty-stack.tsx';
import { mostSections, useSectionOperations } from './operations/use-section-operations.ts';
import { useSectionReorderDrop } from './operations/use-section-reorder-drop.ts';
import { StackSectionBlock } from './stack-section-block.tsx';
import { useColumns } from './use-columns.ts';
import { useItemGuard } from './use-item-guard.ts';
import { useStackView } from './use-stack-view.ts';
import { useVisibleSections } from './use-visible-sections.ts';
import type { SectionView } from './views.ts';

/** The sections of the page's stack, one below the other. */
export function StackSections(actions: Pick<ItemBoardProps, 'onOpenComments' | 'onSummarize'>) {
  const { shareId, mayEdit } = useStackPage();
  const { sections, itemsOf, isComplete, sectionCount } = useVisibleSections();
  const { state } = useSectionState(shareId);
  const operations = useSectionOperations();
  const moveSection = useSectionReorderDrop();
  const { moveItems } = useStackItemActions();
  const guard = useItemGuard();
  const suggestions = useSuggestedItems();
  const { isCollapsed, setCollapsed } = useCollapsedSections();
  const view = useStackView(sections);
  const ref = useRef<HTMLDivElement>(null);
  const columns = useColumns(ref);

  const boardRef = useRef<ItemBoardHandle>(null);
  // An item in a collapsed section isn't rendered. `flushSync` puts it on the page before
  // `showItem` looks for it; a normal update would come too late.
  const find = useFindInStack(sections, itemsOf, ({ id, sectionId }) => {
    if (isCollapsed(sectionId)) flushSync(() => setCollapsed(sectionId, false));
    boardRef.current?.showItem(id);
  });

  // Lets `setView` stay the same function for the blocks and still use the view of the last
  // render.
  const latest = useRef(view);
  // Has no dependency list, so it runs after every render.
  useEffect(() => {
    latest.current = view;
  });
  const setView = useCallback(
    (sectionId: string, next: SectionView) => void latest.current.setSectionView(sectionId, next),
    [],
  );
  const dropItems = useCallback(
    (sectionId: string, itemIds: readonly string[], position: number) => {
      // The target opens at once, without waiting for the guard, so that what is dropped can be
      // seen.
      setCollapsed(sectionId, false);
      // Looked up before the guard runs, so the callback uses the link as it was when dropped.
      const suggestion = findDropped(suggestions.links, itemIds);
      guard.forMove(itemIds, sectionId, () => {
        if (suggestion) suggestions.add(suggestion, { sectionId, position });
        else void moveItems({ sectionId, itemIds, position });
      });
    },
    [moveItems, setCollapsed, guard, suggestions],
  );

  // Makes a section behind the one with the key `after`, fills it, and then opens its title for
  // editing.
  async function moveToNewSection(after: string, itemIds: readonly string[]) {
    const section = { title: defaultSectionTitle(sectionCount) };
    const created = await operations.createSection({ section, after });
    // Without a section the items stay where they are.
    if (!created) return;
    const suggestion = findDropped(suggestions.links, itemIds);
    if (suggestion) suggestions.add(suggestion, created);
    else await moveItems({ sectionId: created.sectionId, itemIds });
    // Comes last: items of the stack have been moved by then, though the adding of a suggestion is
    // not awaited. The key is used because the section may not have its final id.
    operations.beginTitleEdit(created.key);
  }

  // Creation waits until all is loaded, since `sectionCount` is compared with the limit and also
  // goes into the default title.
  const canCreate =
    mayEdit && isComplete && operations.canChangeSections && sectionCount < mostSections;
  // While a stack with a `shareId` is loading it doesn't count as empty, so the hint for empty
  // stacks doesn't flash up. A page without a `shareId` is judged at once.
  const isEmpty = isComplete || !shareId ? sections.every(({ id }) => !itemsOf(id).length) : false;
  return (
    <div ref={ref} className={find.found.length > 0 ? foundItem : undefined}>
      <FindInStackBar
        find={find}
        onClose={() => {
          find.close();
          boardRef.current?.takeKeyboard();
        }}
      />
      {mayEdit && <EmptyStack isEmpty={isEmpty && sections.length < 2} />}
      <ItemBoard {...actions} ref={boardRef} sections={sections}>
        {({ selected, activeId }) => {
          // The active item may have been removed or moved out of the visible sections.
          const isThere = sections.some(({ id }) =>
            itemsOf(id).some(({ api_file_id }) => api_file_id === activeId),
          );
          // Takes over as the active item then. If the first section is collapsed and the second
          // holds a and b, this is a.
          const first = sections.flatMap(({ id }) =>
            isCollapsed(id ?? '') ? [] : itemsOf(id).slice(0, 1),
          )[0]?.api_file_id;
          // `place` counts the first section and `index` does not, so the section at place 1 gets
          // index 0.
          return sections.map((known, place) => {
            const { id = '' } = known;
            const items = itemsOf(id);
            // The empty first section gets no block. Its drop place shows only when there is
            // another section that items could come from.
            if (id === defaultSectionId && items.length === 0) {
              const isEmptied = mayEdit && isComplete && sections.length > 1;
              return isEmptied && <EmptiedFirstSection key={id} onDropItems={dropItems} />;
            }
            // The key stays the same when a new section gets its id from the cloud. React
            // therefore keeps the block, and with it the focus and a half-typed title.
            const key = state.getSectionKeyForId(id);
            // The model may hold a section with changes not yet in the list; `known` serves when
            // it has none.
            const { section = known, titleInteraction } = state.getSectionModel(key, known);
            return (
              <Fragment key={key}>
                <StackSectionBlock
                  section={section}
                  sectionKey={key}
                  titleInteraction={titleInteraction}
                  index={id === defaultSectionId ? -1 : place - 1}
                  items={items}
                  view={view.viewOf(section)}
                  columns={columns}
                  selected={selected}
                  activeId={isThere ? activeId : first}
                  mayEdit={mayEdit}
                  isComplete={isComplete}
                  isClosed={isCollapsed(id)}
                  operations={operations}
                  onToggle={setCollapsed}
                  onViewChange={setView}
                  onMoveSection={moveSection}
                  onDropItems={dropItems}
                />
                <DroppableEmptySection
                  isLast={place === sections.length - 1}
                  canCreate={canCreate}
                  onDropItems={(itemIds) => void moveToNewSection(key, itemIds)}
                />
              </Fragment>
            );
          });
        }}
      </ItemBoard>
      <SuggestedItemList {...suggestions} />
    </div>
  );
}
