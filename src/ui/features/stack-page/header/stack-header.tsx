/*
 * Puts together the head of a stack page: cover, icon, name, archived badge and description. Name
 * and description each have an editor that holds its own editing state, reports when editing
 * starts or is cancelled, and sends the typed text to an update hook. Both read the stack from the
 * page context, so the header passes down only what concerns a new stack. The title also hands the
 * keyboard over when one page gives way to another.
 */
import { type RefObject, useLayoutEffect, useState } from 'react';
import { redactRecordingClassName } from '#i18n/text-classes.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { stackFieldId } from '#stack-model/stack-field.ts';
import { IconButton } from '#ui/design/button/icon-button.tsx';
import { joinClasses } from '#ui/design/element/join-classes.ts';
import { Edit } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { useIsNotNewToYouDocumentsStack } from '#ui/features/stack-sharing/entry.ts';
import {
  ArchivedBadge,
  longestStackDescription,
  longestStackName,
  stackDescriptionEditCancelEvent,
  stackDescriptionEditStartEvent,
  stackTitleEditCancelEvent,
  stackTitleEditStartEvent,
  useStackEventReporter,
  useUpdateStackDescription,
  useUpdateStackName,
} from '#ui/features/stacks/entry.ts';
import { EditableText } from '../editing/editable-text.tsx';
import { useReopenLeft } from '../editing/left-texts.ts';
import { noteKeyboard, takeKeyboard } from '../page/next-page.ts';
import { column } from '../page/stack-detail-page.css.ts';
import { useStackPage } from '../page/stack-page-context.ts';
import { StackCover } from './cover.tsx';
import { StackIconPickerPopover } from './icon-editor.tsx';
import { StackDescriptionSuggestionPopover } from './stack-description-suggestion-popover.tsx';
import * as styles from './stack-header.css.ts';

export interface StackHeaderProps {
  /**
   * Belongs to the caller, which can reach the heading through it. Here it also tells where the
   * keyboard is to go.
   */
  titleRef: RefObject<HTMLHeadingElement | null>;
  /** What a new stack may be called. */
  suggestedName?: string | undefined;
}

/** What a stack is: its cover, sign, name and description. A new one exists once it has a name. */
export function StackHeader({ titleRef, suggestedName = '' }: StackHeaderProps) {
  const { stack, edited } = useStackPage();
  // Either id is enough to count as existing. With no stack at all both are missing, so that
  // counts as new too.
  const isNew = !stack?.namespace_id && !stack?.sharing_id;
  const hasDescription = useIsNotNewToYouDocumentsStack(stack?.sharing_id);
  return (
    <header>
      <StackCover />
      <div className={column}>
        <StackIconPickerPopover edited={edited} />
        <StackTitleEditor titleRef={titleRef} isNew={isNew} suggestedName={suggestedName} />
        {stack && <ArchivedBadge stack={stack} className={styles.archived} />}
        {hasDescription && <StackDescriptionEditor />}
      </div>
    </header>
  );
}

function StackTitleEditor({
  titleRef,
  isNew,
  suggestedName,
}: Required<Omit<StackHeaderProps, 'suggestedName'>> & { isNew: boolean; suggestedName: string }) {
  const { t } = useTranslation();
  const { stack, shareId, mayEdit, edited } = useStackPage();
  // An empty string stands for a missing name, so the checks below treat both alike.
  const name = stack?.stack_data?.name ?? '';
  const updateName = useUpdateStackName({ ...edited, canEdit: mayEdit });
  const report = useStackEventReporter(stack);
  // A new stack opens with its name field ready to type in. This is only the starting value: when
  // isNew turns false later, an open field stays open.
  const [isEditing, setIsEditing] = useState(isNew);
  const fieldId = stackFieldId(shareId, 'title');
  // The id is left out for a new stack, whose field is open from the start, and for a user who may
  // not edit.
  useReopenLeft(mayEdit && !isNew ? fieldId : undefined, () => setIsEditing(true), name);
  useKeepKeyboard(titleRef);
  // The suggestion fills the field only while a new stack has no name. As soon as there is one,
  // that name is shown, even if the stack still counts as new.
  const isFirst = isNew && !name;
  return (
    <h1
      ref={titleRef}
      className={joinClasses(styles.title, redactRecordingClassName)}
      data-is-empty={(!name && !isEditing) || undefined}
    >
      <EditableText
        fieldId={fieldId}
        text={isFirst ? suggestedName : name}
        label={t('edit_stack_title')}
        placeholder={t('stack_title_placeholder')}
        maxLength={longestStackName}
        newLineBy="Shift+Enter"
        // Without a name it gets the usual one. Who only looks at the page of a new stack makes none.
        mayBeEmpty={!isNew}
        mayEdit={mayEdit}
        isEditing={isEditing}
        onEditingChange={(next, isCancelled) => {
          setIsEditing(next);
          // A field that closes with its text kept reports neither event here, since next and
          // isCancelled are both false then.
          if (next) report(stackTitleEditStartEvent({ featureLine: 'stacks' }));
          if (isCancelled) report(stackTitleEditCancelEvent({ featureLine: 'stacks' }));
        }}
        isNewText={isFirst}
        onChange={(typed) => void updateName(typed)}
      >
        <span className={styles.name}>
          {name || (stack ? t('untitled_stack') : t('stack_title_placeholder'))}
        </span>
      </EditableText>
    </h1>
  );
}

/** The page of a stack that is being made gives way to the next one wherever the user is on it. */
function useKeepKeyboard(titleRef: RefObject<HTMLElement | null>): void {
  const { shareId } = useStackPage();
  // A layout effect, because its cleanup runs while the old page is still in the document. After a
  // normal effect the focused element could be gone already, and with it the place to note.
  useLayoutEffect(() => {
    // Held in a variable for the cleanup, as the ref may be empty or point to another element by
    // then.
    const title = titleRef.current;
    takeKeyboard(shareId, title);
    return () => noteKeyboard(title?.closest('main') ?? null);
  }, [titleRef, shareId]);
}

function StackDescriptionEditor() {
  const { t } = useTranslation();
  const { stack, shareId, mayEdit, edited } = useStackPage();
  // The suggestion popover uses this too and waits for the result. Only an exact false counts as a
  // failure there, so undefined passes as a success.
  const updateDescription = useUpdateStackDescription({ ...edited, canEdit: mayEdit });
  const report = useStackEventReporter(stack);
  const [isEditing, setIsEditing] = useState(false);
  const fieldId = stackFieldId(shareId, 'description');
  useReopenLeft(mayEdit ? fieldId : undefined, () => setIsEditing(true));
  const description = stack?.stack_data?.description ?? '';
  // Somebody who may only look gets no placeholder for a missing description. A field that is open
  // stays, even if the right to edit goes away meanwhile. The check stands after the hooks, which
  // have to run in each render.
  if (!description && !mayEdit && !isEditing) return null;
  // The default lets the pencil button open the field with one argument, so it reports the start
  // like the field itself does.
  const change = (next: boolean, isCancelled = false) => {
    setIsEditing(next);
    if (next) report(stackDescriptionEditStartEvent({ featureLine: 'stacks' }));
    if (isCancelled) report(stackDescriptionEditCancelEvent({ featureLine: 'stacks' }));
  };
  return (
    <div className={styles.description}>
      <EditableText
        fieldId={fieldId}
        text={description}
        label={t('edit_stack_description')}
        placeholder={t('stack_description_placeholder')}
        maxLength={longestStackDescription}
        newLineBy="Shift+Enter"
        mayBeEmpty
        mayEdit={mayEdit}
        isEditing={isEditing}
        onEditingChange={change}
        joinsOthersChanges
        onChange={(typed) => void updateDescription(typed)}
      >
        {description || t('stack_description_placeholder')}
      </EditableText>
      {mayEdit && !isEditing && (
        <span className={styles.tools}>
          <StackDescriptionSuggestionPopover
            onAccept={async (text) => (await updateDescription(text)) !== false}
          />
          <IconButton
            variant="borderless"
            size="small"
            iconSize={14}
            aria-label={t('edit_stack_description')}
            onClick={() => change(true)}
          >
            <UIIcon src={Edit} />
          </IconButton>
        </span>
      )}
    </div>
  );
}
