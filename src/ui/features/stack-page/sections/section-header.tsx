/*
 * Renders the head of a section: its title as text, button or input, the item count, the toggle
 * and the menu. Which form the title takes follows from the title interaction passed in, so
 * opening and closing the field goes through the operations and returns as new props. Much of the
 * rest looks after the keyboard focus, because the title button disappears while its field is open
 * and the whole head goes when the section is deleted.
 */
import { type KeyboardEvent, type Ref, useRef } from 'react';
import { flushSync } from 'react-dom';
import type { StackSection } from '#api/records/stack.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import type { TitleInteraction } from '#stack-model/detail/section-state.ts';
import { stackFieldId } from '#stack-model/stack-field.ts';
import { announce } from '#ui/design/announce/announce.ts';
import { IconButton } from '#ui/design/button/icon-button.tsx';
import { StylelessButton } from '#ui/design/button/styleless-button.tsx';
import { isOnControl } from '#ui/design/element/is-on-control.ts';
import { ChevronDown } from '#ui/design/icons/component-glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { FolderSyncMenu, useSyncedSectionGuard } from '#ui/features/stack-sharing/entry.ts';
import { askBeforeDeletion } from '#ui/page/ask-before-deletion.tsx';
import { getCaretOffsetFromClick } from '../editing/caret-offset.ts';
import { text as editableText } from '../editing/inline-edit-input.css.ts';
import { InlineEditInput } from '../editing/inline-edit-input.tsx';
import { useReopenLeft } from '../editing/left-texts.ts';
import { useStackPage } from '../page/stack-page-context.ts';
import {
  longestSectionTitle,
  type SectionOperations,
} from './operations/use-section-operations.ts';
import { SectionHeaderMenu, type SectionHeaderMenuProps } from './section-header-menu.tsx';
import * as styles from './stack-section-block.css.ts';

export interface SectionHeaderProps extends Pick<SectionHeaderMenuProps, 'view' | 'onViewChange'> {
  ref: Ref<HTMLDivElement>;
  section: StackSection;
  sectionKey: string;
  /**
   * The type "editing" swaps the title for the input. Its sessionId is the input's key, so a new
   * session starts with a fresh field.
   */
  titleInteraction: TitleInteraction | undefined;
  itemCount: number;
  mayEdit: boolean;
  /** All items of the stack are loaded, so it is known what a deletion takes. */
  isComplete: boolean;
  isClosed: boolean;
  onToggle: () => void;
  /** Moves the section one place up or down. */
  onMove: (step: 1 | -1) => void;
  onDescribe: () => void;
  operations: SectionOperations;
}

/** The name of a section, how many items it has, and what can be done with it. */
export function SectionHeader({
  ref,
  section,
  sectionKey,
  titleInteraction,
  itemCount,
  mayEdit,
  isComplete,
  isClosed,
  onToggle,
  onMove,
  operations,
  view,
  onViewChange,
  onDescribe,
}: SectionHeaderProps) {
  const { t } = useTranslation();
  const { shareId } = useStackPage();
  const guard = useSyncedSectionGuard();
  // Filled only while the title button is rendered, so not during an edit and not for users who
  // may not edit.
  const titleRef = useRef<HTMLButtonElement>(null);
  // Kept in a ref because it is needed just once, when the field opens; setting it need not render
  // anything.
  const caret = useRef<number>(undefined);
  const { title = '' } = section;

  // Permission alone isn't enough: the title must also be free to change now, for example not
  // being saved.
  const canEdit = mayEdit && operations.canEditTitle(sectionKey);
  function beginEdit(caretOffset?: number) {
    // The edit starts inside the guard's callback, so it is the guard that decides whether and
    // when it runs.
    guard(section, () => {
      caret.current = caretOffset;
      operations.beginTitleEdit(sectionKey);
    });
  }
  // Without a section id there is no field id either, and useReopenLeft then gets nothing to
  // reopen.
  const fieldId = section.id && stackFieldId(shareId, `section-title ${section.id}`);
  useReopenLeft(canEdit ? fieldId : undefined, () => operations.beginTitleEdit(sectionKey), title);
  /** The keyboard goes on from the title, which has to be there for that. */
  function endEdit(isByKey: boolean, end: () => void) {
    // Renders the closed field at once, so that the title button exists and its ref is set on the
    // next line. With an ordinary batched update the ref would still be empty and the focus would
    // be lost.
    flushSync(end);
    if (isByKey) titleRef.current?.focus();
  }
  // Picks the title to focus before deleting, while the block is still in the document. It takes
  // the one after, or else the one before: of three titles, removing index 1 picks index 2, and
  // removing index 2 picks index 1. With a single title there is none, and no focus is set.
  function remove(withItems: boolean) {
    const block = titleRef.current?.closest('section');
    const titles = [...(block?.parentElement?.querySelectorAll<HTMLElement>('h2 button') ?? [])];
    const place = titles.findIndex((title) => block?.contains(title));
    const next = titles[place + 1] ?? titles[place - 1];
    void operations.deleteSection(section, withItems);
    // The keyboard was in what goes, or comes back there from the question.
    requestAnimationFrame(() => next?.focus({ preventScroll: true }));
  }
  function askToRemoveAll() {
    const question = {
      title: t('delete_section_with_items_title'),
      description: t('delete_section_with_items_body'),
    };
    askBeforeDeletion(question, () => remove(true));
  }
  function handleKeyDown(event: KeyboardEvent) {
    // Alt with the up or down arrow moves the section; other keys keep their usual effect, since
    // the default is prevented only after this check.
    if (!event.altKey || (event.key !== 'ArrowUp' && event.key !== 'ArrowDown')) return;
    event.preventDefault();
    onMove(event.key === 'ArrowUp' ? -1 : 1);
  }

  const isEditing = titleInteraction?.type === 'editing';
  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: the button in it does the same
    // biome-ignore lint/a11y/useKeyWithClickEvents: the button in it does the same
    <div
      ref={ref}
      className={styles.head}
      onClick={({ currentTarget, target }) => {
        // The whole head works as a toggle, apart from the controls in it, which handle their own
        // clicks. An empty section doesn't toggle, in line with the disabled button below.
        if (itemCount > 0 && !isOnControl(currentTarget, target)) onToggle();
      }}
    >
      <FolderSyncMenu section={section} />
      <h2 className={styles.title} data-is-edited={isEditing || undefined}>
        {isEditing ? (
          <InlineEditInput
            key={titleInteraction.sessionId}
            fieldId={fieldId}
            data-testid="SectionRenameInput"
            label={t('new_section_name')}
            placeholder={t('new_section_name')}
            maxLength={longestSectionTitle}
            initialText={titleInteraction.initialValue}
            storedText={titleInteraction.storedTitle}
            caretOffset={caret.current}
            onCancel={(isByKey) => endEdit(isByKey, () => operations.cancelTitleEdit(sectionKey))}
            onSubmit={(typed, isByKey) =>
              endEdit(isByKey, () => {
                // For an existing section, submitTitle closes the field before it first awaits, so
                // that happens within flushSync and the title button is back in time for the
                // focus.
                void operations.submitTitle(sectionKey, typed);
                announce(t('section_renamed_announcement', { sectionName: typed }));
              })
            }
          />
        ) : mayEdit ? (
          <StylelessButton
            ref={titleRef}
            className={editableText}
            aria-description={`${t('rename_section')}. ${t('section_move_instructions')}`}
            onKeyDown={handleKeyDown}
            onClick={(event) => canEdit && beginEdit(getCaretOffsetFromClick(event))}
          >
            {title}
          </StylelessButton>
        ) : (
          title
        )}
      </h2>
      {!isEditing && (
        <>
          <span className={styles.count}>{t('num_items', { count: itemCount })}</span>
          <span className={styles.tools} data-is-closed={isClosed || undefined}>
            <IconButton
              variant="borderless"
              size="small"
              aria-expanded={!isClosed}
              aria-label={isClosed ? t('expand') : t('collapse')}
              disabled={itemCount === 0}
              onClick={onToggle}
            >
              <UIIcon src={ChevronDown} className={styles.chevron} />
            </IconButton>
            {mayEdit && (
              <SectionHeaderMenu
                view={view}
                onViewChange={onViewChange}
                texts={{
                  hasDescription: Boolean(section.description),
                  isDisabled: !canEdit,
                  // Called without an offset, which also clears the caret position left by an
                  // earlier click.
                  onRename: () => beginEdit(),
                  onDescribe,
                }}
                deletion={{
                  hasItems: itemCount > 0,
                  isDisabled: !isComplete || !operations.canChangeSections,
                  // Deleting the items as well asks first; removing the section alone goes ahead
                  // at once.
                  onDelete: (withItems) => (withItems ? askToRemoveAll() : remove(false)),
                }}
              />
            )}
          </span>
        </>
      )}
    </div>
  );
}
