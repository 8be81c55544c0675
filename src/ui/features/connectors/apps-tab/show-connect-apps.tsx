/*
 * Opens the tab with all apps in a modal dialog; the tab's code is loaded through a dynamic
 * import, so callers of showConnectApps don't pull it in, and closing goes through the shared
 * hideModal.
 */
import { useTranslation } from '#i18n/use-translation.ts';
import { Modal } from '#ui/design/modal/modal.tsx';
import { hideModal, showModal } from '#ui/design/modal/show-modal.ts';
import { latePart } from '#ui/page/late-part.tsx';

const AppsTab = latePart(async () => (await import('./tab.tsx')).Tab);

/** Lets the user connect apps without leaving what they are doing. */
export function showConnectApps(): void {
  showModal(<ConnectAppsDialog />);
}

function ConnectAppsDialog() {
  const { t } = useTranslation();
  return (
    <Modal open width={720} withCloseButton={t('close')} onRequestClose={hideModal}>
      <Modal.Header>
        <Modal.Title>{t('add_apps')}</Modal.Title>
      </Modal.Header>
      <Modal.Body>
        <AppsTab />
      </Modal.Body>
    </Modal>
  );
}
