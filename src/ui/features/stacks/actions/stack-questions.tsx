/*
 * Shows the confirmation dialogs for archiving, copying and deleting, and passes each answer back
 * to the hook that owns the action. It has no state of its own: whether a dialog is open is read
 * from the hook results, and closing one means changing the state there. The three specific
 * questions only choose the wording, and `Question` turns them into one common dialog.
 */
import { useTranslation } from '#i18n/use-translation.ts';
import { ConfirmationDialog } from '#ui/design/modal/confirmation-dialog.tsx';
import type { useToggleStackArchive } from '../edits/use-toggle-stack-archive.ts';
import { useStacksListReturnPath } from '../page/stack-routes.ts';
import type { useDeleteStackConfirmation } from './delete-stack.ts';
import type { useCloneStack } from './use-clone-stack.ts';

export interface StackQuestionsProps {
  /**
   * The state before the answer: true means that the user is asked about taking the stack out of
   * the archive.
   */
  isArchived: boolean;
  archive: ReturnType<typeof useToggleStackArchive>;
  clone: ReturnType<typeof useCloneStack>;
  deletion: ReturnType<typeof useDeleteStackConfirmation>;
}

/** What a menu asks before it archives, copies or deletes the stack. */
export function StackQuestions({ isArchived, archive, clone, deletion }: StackQuestionsProps) {
  // Handed to `submit`, which navigates there before it sends the deletion; without a path the
  // user stays on the page.
  const returnPath = useStacksListReturnPath();
  return (
    <>
      <ArchiveStackQuestion
        isArchived={isArchived}
        isOpen={archive.isArchiveModalOpen}
        onCancel={() => archive.setIsArchiveModalOpen(false)}
        onConfirm={() => {
          // Closed before the change starts, so the dialog doesn't wait for the cloud.
          archive.setIsArchiveModalOpen(false);
          void archive.toggleStackArchiveStatus();
        }}
      />
      <CloneStackQuestion
        isOpen={clone.isCloneStackModalOpen}
        onCancel={() => clone.setIsCloneStackModalOpen(false)}
        onConfirm={async () => {
          // Here the dialog waits until the cloud has begun to copy, not until the copy is
          // finished. `handleCloneStack` catches a failed request and reports it itself, so the
          // dialog closes in that case too.
          await clone.handleCloneStack();
          clone.setIsCloneStackModalOpen(false);
        }}
      />
      <DeleteStackQuestion
        isOpen={deletion.stackToDelete !== undefined}
        onCancel={deletion.cancel}
        onConfirm={() => void deletion.submit(returnPath)}
      />
    </>
  );
}

/**
 * Both callbacks return void, so a dialog doesn't wait for the work that a confirmation starts.
 * Closing is up to them: nothing below changes `isOpen`.
 */
interface StackQuestionProps {
  isOpen: boolean;
  onCancel: () => void;
  onConfirm: () => void;
}

/**
 * Takes `isArchived` out of the props, so that only what `Question` knows is spread into it.
 */
function ArchiveStackQuestion({
  isArchived,
  ...others
}: StackQuestionProps & { isArchived: boolean }) {
  const { t } = useTranslation();
  return isArchived ? (
    <Question
      {...others}
      title={t('confirm_unarchive_stack_title')}
      body={t('confirm_unarchive_stack_body')}
      action={t('unarchive_stack')}
    />
  ) : (
    <Question
      {...others}
      title={t('confirm_archive_stack_title')}
      body={t('confirm_archive_stack_body')}
      action={t('archive_stack')}
    />
  );
}

function CloneStackQuestion(props: StackQuestionProps) {
  const { t } = useTranslation();
  return (
    <Question
      {...props}
      title={t('confirm_clone_stack_title')}
      body={t('confirm_clone_stack_body')}
      action={t('clone_stack')}
    />
  );
}

function DeleteStackQuestion(props: StackQuestionProps) {
  const { t } = useTranslation();
  return (
    <Question
      {...props}
      title={t('confirm_delete_stack_title')}
      body={t('confirm_delete_stack_body')}
      action={t('delete_stack')}
      tone="destructive"
    />
  );
}

/**
 * `tone` is passed on only when it is set; otherwise the prop is absent and the dialog uses its
 * own default.
 */
function Question({
  title,
  body,
  action,
  tone,
  isOpen,
  onCancel,
  onConfirm,
}: StackQuestionProps & {
  title: string;
  body: string;
  action: string;
  tone?: 'destructive';
}) {
  const { t } = useTranslation();
  return (
    <ConfirmationDialog
      isOpen={isOpen}
      title={title}
      description={body}
      primaryButtonText={action}
      onPrimaryButtonClick={onConfirm}
      secondaryButtonText={t('cancel')}
      onSecondaryButtonClick={onCancel}
      {...(tone && { tone })}
    />
  );
}
