/*
 * Shows the two ways to open a dialog. In the first a component keeps the open state and passes it
 * to `Modal`; in the second a click hands a finished element to `showModal`, and no state is
 * needed.
 */
import { useState } from 'react';
import { Button } from '../button/button.tsx';
import type { Examples } from '../gallery/examples.ts';
import { Text } from '../text/text.tsx';
import { ConfirmationDialog } from './confirmation-dialog.tsx';
import { Modal } from './modal.tsx';
import { hideModal, showModal } from './show-modal.ts';

/**
 * The keys are the names of the examples, the values functions that render them.
 */
export const examples: Examples = {
  // Wrapped in a component of its own because it needs `useState`.
  Modal: () => <Confirmation />,
  'ConfirmationDialog by showModal': () => (
    <Button
      variant="outline"
      onClick={() =>
        showModal(
          <ConfirmationDialog
            isOpen
            tone="destructive"
            title="Delete this template?"
            description="This template configuration will be deleted."
            secondaryButtonText="Cancel"
            onSecondaryButtonClick={hideModal}
            primaryButtonText="Delete"
            onPrimaryButtonClick={hideModal}
          />,
        )
      }
    >
      Delete template
    </Button>
  ),
};

/**
 * The dialog doesn't close itself. The close button, a request to close and both buttons in the
 * footer all end in `close`, which sets the state. Nothing is deleted in this example.
 */
function Confirmation() {
  const [isOpen, setIsOpen] = useState(false);
  const close = () => setIsOpen(false);
  return (
    <>
      <Button variant="outline" tone="destructive" onClick={() => setIsOpen(true)}>
        Delete stack
      </Button>
      <Modal open={isOpen} onRequestClose={close} isCentered width="small" withCloseButton="Close">
        <Modal.Header>
          <Modal.Title size="small">Delete “Launch plan”?</Modal.Title>
        </Modal.Header>
        <Modal.Body>
          <Text tagName="p" size="small" color="subtle" _withMargins={false}>
            Its 14 links go with it, for everyone it is shared with. The pages themselves stay.
          </Text>
        </Modal.Body>
        <Modal.Footer>
          <Button variant="opacity" onClick={close}>
            Cancel
          </Button>
          <Button variant="primary" tone="destructive" onClick={close}>
            Delete
          </Button>
        </Modal.Footer>
      </Modal>
    </>
  );
}
