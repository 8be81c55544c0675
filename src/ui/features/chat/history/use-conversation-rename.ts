import type { ConversationMetadata } from '#chat-model/conversation.ts';
import { normalizeConversationTitle } from '#chat-model/conversation-info.ts';
import { useStableCallback } from '#ui/thread/use-stable-callback.ts';
import { renameChat } from './chat-actions.tsx';

/** Takes the name that the user has given a chat. A blank or the same one changes nothing. */
export function useConversationRename({
  onComplete,
  onCancel,
}: {
  onComplete?: (() => void) | undefined;
  onCancel?: (() => void) | undefined;
}) {
  const handleSubmit = useStableCallback(async (name: string, chat: ConversationMetadata) => {
    const title = normalizeConversationTitle(name);
    if (!title || title === normalizeConversationTitle(chat.title)) {
      onCancel?.();
      return;
    }
    const isRenamed = renameChat(chat, title);
    // The new name shows already.
    onComplete?.();
    await isRenamed;
  });
  return { handleSubmit };
}
