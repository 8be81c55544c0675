/*
 * Decides what stands above and below the field of an empty chat. Both components ask
 * `isForWriting` first, and for writing both then look at `write.selection`: as long as it holds
 * no choice, the greeting stands above and the content types below. Once there is one, the
 * messages above take over and nothing is offered below.
 */
import type { Chat } from '../chat-part.ts';
import {
  ContextInputContentTypeMessage,
  ContextInputMessages,
  hasWriteChoice,
  WriteGreeting,
} from '../write/context-input-messages.tsx';
import type { WriteDraft } from '../write/use-write-draft.ts';
import { ChatGreeting, ChatStarters, FileOpStarters } from './empty-chat.tsx';

export interface ChatBeginningProps {
  chat: Chat;
  write: WriteDraft;
}

/** What an empty chat says above its field: whoever wants to write is first asked by what. */
export function ChatIntroduction({ chat, write }: ChatBeginningProps) {
  if (!isForWriting(chat)) {
    return <ChatGreeting isTemporary={chat.messageOptions.skipPersistence ?? false} />;
  }
  return hasWriteChoice(write.selection) ? (
    <ContextInputMessages chat={chat} write={write} />
  ) : (
    <WriteGreeting />
  );
}

/** What it offers below the field. */
export function ChatOffers({ chat, write }: ChatBeginningProps) {
  if (isForWriting(chat)) {
    return hasWriteChoice(write.selection) ? null : (
      <ContextInputContentTypeMessage chat={chat} write={write} />
    );
  }
  return chat.messageOptions.kqzSearchScope ? (
    <FileOpStarters chat={chat} />
  ) : (
    <ChatStarters chat={chat} />
  );
}

/**
 * Without `agentIds` a chat is not for writing. 'write' may stand among other agents.
 */
export function isForWriting({ messageOptions }: Chat): boolean {
  return messageOptions.agentIds?.includes('write') ?? false;
}
