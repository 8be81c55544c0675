import { useEffect, useRef, useState } from 'react';
import type { PostMessageRequest } from '#chat-model/post-message.ts';
import { t } from '#i18n/i18n.ts';
import { getp } from '#mesh/services.ts';

/** Milliseconds. An answer that is there at once would look like a fault. */
const replyDelay = 1500;

export interface EmptyStackReply {
  /** A message has been sent whose answer is about to come. */
  isReplying: boolean;
  /** The user was told that the stack needs something to read. */
  hasReplied: boolean;
  /** Answers a message in place of the assistant. */
  reply: (request: PostMessageRequest) => Promise<void>;
  /** The next message goes to the assistant all the same. */
  letNextPass: () => void;
}

/**
 * Answers in place of the assistant beside a stack with nothing to read: it would only guess. What the
 * user has attached to a message it can read.
 *
 * @param isEmpty false when there are items, but none that it can read.
 */
export function useStackChatMessageBlocker(isEmpty: boolean): EmptyStackReply {
  const [hasReplied, setHasReplied] = useState(false);
  const [isReplying, setIsReplying] = useState(false);
  const isNextFree = useRef(false);
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined);
  useEffect(() => () => clearTimeout(timer.current), []);
  async function reply(request: PostMessageRequest) {
    const { conversationId, message = '', attachments = [] } = request;
    const service = getp('conversation');
    const isFree = isNextFree.current || attachments.length > 0;
    isNextFree.current = false;
    if (isFree) return service.postUserMessage(request);
    await service.appendManualMessages([
      { conversationId, message, messageType: 'userMessage', llmIgnore: true },
    ]);
    clearTimeout(timer.current);
    setIsReplying(true);
    timer.current = setTimeout(() => {
      const answer = isEmpty
        ? t('stack_autoreply_add_content_message')
        : t('stack_autoreply_unreadable_message');
      service
        .appendManualMessages([
          { conversationId, message: answer, messageType: 'assistantMessage', llmIgnore: true },
        ])
        .then(() => setHasReplied(true))
        .catch(() => {})
        .finally(() => setIsReplying(false));
    }, replyDelay);
  }
  const letNextPass = () => {
    isNextFree.current = true;
  };
  return { isReplying, hasReplied, reply, letNextPass };
}
