import { useMemo } from 'react';
import type { ConversationMetadata } from '#chat-model/conversation.ts';
import type { PlainMessageKey } from '#i18n/i18n.ts';
import type { ComposeSession } from '#services/compose/contract.ts';
import { getComposeSessionTitle, useComposeSessions } from '#ui/features/compose/entry.ts';
import { useConversationList } from '../client/conversation-list.ts';
import { findChats, groupChats, isFound } from './group-chats.ts';

/** A line of the history, from the top down. */
export type HistoryEntry =
  | { type: 'heading'; titleKey: PlainMessageKey }
  | { type: 'chat'; chat: ConversationMetadata }
  | { type: 'draft'; session: ComposeSession; title: string };

/**
 * The chats in which the words are found, then what was written with the assistant on pages of its own.
 * Undefined until the chats are known.
 */
export function useHistoryEntries(query: string): readonly HistoryEntry[] | undefined {
  const { filteredConversationList: chats } = useConversationList();
  const { sessions } = useComposeSessions();
  return useMemo(
    () => chats && [...listChats(chats, query), ...listDrafts(sessions ?? [], query)],
    [chats, sessions, query],
  );
}

function listChats(chats: readonly ConversationMetadata[], query: string): HistoryEntry[] {
  return groupChats(findChats(chats, query)).flatMap((group) => [
    { type: 'heading', titleKey: group.titleKey },
    ...group.chats.map((chat) => ({ type: 'chat' as const, chat })),
  ]);
}

/** The latest first. */
function listDrafts(sessions: readonly ComposeSession[], query: string): HistoryEntry[] {
  const drafts = sessions
    .map((session) => ({
      type: 'draft' as const,
      session,
      title: getComposeSessionTitle(session),
    }))
    .filter(({ title }) => isFound(title, query))
    .sort((one, other) => (other.session.lastUpdated ?? 0) - (one.session.lastUpdated ?? 0));
  return drafts.length > 0 ? [{ type: 'heading', titleKey: 'chat_history_drafts' }, ...drafts] : [];
}
