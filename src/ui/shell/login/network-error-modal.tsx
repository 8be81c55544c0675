import { useEffect } from 'react';
import { useTranslation } from '#i18n/use-translation.ts';
import { refreshAllFeatureValues } from '#runtime/flags/client.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { Button } from '#ui/design/button/button.tsx';
import { Modal } from '#ui/design/modal/modal.tsx';
import { Text } from '#ui/design/text/text.tsx';

const log = tagged('network-awareness');

export interface NetworkErrorModalProps {
  retry: () => void;
  secondaryButtonText?: string;
  onSecondaryButtonClick?: () => void;
}

/** There is no way to the cloud. When this goes away, there is one again. */
export function NetworkErrorModal({
  retry,
  secondaryButtonText,
  onSecondaryButtonClick,
}: NetworkErrorModalProps) {
  const { t } = useTranslation();
  useEffect(
    () => () => {
      log.debug(
        'NetworkErrorModal is getting hidden, network is back online, refreshing feature values...',
      );
      refreshAllFeatureValues().catch((error: unknown) => {
        const text = 'Failed to refresh feature values after coming back online';
        log.errorRemoteNoPii(text, error);
      });
    },
    [],
  );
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
