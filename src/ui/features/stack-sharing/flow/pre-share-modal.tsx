/*
 * Shows a small notice and leaves what follows to its caller. It is open for as long as it is
 * mounted: neither callback closes it here, so the caller has to take it away in both cases.
 * Opening the help article calls neither of them, and the notice stays.
 */
import { useTranslation } from '#i18n/use-translation.ts';
import { openExternalUrl } from '#runtime/service-clients/open-external-url.ts';
import { Button } from '#ui/design/button/button.tsx';
import { Modal } from '#ui/design/modal/modal.tsx';
import { Text } from '#ui/design/text/text.tsx';
import { stacksArticleUrl } from '../dialog/help-articles.ts';

export interface PreShareModalProps {
  /**
   * Runs on the primary button, which has the focus from the start.
   */
  onContinue: () => void;
  onClose: () => void;
}

/** What others will see, told once before the user's first sharing. */
export function PreShareModal({ onContinue, onClose }: PreShareModalProps) {
  const { t } = useTranslation();
  return (
    <Modal open isCentered width="small" withCloseButton={t('close')} onRequestClose={onClose}>
      <Modal.Header>
        <Modal.Title size="small">{t('stacks_pre_share_modal_title')}</Modal.Title>
      </Modal.Header>
      <Modal.Body>
        <Text color="subtle">{t('stacks_pre_share_modal_description')}</Text>
      </Modal.Body>
      <Modal.Footer>
        <Button variant="opacity" onClick={() => openExternalUrl(stacksArticleUrl())}>
          {t('learn_more')}
        </Button>
        <Button variant="primary" autoFocus onClick={onContinue}>
          {t('continue')}
        </Button>
      </Modal.Footer>
    </Modal>
  );
}
