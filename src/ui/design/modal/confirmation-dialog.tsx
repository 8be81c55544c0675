import { type ReactNode, useId } from 'react';
import { Button } from '../button/button.tsx';
import { Text } from '../text/text.tsx';
import { Modal } from './modal.tsx';

export interface ConfirmationDialogProps {
  isOpen: boolean;
  /** The question. */
  title: ReactNode;
  /** What will happen. */
  description?: ReactNode;
  /** Named after the action: "Delete", not "OK". */
  primaryButtonText: ReactNode;
  onPrimaryButtonClick: () => void;
  secondaryButtonText: ReactNode;
  /** Also when the question is left by the Escape key or a click beside it. */
  onSecondaryButtonClick: () => void;
  /** "destructive" for what can't be taken back: the safe button has the keyboard then. */
  tone?: 'neutral' | 'destructive';
}

/** Asks whether to go on. */
export function ConfirmationDialog({
  isOpen,
  title,
  description,
  primaryButtonText,
  onPrimaryButtonClick,
  secondaryButtonText,
  onSecondaryButtonClick,
  tone = 'neutral',
}: ConfirmationDialogProps) {
  const descriptionId = useId();
  const isDestructive = tone === 'destructive';
  return (
    <Modal
      open={isOpen}
      role="alertdialog"
      aria-describedby={description ? descriptionId : undefined}
      isCentered
      width="small"
      onRequestClose={onSecondaryButtonClick}
      className="tvm-ConfirmationDialog"
    >
      <Modal.Header>
        <Modal.Title size="small">{title}</Modal.Title>
      </Modal.Header>
      {description && (
        <Modal.Body hasVerticalSpacing={false}>
          <Text id={descriptionId} tagName="p" size="small" color="subtle">
            {description}
          </Text>
        </Modal.Body>
      )}
      <Modal.Footer>
        <Button variant="opacity" autoFocus={isDestructive} onClick={onSecondaryButtonClick}>
          {secondaryButtonText}
        </Button>
        <Button
          variant="primary"
          tone={tone}
          autoFocus={!isDestructive}
          onClick={onPrimaryButtonClick}
        >
          {primaryButtonText}
        </Button>
      </Modal.Footer>
    </Modal>
  );
}
ConfirmationDialog.displayName = 'ConfirmationDialog';
