import { atom } from 'jotai';
import type { ConversationMetadata } from '#chat-model/conversation.ts';
import { isOwnChat, normalizeConversationTitle } from '#chat-model/conversation-info.ts';
import { get } from '#mesh/services.ts';
import type { RecentChat } from '#typeahead/model.ts';
import { followed } from '#ui/page/followed.ts';

const conversationsAtom = followed(() => get('conversation').observeConversationList());

/** Recent chats travel with every search, and nobody looks for older ones here. */
const mostChats = 100;

export const recentChatsAtom = atom((get) => latestChats(get(conversationsAtom) ?? []));

/** Chats that have a name, the latest first: in the list the pinned ones stand before them. */
export function latestChats(conversations: readonly ConversationMetadata[]): RecentChat[] {
  const timeOf = ({ updated, created }: ConversationMetadata) =>
    (updated ?? created)?.getTime() ?? 0;
  return conversations
    .filter(isOwnChat)
    .toSorted((one, other) => timeOf(other) - timeOf(one))
    .flatMap(({ serverConversationId, title }) => {
      const name = normalizeConversationTitle(title);
      return name ? { uuid: serverConversationId, title: name, serverConversationId } : [];
    })
    .slice(0, mostChats);
}

/** How the last answer of each chat begins, by the cloud's id. */
export const chatPreviewsAtom = atom(
  (get): ReadonlyMap<string, string> =>
    new Map(
      (get(conversationsAtom) ?? []).map(({ serverConversationId, preview }) => [
        serverConversationId,
        preview,
      ]),
    ),
);
