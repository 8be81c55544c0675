import { useTranslation } from '#i18n/use-translation.ts';
import { ConfirmationDialog } from '#ui/design/modal/confirmation-dialog.tsx';

export interface DisconnectDialogProps {
  isOpen: boolean;
  appName: string;
  /** The user's account at the app, where it has an address. */
  userEmail?: string | null | undefined;
  /** What is about to be done. */
  action: string;
  onDisconnect: () => void;
  onClose: () => void;
}

/** Asks before a connection goes. */
export function DisconnectDialog({
  isOpen,
  appName,
  userEmail,
  action,
  onDisconnect,
  onClose,
}: DisconnectDialogProps) {
  const { t } = useTranslation();
  return (
    <ConfirmationDialog
      isOpen={isOpen}
      title={t('disconnect_title', { serviceName: appName })}
      description={
        userEmail
          ? t('disconnect_modal_text', { serviceName: appName, userEmail })
          : t('disconnect_modal_text_without_email', { serviceName: appName })
      }
      primaryButtonText={action}
      onPrimaryButtonClick={() => {
        onClose();
        onDisconnect();
      }}
      secondaryButtonText={t('disconnect_cancel')}
      onSecondaryButtonClick={onClose}
    />
  );
}
