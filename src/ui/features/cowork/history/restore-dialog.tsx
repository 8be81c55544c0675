/*
 * Asks for confirmation and then sends the request to restore a session's folder to a given time.
 * Progress goes from asking to sending. If the request fails it goes on to failed, where the same
 * button sends it again; if it succeeds, the dialog asks to be closed and tells the caller.
 */
import { useState } from 'react';
import { useTranslation } from '#i18n/use-translation.ts';
import { getp } from '#mesh/services.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { Button } from '#ui/design/button/button.tsx';
import { FormHelperText } from '#ui/design/form/form-helper-text.tsx';
import { Modal } from '#ui/design/modal/modal.tsx';
import { showSnackbar } from '#ui/design/snackbar/show-snackbar.tsx';
import { Text } from '#ui/design/text/text.tsx';

const log = tagged('cowork-page');

export interface RestoreDialogProps {
  sessionId: string;
  /** The time of the state that the folder is to have again, in microseconds. */
  timestampUs: number;
  /** The name by which the user knows that state. */
  label: string;
  onRequestClose: () => void;
  /** Called when the restore has begun. */
  onRestore: () => void;
}

/** Asks before the folder is taken back to an earlier state. */
export function RestoreDialog({
  sessionId,
  timestampUs,
  label,
  onRequestClose,
  onRestore,
}: RestoreDialogProps) {
  const { t } = useTranslation();
  const [progress, setProgress] = useState<'asking' | 'sending' | 'failed'>('asking');
  const isSending = progress === 'sending';
  const close = () => {
    // The modal and the cancel button both close through here, so the dialog stays until the
    // request has settled and a failure can still be shown.
    if (!isSending) onRequestClose();
  };

  async function restore() {
    // This also takes away the alert of an earlier attempt, which shows only in the failed state.
    setProgress('sending');
    try {
      await getp('cowork-agent').versionHistoryRestore(sessionId, timestampUs);
    } catch (error) {
      log.errorLocal('Failed to restore version history', error);
      setProgress('failed');
      // Neither callback runs after a failure, so the dialog stays open for another try.
      return;
    }
    showSnackbar({ title: t('cowork_version_history_restore_submitted') });
    // Progress is still "sending" here, so the dialog relies on the caller to remove it.
    onRequestClose();
    onRestore();
  }

  return (
    <Modal open onRequestClose={close} isCentered width="small">
      <Modal.Header>
        <Modal.Title size="small">{t('cowork_version_history_restore')}</Modal.Title>
      </Modal.Header>
      <Modal.Body>
        <Text tagName="p" size="small" color="subtle" _withMargins={false}>
          {t('cowork_version_history_restore_confirmation', { selectedLabel: label })}
        </Text>
        {progress === 'failed' && (
          <FormHelperText variant="alert" role="alert">
            {t('cowork_version_history_restore_failed')}
          </FormHelperText>
        )}
      </Modal.Body>
      <Modal.Footer>
        <Button variant="opacity" disabled={isSending} onClick={close}>
          {t('cancel')}
        </Button>
        <Button variant="primary" isLoading={isSending} onClick={() => void restore()}>
          {t('cowork_version_history_restore')}
        </Button>
      </Modal.Footer>
    </Modal>
  );
}
