/*
 * Frames the choices behind a tile in a dialog and reports when it is seen and how it is left. The
 * choices come in as children and take effect outside, so both buttons just report and call
 * onClose; cancelling takes nothing back.
 */
import { type ReactNode, useEffect } from 'react';
import { useAnalytics } from '#analytics/events/analytics-context.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { Button } from '#ui/design/button/button.tsx';
import { Modal } from '#ui/design/modal/modal.tsx';
import { popupModalViewEvent, setupCtaClickEvent } from '../onboarding-events.ts';
import { OnlyYouBadge } from '../steps/only-you-badge.tsx';

export interface ConnectionOptionsModalProps {
  title: string;
  description: string;
  /** The name of the dialog in events. */
  veskModal: 'browser_profile' | 'folders';
  /** In pixels. */
  width: number;
  onClose: () => void;
  /** What can be chosen. Each choice counts at once. */
  children: ReactNode;
}

/** The single things behind a tile that stands for all of them. */
export function ConnectionOptionsModal({
  title,
  description,
  veskModal,
  width,
  onClose,
  children,
}: ConnectionOptionsModalProps) {
  const { t } = useTranslation();
  const { reportQepEvent } = useAnalytics();
  // The parent mounts the dialog when it opens, so each opening counts as a view.
  useEffect(() => {
    reportQepEvent(popupModalViewEvent({ veskModal }));
  }, [reportQepEvent, veskModal]);
  // Gives back a handler, so it can be called while rendering. Closing the dialog itself counts as
  // "cancel", and "done" is sent as "close". For folders the entry point is
  // "add_connectors_folders".
  const leave = (cta: 'cancel' | 'close') => () => {
    const entryPoint = `add_connectors_${veskModal}`;
    reportQepEvent(setupCtaClickEvent({ cta, entryPoint }));
    onClose();
  };
  return (
    <Modal open isCentered width={width} onRequestClose={leave('cancel')}>
      <Modal.Header>
        <Modal.Title>{title}</Modal.Title>
        {description}
      </Modal.Header>
      <Modal.Body>
        {children}
        <OnlyYouBadge />
      </Modal.Body>
      <Modal.Footer>
        <Button variant="opacity" onClick={leave('cancel')}>
          {t('cancel')}
        </Button>
        <Button variant="primary" onClick={leave('close')}>
          {t('done')}
        </Button>
      </Modal.Footer>
    </Modal>
  );
}
