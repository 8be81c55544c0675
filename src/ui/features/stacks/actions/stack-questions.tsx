import { useTranslation } from '#i18n/use-translation.ts';
import { ConfirmationDialog } from '#ui/design/modal/confirmation-dialog.tsx';

export interface StackQuestionProps {
  isOpen: boolean;
  onCancel: () => void;
  onConfirm: () => void;
}

export function ArchiveStackQuestion({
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

export function CloneStackQuestion(props: StackQuestionProps) {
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

export function DeleteStackQuestion(props: StackQuestionProps) {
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
