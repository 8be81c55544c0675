/*
 * Watches for the deletion of the open chat and moves the user to a new one, along with the text
 * that was still in the field. The text travels in the navigation state, from which `useOpening`
 * puts it into the next chat.
 */
import { getDefaultStore } from 'jotai';
import { useEffect } from 'react';
import { get } from '#mesh/services.ts';
import { followStream } from '#runtime/follow-stream.ts';
import { unsentTextAtom } from '#ui/thread/prompt/unsent-text.ts';
import { useStableCallback } from '#ui/thread/use-stable-callback.ts';
import { useConversation } from '../client/conversation-state.ts';
import { useChatNavigation } from './use-chat-navigation.ts';
import { forgetLastOpen } from './use-opening.ts';

/** When the open chat is deleted, wherever that was, a new one takes its place. */
export function useNewChatAfterDeletion(conversationId: string): void {
  const { navigate, chatRoute } = useChatNavigation();
  const { serverConversationId } = useConversation(conversationId).conversation ?? {};
  const leave = useStableCallback((ids: readonly string[]) => {
    const isOpen = ids.some((id) => id === conversationId || id === serverConversationId);
    if (!isOpen) return;
    // Has to come before the navigation: even with `reset`, `findUnsentChat` would consider this
    // chat again if it was the last new one.
    forgetLastOpen(conversationId);
    // Whoever is writing may not have deleted it.
    const unsentText = getDefaultStore().get(unsentTextAtom(conversationId));
    void navigate(chatRoute, { replace: true, state: { reset: true, unsentText } });
  });
  useEffect(() => {
    // Events may come without `localIds`. Both lists can be joined because `leave` compares each
    // entry with both ids of the chat.
    const subscription = followStream(() =>
      get('conversation').conversationsDeletedObservable(),
    ).subscribe(({ conversationIds, localIds = [] }) => leave([...conversationIds, ...localIds]));
    return () => subscription.unsubscribe();
  }, [leave]);
}
