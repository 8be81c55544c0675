import { getDefaultStore } from 'jotai';
import { t } from '#i18n/i18n.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { showSnackbar } from '#ui/design/snackbar/show-snackbar.tsx';
import type { Chat, SubmitOptions } from '../chat-part.ts';
import { unsentTextAtom } from './chat-state.ts';

const log = tagged('chat-assistant');

/**
 * Asks for the user. A question that doesn't leave stands in the field for another try; unless the user
 * has stopped it, they hear of that.
 */
export async function ask(chat: Chat, text: string, options?: SubmitOptions): Promise<void> {
  try {
    await chat.submitMessage(text, options);
  } catch (error) {
    if (!options?.isRetry) {
      getDefaultStore().set(unsentTextAtom(chat.conversationId), (typed) => typed || text);
    }
    if (error instanceof DOMException && error.name === 'AbortError') return;
    void log.errorRemoteNoPii('A message could not be sent', error);
    showSnackbar({ title: t('compose_chat_error_no_connection') });
  }
}
