/*
 * Asks before a schedule is deleted, and shows the progress and a failure in the same dialog. It
 * keeps no state: the owner opens it, runs the deletion and reports back through
 * `deleteOperation`. Since it doesn't close itself after a success, the owner has to set `open` to
 * false.
 */
import { useTranslation } from '#i18n/use-translation.ts';
import { Button } from '#ui/design/button/button.tsx';
import { Modal } from '#ui/design/modal/modal.tsx';
import { Text } from '#ui/design/text/text.tsx';
import type { ScheduleCopy } from './schedule-copy.ts';
import * as styles from './schedule-manager.css.ts';
import type { ScheduleOperationState } from './use-schedule-operations.ts';

export interface DeleteScheduleConfirmDialogProps {
  copy: Pick<
    ScheduleCopy,
    'actionError' | 'deleteButtonLabel' | 'deleteConfirmMessage' | 'deleteConfirmTitle'
  >;
  /**
   * `errorMessage` shows only together with `isError`, and then takes the place of the general
   * text in `copy`.
   */
  deleteOperation: ScheduleOperationState;
  /**
   * Only starts the deletion; nothing is awaited here, and the outcome arrives through
   * `deleteOperation`.
   */
  onDelete: () => void;
  /** Not called while the deletion is under way. */
  onRequestClose: () => void;
  open: boolean;
}

export function DeleteScheduleConfirmDialog({
  copy,
  deleteOperation: { isLoading = false, isError = false, errorMessage },
  onDelete,
  onRequestClose,
  open,
}: DeleteScheduleConfirmDialogProps) {
  const { t } = useTranslation();
  // The cancel button and the modal's own requests to close both pass through here, so neither can
  // hide a deletion whose failure would still have to be shown.
  const close = () => {
    if (!isLoading) onRequestClose();
  };
  return (
    <Modal open={open} role="alertdialog" isCentered width="small" onRequestClose={close}>
      <Modal.Header>
        <Modal.Title size="small">{t(copy.deleteConfirmTitle)}</Modal.Title>
      </Modal.Header>
      <Modal.Body>
        <Text tagName="p" size="small" color="subtle" _withMargins={false}>
          {t(copy.deleteConfirmMessage)}
        </Text>
        {isError && (
          <p role="alert" className={styles.failure}>
            {errorMessage ?? t(copy.actionError)}
          </p>
        )}
      </Modal.Body>
      <Modal.Footer>
        <Button variant="opacity" autoFocus disabled={isLoading} onClick={close}>
          {t('cancel')}
        </Button>
        <Button variant="primary" tone="destructive" isLoading={isLoading} onClick={onDelete}>
          {t(copy.deleteButtonLabel)}
        </Button>
      </Modal.Footer>
    </Modal>
  );
}
DeleteScheduleConfirmDialog.displayName = 'DeleteScheduleConfirmDialog';
