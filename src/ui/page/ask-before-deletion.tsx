import { t } from '#i18n/i18n.ts';
import { ConfirmationDialog } from '#ui/design/modal/confirmation-dialog.tsx';
import { hideModal, showModal } from '#ui/design/modal/show-modal.ts';

export interface DeletionQuestion {
  title: string;
  /** Says what is deleted along with it. */
  description: string;
  /** Closes the question, or brings back the dialog whose place it has taken. */
  onAnswered?: () => void;
}

/** For what nobody could bring back. */
export function askBeforeDeletion(
  { title, description, onAnswered = hideModal }: DeletionQuestion,
  remove: () => void,
): void {
  showModal(
    <ConfirmationDialog
      isOpen
      tone="destructive"
      title={title}
      description={description}
      primaryButtonText={t('delete')}
      onPrimaryButtonClick={() => {
        onAnswered();
        remove();
      }}
      secondaryButtonText={t('cancel')}
      onSecondaryButtonClick={onAnswered}
    />,
  );
}
