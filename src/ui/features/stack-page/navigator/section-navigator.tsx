/*
 * Draws a sketch of the stack's sections and, while open, a panel with a windowed list of them and
 * a control for adding one. Whether the panel is open follows from three states: pointer, focus
 * and drags set one of them, while a rename or a creation in progress holds the panel open after
 * the pointer has gone. Activating a row scrolls the page to that section's element. Renames,
 * removals, creation and reordering are handed to the section operations, and the highlighted line
 * and row come from the scroll position.
 */
import { dropTargetForElements } from '@atlaskit/pragmatic-drag-and-drop/element/adapter';
import { type FocusEvent, useCallback, useEffect, useRef, useState } from 'react';
import { flushSync } from 'react-dom';
import type { StackSection } from '#api/records/stack.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { defaultSectionId } from '#stack-model/sections.ts';
import { StylelessButton } from '#ui/design/button/styleless-button.tsx';
import { Plus } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { inlineVars } from '#ui/design/tokens/map-style-props.ts';
import { Tooltip } from '#ui/design/tooltip/tooltip.tsx';
import { WindowedList, type WindowedListHandle } from '#ui/design/windowed-list/windowed-list.tsx';
import { useSyncedSectionGuard } from '#ui/features/stack-sharing/entry.ts';
import {
  stackNavigatorClickEvent,
  useSectionState,
  useStackEventReporter,
} from '#ui/features/stacks/entry.ts';
import { InlineEditInput } from '../editing/inline-edit-input.tsx';
import { draggedItemsOf } from '../items/use-item-drop.ts';
import { useStackPage } from '../page/stack-page-context.ts';
import {
  longestSectionTitle,
  mostSections,
  useSectionOperations,
} from '../sections/operations/use-section-operations.ts';
import { useSectionReorderDrop } from '../sections/operations/use-section-reorder-drop.ts';
import { useVisibleSections } from '../sections/use-visible-sections.ts';
import { NavigatorSectionItem } from './navigator-section-item.tsx';
import * as styles from './section-navigator.css.ts';
import { useCurrentSection } from './use-current-section.ts';

/** Pixels. */
const rowHeight = 30;

/** Beside the sections: a sketch of them, which opens as a list that leads to each and orders them. */
export function SectionNavigator() {
  const { t } = useTranslation();
  const { stack, shareId, mayEdit } = useStackPage();
  const { sections, isComplete, sectionCount } = useVisibleSections();
  const { state } = useSectionState(shareId);
  const operations = useSectionOperations();
  const moveSection = useSectionReorderDrop();
  const guard = useSyncedSectionGuard();
  const report = useStackEventReporter(stack);
  const placeRef = useRef<HTMLElement>(null);
  const openerRef = useRef<HTMLButtonElement>(null);
  const listRef = useRef<WindowedListHandle>(null);
  const [isPointed, setIsPointed] = useState(false);
  const [renamedKey, setRenamedKey] = useState<string>();
  const [isCreating, setIsCreating] = useState(false);

  // The default section gets no row and no line in the sketch, so an index in the list does not
  // count it.
  const listed = sections.filter(({ id }) => id !== defaultSectionId);
  const current = useCurrentSection(listed.map(({ id = '' }) => id));
  // Derived rather than stored: losing the pointer must not unmount an input that is being typed
  // in, so a rename or a creation keeps the panel open by itself.
  const isOpen = isPointed || renamedKey !== undefined || isCreating;

  useEffect(() => {
    const element = placeRef.current;
    if (!element || !mayEdit) return;
    // Items can be dropped on the names of sections that are out of view.
    return dropTargetForElements({
      element,
      // A drag that carries no items is refused and so does not open the panel. This target only
      // opens and closes it; dropping here moves nothing by itself.
      canDrop: ({ source }) => draggedItemsOf(source.data).length > 0,
      onDragEnter: () => setIsPointed(true),
      onDragLeave: () => setIsPointed(false),
      onDrop: () => setIsPointed(false),
    });
  }, [mayEdit]);

  function goTo({ id = '' }: StackSection) {
    report(stackNavigatorClickEvent({ featureLine: 'stacks' }));
    // The prefix must match the one by which `useCurrentSection` finds the same elements. A
    // section that has no element in the document is passed over silently.
    document.getElementById(`section-${id}`)?.scrollIntoView({ block: 'start' });
  }

  // Removing, reordering and creating wait until the sections are complete, besides the right to
  // edit. Renaming does not depend on this and asks `canEditTitle` for its own section.
  const canChange = mayEdit && isComplete && operations.canChangeSections;
  const renderRow = useCallback(
    (section: StackSection) => {
      // The rename is tracked by this key and not by the section id, because the title operations
      // below take the key as well.
      const key = state.getSectionKeyForId(section.id ?? '');
      return (
        <NavigatorSectionItem
          section={section}
          isCurrent={section.id === current}
          isRenamed={renamedKey === key}
          onRenameChange={(isRenamed) => {
            // The rename begins only when the guard runs the callback, so the guard can hold it
            // back. Ending a rename goes round the guard, as it opens nothing.
            if (isRenamed) guard(section, () => setRenamedKey(key));
            else setRenamedKey(undefined);
          }}
          onRename={(title) => void operations.submitTitle(key, title)}
          canRename={mayEdit && operations.canEditTitle(key)}
          onRemove={canChange ? () => void operations.deleteSection(section, false) : undefined}
        />
      );
    },
    [state, current, renamedKey, operations, guard, mayEdit, canChange],
  );

  // An empty list is still drawn for somebody who may edit a stack with a share id, since the
  // first section is created from here. This return has to stay below the hooks, which must run in
  // the same order in every render.
  if (listed.length === 0 && !(mayEdit && shareId)) return null;
  // Compared with the hook's own count and not with the length of `listed`, from which the default
  // section has been filtered.
  const isFull = sectionCount >= mostSections;
  const createButton = (
    <StylelessButton
      className={styles.create}
      disabled={!canChange || isFull}
      onClick={() => setIsCreating(true)}
    >
      <UIIcon src={Plus} width={14} height={14} />
      {t('create_section')}
    </StylelessButton>
  );
  return (
    <nav
      ref={placeRef}
      aria-label={t('section')}
      className={styles.place}
      onPointerEnter={() => setIsPointed(true)}
      onPointerLeave={() => setIsPointed(false)}
      onFocus={({ target }) => target !== openerRef.current && setIsPointed(true)}
      onKeyDown={(event) => {
        // A press that something inside has already handled, or one while the panel is closed, is
        // left alone. Marking it as handled lets handlers further out that look at
        // `defaultPrevented` skip it.
        if (event.key !== 'Escape' || !isOpen || event.defaultPrevented) return;
        event.preventDefault();
        // Focus moves before the panel closes, because removing a focused element would drop the
        // keyboard to the body. It does not open the panel again, since `onFocus` ignores the
        // opener.
        openerRef.current?.focus();
        setIsPointed(false);
      }}
      onBlur={({ currentTarget, relatedTarget }: FocusEvent<HTMLElement>) => {
        // A menu may be drawn outside this element in the document, so focus that moves into any
        // menu counts as inside. When focus goes nowhere, `relatedTarget` is null and the panel
        // closes unless a rename or a creation holds it.
        const isInside =
          relatedTarget instanceof Element &&
          (currentTarget.contains(relatedTarget) || relatedTarget.closest('[role="menu"]'));
        if (!isInside) setIsPointed(false);
      }}
    >
      <div className={styles.sketch} aria-hidden="true">
        {[...listed.map(({ title }) => title), t('create_section')].map((title = '', index) => (
          <span
            key={listed[index]?.id ?? 'create'}
            className={styles.line}
            data-is-current={(listed[index] && listed[index].id === current) || undefined}
            style={inlineVars({ [styles.lineWidth]: lineWidthOf(title) })}
          />
        ))}
      </div>
      <StylelessButton
        ref={openerRef}
        className={styles.opener}
        aria-expanded={isOpen}
        onClick={() => {
          // The list exists only while the panel is open. Without the synchronous render `listRef`
          // would still be empty on the next line, and the first press would open the panel
          // without moving the keyboard into it.
          flushSync(() => setIsPointed(true));
          listRef.current?.focusRow(current ?? '');
        }}
      >
        {t('section')}
      </StylelessButton>
      {isOpen && (
        <div className={styles.panel}>
          <WindowedList
            ref={listRef}
            aria-label={t('section')}
            className={styles.list}
            style={inlineVars({ [styles.listHeight]: `${listed.length * rowHeight}px` })}
            estimatedHeight={rowHeight}
            items={listed}
            getKey={keyOf}
            renderRow={renderRow}
            onActivate={goTo}
            drag={
              canChange
                ? {
                    group: 'stack-sections',
                    // Only the first of the moved rows is used. The index is the list's own,
                    // counted among the rows of `listed`.
                    onMove: ({ items: [moved], index }) => void moveSection(moved?.id ?? '', index),
                  }
                : undefined
            }
          />
          {isCreating ? (
            <div className={styles.row}>
              <InlineEditInput
                label={t('new_section_name')}
                placeholder={t('new_section_name')}
                maxLength={longestSectionTitle}
                initialText=""
                onCancel={() => setIsCreating(false)}
                onSubmit={(title) => {
                  // The input closes at once, without waiting for the section to be created.
                  setIsCreating(false);
                  void operations.createSection({ section: { title } });
                }}
              />
            </div>
          ) : mayEdit && !isFull ? (
            createButton
          ) : (
            <Tooltip
              title={
                mayEdit
                  ? t('stack_most_sections', { most: mostSections })
                  : t('read_only_section_tooltip')
              }
            >
              <span>{createButton}</span>
            </Tooltip>
          )}
        </div>
      )}
    </nav>
  );
}

/**
 * Rows are keyed by section id, which is why the opener can hand `current` straight to `focusRow`.
 */
const keyOf = ({ id = '' }: StackSection) => id;

/** As long as the title, within reason. */
export function lineWidthOf(title: string): string {
  // Five percent for each character, held between 30 and 100: a title of 4 characters would give
  // 20 and gets 30%, one of 12 gets 60%, and one of 30 would give 150 and gets 100%. An empty
  // title gets 50%.
  return title ? `${Math.min(100, Math.max(30, 5 * title.length))}%` : '50%';
}
