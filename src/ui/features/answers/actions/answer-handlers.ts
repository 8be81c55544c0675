import { createContext } from 'react';
import type { ConversationMessage } from '#chat-model/conversation.ts';

/** What can be done with answers where they stand. What is missing isn't offered. */
export interface AnswerHandlers {
  /** Asks the last question again. */
  retry?: () => void;
  rate?: (message: ConversationMessage, isGood: boolean) => void;
  share?: (message: ConversationMessage) => void;
}

export const AnswerHandlersContext = createContext<AnswerHandlers>({});
