/*
 * Shows an alert dialog that says why a file can't be edited. The caller decides when to mount it:
 * it is open from the start, and the close button, OK and other requests to close all end in
 * onClose. The sentence comes from describe, which picks a message by the reason.
 */
import { type IntlShape, useIntl } from 'react-intl';
import { Button } from '#ui/design/button/button.tsx';
import { Modal } from '#ui/design/modal/modal.tsx';
import { getFileExtension } from '../state/file-extensions.ts';
import { type EditBlockReason, editLimits } from './edit-block-reason.ts';

interface CannotEditModalProps {
  reason: EditBlockReason;
  fileName: string;
  onClose: () => void;
}

export function CannotEditModal({ reason, fileName, onClose }: CannotEditModalProps) {
  const intl = useIntl();
  return (
    <Modal
      open
      isCentered
      width="small"
      role="alertdialog"
      onRequestClose={onClose}
      withCloseButton={intl.formatMessage({ id: 'iGLFa6', defaultMessage: 'Close' })}
    >
      <Modal.Header>
        <Modal.Title size="small">
          {intl.formatMessage({ id: 'lCY+s2', defaultMessage: 'This file can’t be edited' })}
        </Modal.Title>
      </Modal.Header>
      <Modal.Body hasVerticalSpacing={false}>{describe(reason, fileName, intl)}</Modal.Body>
      <Modal.Footer>
        <Button variant="primary" onClick={onClose}>
          {intl.formatMessage({ id: '1iP6an', defaultMessage: 'OK' })}
        </Button>
      </Modal.Footer>
    </Modal>
  );
}

/**
 * There is no default case: each reason returns, so with strict null checks a new EditBlockReason
 * without a message here is a type error.
 */
function describe(reason: EditBlockReason, fileName: string, intl: IntlShape): string {
  // Part of the default messages only. Translations are found by id, so a change here doesn't
  // reach them.
  const isNew = 'Editing is a new feature and doesn’t yet support editing';
  // Placeholders such as {sizeGB} have no dollar sign on purpose: formatMessage fills them from
  // values, while ${isNew} is put in at once.
  const text = (id: string, defaultMessage: string, values = {}) =>
    intl.formatMessage({ id, defaultMessage }, values);
  switch (reason) {
    case 'tooLong':
      return text('mKX3ij', `${isNew} files over {durationMinutes} minutes.`, {
        durationMinutes: editLimits.minutes,
      });
    case 'tooBig':
      return text('Mu4jJx', `${isNew} files over {sizeGB}GB.`, { sizeGB: editLimits.gigabytes });
    case 'tooShort':
      return text('QmbeZU', 'Cannot edit files under 1 second long.');
    case 'over4k':
      return text('zyIqo8', `${isNew} videos over 4K resolution.`);
    case 'codecNotSupported':
      return text('MVmlaY', `${isNew} files of this codec.`);
    // The one reason that needs the file name: "clip.xyz" should be named as .xyz files, and the
    // dot is added here.
    case 'extensionNotSupported':
      return text('IDzGb8', `${isNew} {extension} files.`, {
        extension: `.${getFileExtension(fileName)}`,
      });
    case 'clientDeviceNotSupportedTablet':
      return text('AsW+EK', 'Editing is not supported on tablets.');
  }
}
