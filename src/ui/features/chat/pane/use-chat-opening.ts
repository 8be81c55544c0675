import { useEffect, useRef } from 'react';
import { ask } from '../assistant/ask.ts';
import type { Chat, ChatPaneProps } from '../chat-part.ts';

export interface ChatOpening extends Pick<ChatPaneProps, 'isQuiet' | 'autoSubmitConfig'> {
  takeFreeKeyboard: () => void;
  onOpen: ((chat: Chat) => void) | undefined;
}

/** What a chat begins with, each once: it waits for the conversation, and the first message may come later. */
export function useChatOpening(
  chat: Chat,
  { isQuiet, autoSubmitConfig, takeFreeKeyboard, onOpen }: ChatOpening,
): void {
  const isThere = chat.conversation !== undefined;
  useOnce(() => {
    if (!isQuiet) takeFreeKeyboard();
    onOpen?.(chat);
  }, isThere);
  useOnce(
    () => {
      const { message = '', attachments = [] } = autoSubmitConfig ?? {};
      void ask(chat, message, { attachments });
    },
    isThere && autoSubmitConfig !== undefined,
  );
}

/** Runs it when the condition holds for the first time. */
function useOnce(run: () => void, condition: boolean): void {
  const isDone = useRef(false);
  useEffect(() => {
    if (!condition || isDone.current) return;
    isDone.current = true;
    run();
  });
}
