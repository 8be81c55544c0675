import { getDefaultStore } from 'jotai';
import { sendOrKeep } from '#ui/thread/prompt/send-or-keep.ts';
import { unsentTextAtom } from '#ui/thread/prompt/unsent-text.ts';
import type { Chat, SubmitOptions } from '../chat-part.ts';

/** Asks for the user. A question that doesn't leave stands in the field for another try. */
export function ask(chat: Chat, text: string, options?: SubmitOptions): Promise<void> {
  return sendOrKeep(
    () => chat.submitMessage(text, options),
    () => {
      if (options?.isRetry) return;
      getDefaultStore().set(unsentTextAtom(chat.conversationId), (typed) => typed || text);
    },
  );
}
