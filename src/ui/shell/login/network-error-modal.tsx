import { useTranslation } from '#i18n/use-translation.ts';
import { Button } from '#ui/design/button/button.tsx';
import { Modal } from '#ui/design/modal/modal.tsx';
import { Text } from '#ui/design/text/text.tsx';
import { useRefreshFlagsAtEnd } from './refresh-flags-at-end.ts';

export interface NetworkErrorModalProps {
  retry: () => void;
  secondaryButtonText?: string;
  onSecondaryButtonClick?: () => void;
}

/** There is no way to the cloud, so nobody can sign in. */
export function NetworkErrorModal({
  retry,
  secondaryButtonText,
  onSecondaryButtonClick,
}: NetworkErrorModalProps) {
  const { t } = useTranslation();
  useRefreshFlagsAtEnd();
  return (
    <Modal open>
      <Modal.Header>
        <Modal.Title>{t('network_error_title')}</Modal.Title>
      </Modal.Header>
      <Modal.Body>
        <Text>{t('network_error_message')}</Text>
      </Modal.Body>
      <Modal.Footer>
        {secondaryButtonText && onSecondaryButtonClick && (
          <Button variant="outline" onClick={onSecondaryButtonClick}>
            {secondaryButtonText}
          </Button>
        )}
        <Button variant="primary" onClick={retry}>
          {t('logging_in_try_again')}
        </Button>
      </Modal.Footer>
    </Modal>
  );
}
