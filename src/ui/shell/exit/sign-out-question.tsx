import { t } from '#i18n/i18n.ts';
import { getp } from '#mesh/services.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { ConfirmationDialog } from '#ui/design/modal/confirmation-dialog.tsx';
import { hideModal, showModal } from '#ui/design/modal/show-modal.ts';

const log = tagged('sign-out');

/** Brings to the cloud what would end with the sign-in. Tells how many changes it hasn't taken. */
export async function sendUnsentChanges(): Promise<number> {
  const counts = await Promise.all(
    (['compose', 'conversation', 'stacks', 'comments2'] as const).map(send),
  );
  // What the cloud refuses only now is among them.
  const refusedCount = await send('stack-refused-texts');
  return counts.reduce((sum, count) => sum + count, refusedCount);
}

async function send(
  name: 'compose' | 'conversation' | 'stacks' | 'comments2' | 'stack-refused-texts',
): Promise<number> {
  try {
    return await getp(name).sendUnsent();
  } catch (error) {
    // Who can't use the application any more must still get out of it.
    log.errorRemoteNoPii('Unsent changes could not be counted', error);
    return 0;
  }
}

/** Whether the user goes although so many changes are lost then. */
export function askToLoseChanges(count: number): Promise<boolean> {
  return new Promise((resolve) => {
    const answer = (isLeaving: boolean) => {
      hideModal();
      resolve(isLeaving);
    };
    showModal(
      <ConfirmationDialog
        isOpen
        tone="destructive"
        title={t('sign_out_unsent_title')}
        description={t('sign_out_unsent_body', { count })}
        primaryButtonText={t('sign_out_unsent_confirm')}
        onPrimaryButtonClick={() => answer(true)}
        secondaryButtonText={t('cancel')}
        onSecondaryButtonClick={() => answer(false)}
      />,
    );
  });
}
