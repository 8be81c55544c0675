import { t } from '#i18n/i18n.ts';
import { ConfirmationDialog } from '#ui/design/modal/confirmation-dialog.tsx';
import { hideModal, showModal } from '#ui/design/modal/show-modal.ts';

/** Before a section goes with all that is in it, which nobody could bring back. */
export function askBeforeDeletion(remove: () => void): void {
  showModal(
    <ConfirmationDialog
      isOpen
      tone="destructive"
      title={t('delete_section_with_items_title')}
      description={t('delete_section_with_items_body')}
      primaryButtonText={t('delete')}
      onPrimaryButtonClick={() => {
        hideModal();
        remove();
      }}
      secondaryButtonText={t('cancel')}
      onSecondaryButtonClick={hideModal}
    />,
  );
}
