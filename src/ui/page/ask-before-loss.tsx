import { useEffect } from 'react';
import { type Location, useBlocker } from 'react-router';
import { t } from '#i18n/i18n.ts';
import { ConfirmationDialog } from '#ui/design/modal/confirmation-dialog.tsx';
import { hideModal, showModal } from '#ui/design/modal/show-modal.ts';

export interface LossQuestionProps {
  isOpen?: boolean;
  onLeave: () => void;
  onStay: () => void;
}

/** Whether what the user has written and not saved may go. */
export function LossQuestion({ isOpen = true, onLeave, onStay }: LossQuestionProps) {
  return (
    <ConfirmationDialog
      isOpen={isOpen}
      tone="destructive"
      title={t('control_center_settings_discard_title')}
      description={t('control_center_settings_discard_body')}
      primaryButtonText={t('control_center_settings_discard_confirm')}
      onPrimaryButtonClick={onLeave}
      secondaryButtonText={t('control_center_settings_discard_cancel')}
      onSecondaryButtonClick={onStay}
    />
  );
}

/** Asks in a dialog of its own whether what isn't saved may go. */
export function askBeforeLoss(leave: () => void, stay = () => {}): void {
  const hideAnd = (goOn: () => void) => () => {
    hideModal();
    goOn();
  };
  showModal(<LossQuestion onLeave={hideAnd(leave)} onStay={hideAnd(stay)} />);
}

/**
 * Asks when the user opens another page.
 *
 * @param pageOf what tells one page from the next, by default its path. Where it stays the same, nothing is lost.
 */
export function useAskBeforeLeaving(
  hasEdits: () => boolean,
  pageOf: (location: Location) => string = ({ pathname }) => pathname,
): void {
  const blocker = useBlocker(
    ({ currentLocation, nextLocation }) =>
      pageOf(currentLocation) !== pageOf(nextLocation) && hasEdits(),
  );
  useEffect(() => {
    if (blocker.state === 'blocked') askBeforeLoss(blocker.proceed, blocker.reset);
  }, [blocker]);
}
