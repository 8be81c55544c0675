/*
 * Renders one section with its header, description and items, and the line that shows where a
 * dragged section would go. Two hooks watch the elements for drags, one for whole sections and one
 * for items, and results go to the caller's handlers together with the section's id. Whether the
 * section is closed is the caller's state, while the atom for the edited description is shared, so
 * one section at a time is described. The block is memoized, which helps only while the caller
 * passes the same handlers and values.
 */
import { useAtom } from 'jotai';
import { memo, useEffect, useRef } from 'react';
import type { StackSection } from '#api/records/stack.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import type { DetailItem } from '#stack-model/detail/detail-entry.ts';
import type { TitleInteraction } from '#stack-model/detail/section-state.ts';
import { defaultSectionId } from '#stack-model/sections.ts';
import { stackFieldId } from '#stack-model/stack-field.ts';
import {
  editingSectionIdAtom,
  stackCardCollapseEvent,
  stackCardExpandEvent,
  useStackEventReporter,
} from '#ui/features/stacks/entry.ts';
import { EditableText } from '../editing/editable-text.tsx';
import { useReopenLeft } from '../editing/left-texts.ts';
import { placeAt } from '../items/place-at.ts';
import { SectionItems } from '../items/section-items.tsx';
import { useItemDrop } from '../items/use-item-drop.ts';
import { useStackPage } from '../page/stack-page-context.ts';
import {
  longestSectionDescription,
  type SectionOperations,
} from './operations/use-section-operations.ts';
import { SectionHeader } from './section-header.tsx';
import { SectionHeaderMenu } from './section-header-menu.tsx';
import * as styles from './stack-section-block.css.ts';
import { useSectionDrag } from './use-section-drag.ts';
import type { SectionView } from './views.ts';

export interface StackSectionBlockProps {
  section: StackSection;
  /** Names the section, also while it has no id yet. */
  sectionKey: string;
  titleInteraction: TitleInteraction | undefined;
  /** The place among the sections that can be moved; -1 for the first section. */
  index: number;
  /**
   * In the order shown, since a drop position counts along this list.
   */
  items: readonly DetailItem[];
  view: SectionView;
  /**
   * Matters to the drop position only in the grid view.
   */
  columns: number;
  selected: ReadonlySet<string>;
  activeId: string | undefined;
  mayEdit: boolean;
  /**
   * False while the page is loading. Until then the section can't be dragged, and arriving items
   * don't open it.
   */
  isComplete: boolean;
  /**
   * What was chosen for the section. An empty section is shown as closed whatever this says.
   */
  isClosed: boolean;
  operations: SectionOperations;
  /** This handler and the next three serve all sections, and never change. */
  onToggle: (sectionId: string, isClosed: boolean) => void;
  onViewChange: (sectionId: string, view: SectionView) => void;
  /**
   * `position` counts the gaps with the section still in its old place. From index 1, a step down
   * asks for 3, behind the next section, and a step up asks for 0.
   */
  onMoveSection: (sectionId: string, position: number) => void;
  /**
   * `position` is the place among the section's items, 0 for the front.
   */
  onDropItems: (sectionId: string, itemIds: readonly string[], position: number) => void;
}

/** A section of a stack: its head, what it says of itself, and its items. */
export const StackSectionBlock = memo(function SectionBlock({
  section,
  sectionKey,
  titleInteraction,
  index,
  items,
  view,
  columns,
  selected,
  activeId,
  mayEdit,
  isComplete,
  isClosed,
  operations,
  onToggle,
  onViewChange,
  onMoveSection,
  onDropItems,
}: StackSectionBlockProps) {
  const { t } = useTranslation();
  const { id = '', title = '', description = '' } = section;
  const sectionRef = useRef<HTMLElement>(null);
  const contentRef = useRef<HTMLDivElement>(null);
  const headRef = useRef<HTMLDivElement>(null);
  const [describedId, setDescribedId] = useAtom(editingSectionIdAtom);
  // Compares the key and not the id, so the editing goes on when a new section gets its id.
  const isDescribing = describedId === sectionKey;
  const { stack, shareId } = useStackPage();
  const report = useStackEventReporter(stack);
  const isDefault = id === defaultSectionId;
  // The field is named by the id, so a section without one has no field to keep its text in.
  const describedField = id && stackFieldId(shareId, `section-description ${id}`);
  // Opens the description again if a text was left in it. No field is passed for readers or for
  // the first section, which shows no description.
  useReopenLeft(mayEdit && !isDefault ? describedField : undefined, () =>
    setDescribedId(sectionKey),
  );
  // An empty section renders no item list, even when nobody closed it.
  const isOpen = !isClosed && items.length > 0;
  useOpenForFirstItems({ itemCount: items.length, isComplete }, () => {
    if (isClosed) onToggle(id, false);
  });

  // `headRef` stays null for the first section, because only `SectionHeader` sets it.
  const edge = useSectionDrag(sectionRef, headRef, {
    sectionId: id,
    index,
    onMove: onMoveSection,
    canMove: mayEdit && isComplete && operations.canChangeSections,
  });
  // Items without an `api_file_id` drop out of `ids`, as the empty array flattens to nothing.
  const drop = useItemDrop(contentRef, {
    isDisabled: !mayEdit,
    ids: items.flatMap(({ api_file_id }) => api_file_id ?? []),
    // A closed or empty section has no list to measure, so items go to its front. The call inside
    // is to the imported function, not to this method.
    placeAt(point) {
      const list = contentRef.current?.querySelector<HTMLElement>('[data-items]');
      const grid = { count: items.length, columns: view === 'grid' ? columns : undefined };
      return list ? placeAt(list, grid, point) : { position: 0 };
    },
    onDrop: (itemIds, position) => onDropItems(id, itemIds, position),
  });

  // `data-takes-items` becomes undefined rather than false, because the style matches the
  // attribute whatever its value. It marks the section as a whole when there is no line between
  // items to show.
  return (
    <section
      ref={sectionRef}
      id={`section-${id}`}
      aria-label={isDefault ? t('default_section') : title}
      className={styles.section}
      data-testid={`Section-${title || id}`}
      data-takes-items={(drop && !drop.line) || undefined}
    >
      <div ref={contentRef}>
        {!isDefault && (
          <SectionHeader
            ref={headRef}
            section={section}
            sectionKey={sectionKey}
            titleInteraction={titleInteraction}
            mayEdit={mayEdit}
            isComplete={isComplete}
            operations={operations}
            view={view}
            itemCount={items.length}
            isClosed={!isOpen}
            onToggle={() => {
              // `isClosed` is still the state before the click, so a closed section reports that
              // it expands.
              const build = isClosed ? stackCardExpandEvent : stackCardCollapseEvent;
              report(build({ featureLine: 'stacks', veskCardType: 'stack_section' }));
              onToggle(id, !isClosed);
            }}
            onMove={(step) => onMoveSection(id, index + (step > 0 ? 2 : -1))}
            onViewChange={(next) => onViewChange(id, next)}
            onDescribe={() => setDescribedId(sectionKey)}
          />
        )}
        {isDefault && mayEdit && (
          <div className={styles.bareHead}>
            <span className={styles.tools}>
              <SectionHeaderMenu view={view} onViewChange={(next) => onViewChange(id, next)} />
            </span>
          </div>
        )}
        {!isDefault && (description || isDescribing) && (
          <div className={styles.description}>
            <EditableText
              fieldId={describedField}
              data-testid="SectionDescriptionInput"
              label={t('edit_section_summary')}
              placeholder={t('edit_section_description_placeholder')}
              maxLength={longestSectionDescription}
              mayBeEmpty
              newLineBy="Enter"
              joinsOthersChanges
              text={description}
              mayEdit={mayEdit}
              isEditing={isDescribing}
              onEditingChange={(isEditing) => setDescribedId(isEditing ? sectionKey : undefined)}
              onChange={(text) =>
                void operations.submitDescription(sectionKey, text.replace(/\n{4,}/g, '\n\n\n'))
              }
            />
          </div>
        )}
        {isOpen && (
          <SectionItems
            sectionId={id}
            title={title}
            items={items}
            view={view}
            columns={columns}
            selected={selected}
            activeId={activeId}
            mayEdit={mayEdit}
            dropLine={drop?.line}
          />
        )}
      </div>
      {edge && <div className={styles.edge} data-edge={edge} aria-hidden="true" />}
    </section>
  );
});

/** What comes into an empty section is seen, also when the section was closed at some time. */
function useOpenForFirstItems(
  now: { itemCount: number; isComplete: boolean },
  open: () => void,
): void {
  // Starts with the values of the first render, so a section that has items from the beginning is
  // not opened.
  const before = useRef(now);
  const { itemCount, isComplete } = now;
  // biome-ignore lint/correctness/useExhaustiveDependencies: only for new items.
  useEffect(() => {
    // From 0 to 1 item on a loaded page opens the section; from 0 while loading to 1 when complete
    // does not.
    const wasEmpty = before.current.isComplete && before.current.itemCount === 0;
    // Has to follow the line above, which needs the old values.
    before.current = now;
    // While the page is still loading, items only come back.
    if (wasEmpty && isComplete && itemCount > 0) open();
  }, [itemCount, isComplete]);
}
