import { atom, useSetAtom } from 'jotai';
import { useEffect } from 'react';
import type { Conversation } from '#chat-model/conversation.ts';

/**
 * The chat about the user's day that is open in this window, by the id that the cloud has given it with
 * its first answer. Whoever keeps it has to follow it on every page: it goes when the chat is left.
 */
export const dailySummaryConversationIdAtom = atom<string>();

export function useDailySummary(conversation: Conversation | undefined): void {
  const setId = useSetAtom(dailySummaryConversationIdAtom);
  const { clientContext, serverConversationId } = conversation ?? {};
  const id = clientContext?.clientScenario === 'daily_summary' && serverConversationId;
  useEffect(() => {
    if (!id) return;
    setId(id);
    return () => setId((open) => (open === id ? undefined : open));
  }, [id, setId]);
}
