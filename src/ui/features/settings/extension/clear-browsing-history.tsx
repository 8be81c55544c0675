/*
 * Offers a button that opens a confirmation dialog and, once confirmed, removes the extension's
 * connections. Two flags drive it: isAsking holds the dialog open and isRunning puts its delete
 * button into the loading state. The outcome is told in a snackbar, which outlives the dialog, and
 * the dialog closes whether the removal worked or not.
 */
import { useState } from 'react';
import { useTranslation } from '#i18n/use-translation.ts';
import { crashReporterClient, hasCrashReporterClient } from '#runtime/errors/crash-reporter.ts';
import { ensureErrorObject } from '#runtime/errors/ensure-error-object.ts';
import { Button } from '#ui/design/button/button.tsx';
import { CircleCheck, CircleX } from '#ui/design/icons/component-glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { Modal } from '#ui/design/modal/modal.tsx';
import { showSnackbar } from '#ui/design/snackbar/show-snackbar.tsx';
import { Text } from '#ui/design/text/text.tsx';
import { removeBrowserExtensionConnections } from './remove-browser-extension-connections.ts';

/** Has the cloud forget what the browser extension has told it. */
export function ClearBrowsingHistory() {
  const { t } = useTranslation();
  const [isAsking, setIsAsking] = useState(false);
  const [isRunning, setIsRunning] = useState(false);
  // Handles its own failures, so the click handler can drop the promise.
  const clear = async () => {
    setIsRunning(true);
    try {
      // The number of connections found, all of them removed by the time this resolves. With zero
      // the dialog just closes, as there is no success to tell of.
      const count = await removeBrowserExtensionConnections();
      if (count > 0) {
        showSnackbar({
          title: t('settings_clear_history_success'),
          accessory: <UIIcon src={CircleCheck} />,
        });
      }
    } catch (error) {
      // Reporting needs a client, and there may be none. The user is told of the failure either
      // way.
      if (hasCrashReporterClient()) {
        const extra = { message: 'Failed to reset connection(s)' };
        crashReporterClient.captureException(ensureErrorObject(error), { extra });
      }
      // Batches that were done before the failure stay removed, so a further try has only the
      // remaining connections to find.
      showSnackbar({
        title: t('settings_clear_history_error'),
        accessory: <UIIcon src={CircleX} />,
        buttons: [{ label: t('reload'), onClick: () => location.reload() }],
      });
    } finally {
      // Both are reset on success and on failure, so the next opening starts with a button that
      // isn't loading.
      setIsRunning(false);
      setIsAsking(false);
    }
  };
  // Closes the dialog and no more: a removal that has begun runs on and still shows its snackbar.
  const cancel = () => setIsAsking(false);
  return (
    <>
      <Button variant="transparent" onClick={() => setIsAsking(true)}>
        {t('settings_clear_history_button')}
      </Button>
      <Modal
        open={isAsking}
        role="alertdialog"
        isCentered
        withCloseButton={t('close')}
        onRequestClose={cancel}
      >
        <Modal.Header>
          <Modal.Title size="small">{t('settings_clear_history_confirm_title')}</Modal.Title>
        </Modal.Header>
        <Modal.Body>
          <Text>{t('settings_clear_history_confirm_text')}</Text>
        </Modal.Body>
        <Modal.Footer>
          <Button variant="opacity" autoFocus onClick={cancel}>
            {t('cancel')}
          </Button>
          <Button
            variant="primary"
            tone="destructive"
            isLoading={isRunning}
            onClick={() => void clear()}
          >
            {t('delete')}
          </Button>
        </Modal.Footer>
      </Modal>
    </>
  );
}
