/*
 * Ends the open chat from two sides. One hook follows the stream of deleted conversations and goes
 * to a new chat when the open one is among them; the other deletes a temporary chat on `pagehide`
 * or when its component goes away. Both first call `forgetLastOpen`, so that a later opening
 * doesn't return to an id that is gone.
 */
import { useEffect } from 'react';
import { get, getp } from '#mesh/services.ts';
import { followStream } from '#runtime/follow-stream.ts';
import { useConversation } from '../client/conversation-state.ts';
import { useStableCallback } from '../use-stable-callback.ts';
import { useChatNavigation } from './use-chat-navigation.ts';
import { forgetLastOpen } from './use-opening.ts';

/** When the open chat is deleted, wherever that was, a new one takes its place. */
export function useNewChatAfterDeletion(conversationId: string): void {
  const { navigate, chatRoute } = useChatNavigation();
  const { serverConversationId } = useConversation(conversationId).conversation ?? {};
  const leave = useStableCallback((ids: readonly string[]) => {
    // An event may name the chat by either id. Until the server id is known it is undefined and
    // matches nothing.
    const isOpen = ids.some((id) => id === conversationId || id === serverConversationId);
    if (!isOpen) return;
    forgetLastOpen(conversationId);
    // Replaces the entry in the browser history, so that Back doesn't lead to the deleted chat.
    void navigate(chatRoute, { replace: true, state: { reset: true } });
  });
  useEffect(() => {
    const subscription = followStream(() =>
      get('conversation').conversationsDeletedObservable(),
    ).subscribe(({ conversationIds }) => leave(conversationIds));
    return () => subscription.unsubscribe();
  }, [leave]);
}

/** A temporary chat ends when the user leaves it. */
export function useEndOfTemporaryChat(conversationId: string, isTemporary: boolean): void {
  const end = useStableCallback(() => {
    if (!isTemporary) return;
    forgetLastOpen(conversationId);
    getp('conversation')
      .deleteConversations([conversationId])
      // The cloud has never heard of it.
      .catch(() => {});
  });
  useEffect(() => {
    window.addEventListener('pagehide', end);
    return () => {
      window.removeEventListener('pagehide', end);
      // Moving on inside the app fires no `pagehide`, so the cleanup has to end the chat itself.
      end();
    };
  }, [end]);
}
