import { atom, useSetAtom } from 'jotai';
import { useCallback, useLayoutEffect, useRef } from 'react';
import { useLocation } from 'react-router';
import { useAnalytics } from '#analytics/events/analytics-context.ts';
import { createChatLaunchRequest } from '#chat-model/launch-request.ts';
import { ensureErrorObject, reportLogOnlyError } from '#runtime/errors/report.ts';
import { conversationRoute, useChatNavigation, useLaunchChat } from '#ui/features/chat/entry.ts';
import { briefChatOpenEvent } from '../brief-events.ts';
import { findBriefConversation } from './brief-conversation.ts';

export type BriefAssistantTab = 'ask' | 'tune';

/** Which side of the brief assistant the user sees. */
export const briefAssistantTabAtom = atom<BriefAssistantTab>('ask');

/**
 * Gives what opens the chat about the user's day on a page of its own.
 *
 * @param entryPoint names the place that it is opened from, for analytics.
 */
export function useOpenDailyBriefChat(entryPoint: string): () => Promise<void> {
  const { reportQepEvent } = useAnalytics();
  const setTab = useSetAtom(briefAssistantTabAtom);
  const launchChat = useLaunchChat();
  const { navigate } = useChatNavigation();
  // The side panel outlives the page that it was opened on.
  const { key } = useLocation();
  const latestKey = useRef(key);
  useLayoutEffect(() => {
    latestKey.current = key;
  }, [key]);
  return useCallback(async () => {
    const openedAt = latestKey.current;
    reportQepEvent(briefChatOpenEvent({ entryPoint }));
    const request = createChatLaunchRequest('start_page_daily_summary');
    // The chat is where one asks, so the panel is for the other thing when the user comes back.
    setTab('tune');
    const id = await findBriefConversation().catch((error: unknown) => {
      const message = 'Failed to resolve daily brief conversation ID';
      reportLogOnlyError(ensureErrorObject(error), message, { tag: 'daily-brief' });
      return undefined;
    });
    // Whoever has gone elsewhere meanwhile stays there.
    if (latestKey.current !== openedAt) return;
    if (!id) return launchChat(request);
    await navigate(conversationRoute({ serverConversationId: id }), { state: request });
  }, [entryPoint, reportQepEvent, setTab, launchChat, navigate]);
}
