/*
 * Draws the dialog for an error that stops the application, and passes the user's answer to the
 * caller. The caller decides by `open` whether it shows; the component itself remembers just
 * whether the details are in view. Employees get a further button that puts `ErrorDetailsModal` in
 * its place, and going back from there returns to this dialog.
 */
import { useState } from 'react';
import { useTranslation } from '#i18n/use-translation.ts';
import { isEmployeeAccount } from '#runtime/maker-accounts.ts';
import { Button } from '#ui/design/button/button.tsx';
import { Modal } from '#ui/design/modal/modal.tsx';
import { Text } from '#ui/design/text/text.tsx';
import { useAccount } from '#ui/page/sign-in/sign-in.ts';
import { ErrorDetailsModal } from './error-details-modal.tsx';

export interface FatalErrorModalProps {
  open: boolean;
  error: Error;
  restartLabel: string;
  onRestart: () => void;
  onIgnore: () => void;
  /**
   * Left undefined, the title and the description fall back to translated defaults. An empty
   * string counts as given and is shown as it is.
   */
  title?: string | undefined;
  description?: string | undefined;
}

/** The application can't go on as it is. Only an answer closes this. */
export function FatalErrorModal({
  open,
  error,
  restartLabel,
  onRestart,
  onIgnore,
  title,
  description,
}: FatalErrorModalProps) {
  const { t } = useTranslation();
  const isEmployee = isEmployeeAccount(useAccount());
  const [showsDetails, setShowsDetails] = useState(false);
  // `open` is asked too, because `showsDetails` isn't reset when the caller closes the dialog:
  // without it the details would stay on the screen.
  if (open && showsDetails) {
    return (
      <ErrorDetailsModal
        error={error}
        summary={error.message}
        onBack={() => setShowsDetails(false)}
      />
    );
  }
  return (
    <Modal open={open}>
      <Modal.Header>
        <Modal.Title>{title ?? t('fatal_error_modal_default_title')}</Modal.Title>
        <Text color="subtle">{description ?? t('fatal_error_modal_default_description')}</Text>
      </Modal.Header>
      <Modal.Body>
        <Text size="small" color="subtle">
          {error.message}
        </Text>
      </Modal.Body>
      <Modal.Footer>
        {isEmployee && (
          <Button variant="transparent" onClick={() => setShowsDetails(true)}>
            {t('view_details')}
          </Button>
        )}
        <Button variant="outline" onClick={onIgnore}>
          {t('error_ignore')}
        </Button>
        <Button variant="primary" onClick={onRestart}>
          {restartLabel}
        </Button>
      </Modal.Footer>
    </Modal>
  );
}
