/*
 * Shows a failure as a snackbar with a button to dismiss it, and for employees another that opens
 * the details. The component switches between snackbar and modal by its own state, while open and
 * onDismiss leave the closing to the parent.
 */
import { useState } from 'react';
import { useTranslation } from '#i18n/use-translation.ts';
import { isEmployeeAccount } from '#runtime/maker-accounts.ts';
import { Button } from '#ui/design/button/button.tsx';
import { Snackbar } from '#ui/design/snackbar/snackbar.tsx';
import { useAccount } from '#ui/page/sign-in/sign-in.ts';
import { ErrorDetailsModal } from './error-details-modal.tsx';

export interface ErrorSnackbarProps {
  open: boolean;
  error: Error;
  onDismiss: () => void;
  /** Milliseconds. */
  autoDismissDuration?: number;
  /** Shown instead of the error's own message. */
  message?: string | undefined;
}

/** Something failed, and the user can go on. */
export function ErrorSnackbar({
  open,
  error,
  onDismiss,
  autoDismissDuration = 5000,
  message,
}: ErrorSnackbarProps) {
  const { t } = useTranslation();
  const isEmployee = isEmployeeAccount(useAccount());
  const [showsDetails, setShowsDetails] = useState(false);
  // Empty texts are skipped too: with an empty message and an error that says 'busy' the user
  // reads 'busy', and the translated text comes last.
  const text = message || error.message || t('error_occurred');
  // The modal replaces the snackbar, so no timeout dismisses the error while its details are being
  // read. Going back mounts a new snackbar.
  if (open && showsDetails) {
    return <ErrorDetailsModal error={error} summary={text} onBack={() => setShowsDetails(false)} />;
  }
  return (
    <Snackbar.Position>
      <Snackbar open={open} timeout={autoDismissDuration} onRequestClose={onDismiss}>
        <Snackbar.Tone tone="alert" />
        <Snackbar.Content>
          <Snackbar.Message>{text}</Snackbar.Message>
          <Snackbar.Actions>
            {isEmployee && (
              <Button variant="transparent" size="small" onClick={() => setShowsDetails(true)}>
                {t('view_details')}
              </Button>
            )}
            <Button variant="transparent" size="small" onClick={onDismiss}>
              {t('dismiss')}
            </Button>
          </Snackbar.Actions>
        </Snackbar.Content>
      </Snackbar>
    </Snackbar.Position>
  );
}
