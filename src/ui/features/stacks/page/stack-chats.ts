import { useEffect, useRef } from 'react';
import { tagged } from '#runtime/logging/logger.ts';
import { queryClient } from '#ui/page/queries/query-client.ts';
import { stackDetailKeys } from '../detail/stack-detail-keys.ts';

const log = tagged('stack-chats');

/** A conversation about a stack. */
export interface StackChat {
  id: string;
  title: string;
  /** When the chat was last changed, in ISO 8601. */
  updated_ts: string;
}

/** Puts a chat that has just begun before the others about the same stack. False when it is there. */
export async function addConversationToStackChats(
  shareId: string,
  conversation: StackChat,
): Promise<boolean> {
  const queryKey = stackDetailKeys.chats(shareId);
  // A list that is under way doesn't have it yet.
  await queryClient.cancelQueries({ queryKey });
  const chats = queryClient.getQueryData<StackChat[]>(queryKey) ?? [];
  if (chats.some(({ id }) => id === conversation.id)) return false;
  queryClient.setQueryData(queryKey, [conversation, ...chats]);
  return true;
}

/** Adds the chat beside a stack to the stack's chats, once the cloud knows it. */
export function useAddConversationToStackChats(
  stackSharingId: string | undefined,
  serverConversationId: string | undefined,
  title: string | undefined,
): void {
  const added = useRef<string>(undefined);
  useEffect(() => {
    log.debugLocal(`Effect fired: stackSharingId=${stackSharingId}`);
    if (!stackSharingId || !serverConversationId || !title) {
      log.debugLocal(`Skipping: stackSharingId=${stackSharingId}`);
      return;
    }
    if (added.current === serverConversationId) return;
    const updated_ts = new Date().toISOString();
    const chat = { id: serverConversationId, title, updated_ts };
    void addConversationToStackChats(stackSharingId, chat).then((isAdded) => {
      log.debugLocal(`addConversationToAssociatedChatsCache returned: ${isAdded}`);
      if (isAdded) added.current = serverConversationId;
    });
  }, [stackSharingId, serverConversationId, title]);
}
