/*
 * Shows a failed save as an alert with a single button. The title and the message are both chosen
 * by the errorType that SaveError derived from the reason; closing only calls onClose, and the
 * caller has to drop the error.
 */
import { useIntl } from 'react-intl';
import { Button } from '#ui/design/button/button.tsx';
import { Modal } from '#ui/design/modal/modal.tsx';
import type { SaveError } from './save-edit.tsx';

/** Why an edit wasn't saved. It's still there, and can be saved again. */
export function SaveErrorModal({ error, onClose }: { error: SaveError; onClose: () => void }) {
  const intl = useIntl();
  // Only a running job gets a title of its own, since there the file can't be edited for now. A
  // full account shares the general title and differs in its message.
  const isBusy = error.errorType === 'ON_GOING_EDITING_JOB';
  const title = isBusy
    ? { id: 'xWHPTJ', defaultMessage: 'File can’t be edited' }
    : { id: 'CaZjc7', defaultMessage: 'Can’t save the changes' };
  return (
    <Modal open isCentered width="small" role="alertdialog" onRequestClose={onClose}>
      <Modal.Header>
        <Modal.Title size="small">{intl.formatMessage(title)}</Modal.Title>
      </Modal.Header>
      <Modal.Body hasVerticalSpacing={false}>{intl.formatMessage(messageOf(error))}</Modal.Body>
      <Modal.Footer>
        <Button variant="primary" onClick={onClose}>
          {intl.formatMessage({ id: 'cTSpdH', defaultMessage: 'OK' })}
        </Button>
      </Modal.Footer>
    </Modal>
  );
}

function messageOf({ errorType }: SaveError): { id: string; defaultMessage: string } {
  switch (errorType) {
    case 'OVER_QUOTA':
      return {
        id: 'LEFl8j',
        defaultMessage:
          'Your Havlund is full. To save changes to this file, free up some space by removing files, or upgrade to add more storage to your Havlund.',
      };
    case 'ON_GOING_EDITING_JOB':
      return {
        id: '++M0jL',
        defaultMessage: 'File cannot be edited until the last edit operation is completed.',
      };
    // Also taken when errorType is undefined, as for a SaveError with the reason "unknown".
    default:
      return {
        id: 'RAPd9z',
        defaultMessage:
          'Something went wrong and we weren’t able to save the changes to this file.',
      };
  }
}
