import { t } from '#i18n/i18n.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { showSnackbar } from '#ui/design/snackbar/show-snackbar.tsx';

const log = tagged('chat-assistant');

/** Why a message can't be sent, in the user's words, where another try wouldn't help. */
export class CannotBeSentError extends Error {}

/**
 * Sends a message for the user. One that doesn't leave is kept for another try; unless the user has stopped it
 * themselves, they hear of that.
 *
 * @param keep puts the text back into its field.
 */
export async function sendOrKeep(send: () => void | Promise<void>, keep: () => void) {
  try {
    await send();
  } catch (error) {
    keep();
    if (error instanceof DOMException && error.name === 'AbortError') return;
    log.errorRemoteNoPii('A message could not be sent', error);
    const isFinal = error instanceof CannotBeSentError;
    showSnackbar({ title: isFinal ? error.message : t('compose_chat_error_no_connection') });
  }
}
