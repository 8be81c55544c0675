import { createContext, type ReactNode } from 'react';
import type { ConversationMessage } from '#chat-model/conversation.ts';
import type { FlairAction } from '#chat-model/flair.ts';

/** A picture of an answer, for where there is more room. */
export interface LargePicture {
  /** Where its pixels come from. */
  imageUrl: string;
  title: string;
  /** Where it belongs: a page or a file. */
  sourceUrl?: string | undefined;
  resultUuid?: string | undefined;
}

/** What can be done with answers where they stand. What is missing isn't offered. */
export interface AnswerHandlers {
  /** The id of the conversation on this machine, for analytics. */
  conversationId?: string;
  /** Asks the last question again. */
  retry?: () => void;
  rate?: (message: ConversationMessage, isGood: boolean) => void;
  share?: (message: ConversationMessage) => void;
  /** Posts what the user has done with a card; the text, if any, stands in the chat. */
  actOnCard?: (action: FlairAction, text?: string) => Promise<void>;
  /** Shows a picture large beside the answers. Without it, pictures lead to where they come from. */
  showPicture?: (picture: LargePicture) => void;
  ask?: (question: string) => Promise<void>;
  /** Below the text of an answer that has ended: what it has written elsewhere. */
  renderWork?: (message: ConversationMessage) => ReactNode;
  /** Draws what stands at the end of the line of an answer's actions. */
  renderEnd?: (message: ConversationMessage) => ReactNode;
}

/** One thing at a time: while the assistant is at work, cards wait. Apart, as it changes with each question. */
export const IsAtWorkContext = createContext(false);

/** Whether the user was waiting when the messages were last drawn. */
export const IsAwaitedContext = createContext<{ readonly current: boolean }>({ current: false });

/** What the user has done with cards, by their ids, where the assistant has answered. */
export const AnsweredActionsContext = createContext<Readonly<Record<string, FlairAction>>>({});

export const AnswerHandlersContext = createContext<AnswerHandlers>({});
