import type { ConversationMessage } from '#chat-model/conversation.ts';
import type { UserMessageOptions } from '#chat-model/post-message.ts';
import { stateByConversation } from '#ui/thread/state-by-conversation.ts';
import type { KnownQuestions } from './known-questions.ts';

export const messageOptionsAtom = stateByConversation<UserMessageOptions>({});

/** What begins by itself once the user has chosen sources, such as a draft by a template. */
export const afterChoiceAtom = stateByConversation<{ run: () => void } | undefined>(undefined);

/** A message that the user has sent and the conversation doesn't show yet. */
export interface MessageOnItsWay {
  message: ConversationMessage;
  /** The questions before this one. With another, the conversation shows the message itself. */
  known: KnownQuestions;
  /** Keeps the message here, if it hasn't left yet. */
  stop: AbortController;
}

export const messageOnItsWayAtom = stateByConversation<MessageOnItsWay | undefined>(undefined);
