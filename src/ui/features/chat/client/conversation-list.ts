import { atom, useAtomValue } from 'jotai';
import type { ConversationMetadata } from '#chat-model/conversation.ts';
import { isOwnChat } from '#chat-model/conversation-info.ts';
import { get } from '#mesh/services.ts';
import { followed } from '#ui/page/followed.ts';

/** Undefined until the history has been read. */
export const conversationListAtom = followed(() => get('conversation').observeConversationList());

const chatsAtom = atom((get) => get(conversationListAtom)?.filter(isOwnChat));

export function useConversationList(): {
  conversationListState: readonly ConversationMetadata[] | undefined;
  /** What the user knows as their chats, pinned ones first. */
  filteredConversationList: readonly ConversationMetadata[] | undefined;
} {
  return {
    conversationListState: useAtomValue(conversationListAtom),
    filteredConversationList: useAtomValue(chatsAtom),
  };
}
