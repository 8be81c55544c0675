import { t } from '#i18n/i18n.ts';
import { ConfirmationDialog } from '#ui/design/modal/confirmation-dialog.tsx';
import { hideModal, showModal } from '#ui/design/modal/show-modal.ts';
import type { CommentThreads } from './use-comment-threads.ts';

/** Comments go with the items that they are on: where there are some, the user is asked first. */
export function askBeforeRemoval(
  itemIds: readonly string[],
  { threadOf }: CommentThreads,
  remove: () => void,
): void {
  if (!itemIds.some(threadOf)) {
    remove();
    return;
  }
  showModal(
    <ConfirmationDialog
      isOpen
      tone="destructive"
      title={t('confirm_delete_stack_item_with_comment_title')}
      description={t('confirm_delete_stack_item_with_comment_body')}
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
