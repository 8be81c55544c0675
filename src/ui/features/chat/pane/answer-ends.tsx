import { createContext, memo, useContext } from 'react';
import type { ConversationMessage } from '#chat-model/conversation.ts';
import { answerEnds } from '../assistant/chat-parts.ts';
import type { Chat } from '../chat-part.ts';

/** Apart from the messages, which aren't drawn anew with each change of the chat. */
export const ChatOfAnswersContext = createContext<Chat | undefined>(undefined);

export const renderAnswerEnds = (message: ConversationMessage) => <AnswerEnds message={message} />;

const AnswerEnds = memo(function AnswerEnds({ message }: { message: ConversationMessage }) {
  const chat = useContext(ChatOfAnswersContext);
  return (
    chat &&
    answerEnds.map(({ id, Component }) => <Component key={id} chat={chat} message={message} />)
  );
});
