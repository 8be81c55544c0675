/*
 * Gathers into one memoized object the callbacks that a chat's answers call, and passes on the
 * feedback modal that the rating hook renders. Sharing and asking go through stable callbacks, so
 * the object is rebuilt only when a listed dependency changes. Abilities that are absent are left
 * out as keys, not set to undefined.
 */
import { getDefaultStore } from 'jotai';
import { type ReactNode, useMemo } from 'react';
import type { ConversationMessage } from '#chat-model/conversation.ts';
import type { AnswerHandlers } from '#ui/features/answers/entry.ts';
import { useStableCallback } from '#ui/thread/use-stable-callback.ts';
import { ask } from '../assistant/ask.ts';
import type { Chat } from '../chat-part.ts';
import { largePictureAtom } from '../pictures/large-picture.ts';
import type { Sharing } from '../sharing/use-sharing.tsx';
import { renderAnswerEnds } from './answer-ends.tsx';
import { useAnswerRating } from './use-answer-rating.tsx';

/**
 * What users can do with the answers of a chat. The handlers stay the same object as far as they can:
 * another one draws all messages anew.
 */
export function useAnswerHandlers(
  chat: Chat,
  retry: AnswerHandlers['retry'],
  sharing: Sharing,
  renderWork: AnswerHandlers['renderWork'],
): { handlers: AnswerHandlers; feedbackModal: ReactNode } {
  const { conversationId, conversation, submitMessage } = chat;
  const { rate, feedbackModal } = useAnswerRating(conversation);
  // The stable callback exists even where sharing isn't possible, so this boolean decides whether
  // the share key is there, and as a dependency it rebuilds the object when that changes.
  const canShare = sharing.shareAnswer !== undefined;
  const share = useStableCallback((message: ConversationMessage) => sharing.shareAnswer?.(message));
  const askNext = useStableCallback((question: string) => ask(chat, question));
  const handlers = useMemo<AnswerHandlers>(
    () => ({
      conversationId,
      ...(retry && { retry }),
      rate,
      ...(canShare && { share }),
      ask: askNext,
      // Writes to the store without subscribing, so opening a picture doesn't rebuild the
      // handlers.
      showPicture: (picture) => getDefaultStore().set(largePictureAtom(conversationId), picture),
      actOnCard: (flairAction, text = '') =>
        submitMessage(text, { isRetry: true, request: { flairAction } }),
      ...(renderWork && { renderWork }),
      renderEnd: renderAnswerEnds,
    }),
    [conversationId, retry, rate, canShare, share, askNext, submitMessage, renderWork],
  );
  return { handlers, feedbackModal };
}
