import { type RefObject, useEffect, useLayoutEffect } from 'react';
import { useBlocker } from 'react-router';
import { t } from '#i18n/i18n.ts';
import { ConfirmationDialog } from '#ui/design/modal/confirmation-dialog.tsx';
import { hideModal, showModal } from '#ui/design/modal/show-modal.ts';
import { useStableCallback } from '#ui/thread/use-stable-callback.ts';

/**
 * Nothing that the user has written goes without a question, whether they open another page or the owner of
 * `leaveRef` puts the text away. Returns what else has to run before that.
 */
export function useKeepEdits(
  hasEdits: boolean,
  leaveRef: RefObject<((leave: () => void) => void) | null>,
): (leave: () => void) => void {
  const ask = useStableCallback((leave: () => void) => {
    if (hasEdits) askBeforeLoss(leave);
    else leave();
  });
  useLayoutEffect(() => {
    leaveRef.current = ask;
    return () => {
      leaveRef.current = null;
    };
  }, [leaveRef, ask]);

  const blocker = useBlocker(
    ({ currentLocation, nextLocation }) =>
      hasEdits && currentLocation.pathname !== nextLocation.pathname,
  );
  useEffect(() => {
    if (blocker.state === 'blocked') askBeforeLoss(blocker.proceed, blocker.reset);
  }, [blocker]);
  return ask;
}

function askBeforeLoss(leave: () => void, stay = () => {}): void {
  showModal(
    <ConfirmationDialog
      isOpen
      tone="destructive"
      title={t('control_center_settings_discard_title')}
      description={t('control_center_settings_discard_body')}
      primaryButtonText={t('control_center_settings_discard_confirm')}
      onPrimaryButtonClick={() => {
        hideModal();
        leave();
      }}
      secondaryButtonText={t('control_center_settings_discard_cancel')}
      onSecondaryButtonClick={() => {
        hideModal();
        stay();
      }}
    />,
  );
}
