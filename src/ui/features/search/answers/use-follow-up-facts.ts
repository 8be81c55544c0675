/*
 * Gathers the fields that events about follow-up questions share, for the caller to spread into
 * each event and add the question's text. The search session is read at each render and may be
 * undefined.
 */
import { useAnalytics } from '#analytics/events/analytics-context.ts';
import type { Conversation } from '#chat-model/conversation.ts';
import { useSearchQueryId } from '#ui/shell/state/search-query-id.ts';

/** What all events about questions after an answer tell. */
export function useFollowUpFacts(conversation: Conversation, isBeside: boolean) {
  const { searchQueryUuid } = useSearchQueryId();
  const { searchSessionManager } = useAnalytics();
  return {
    featureLine: 'assist',
    conversationId: conversation.serverConversationId,
    assistRequestId: conversation.assistRequestId,
    searchSessionId: searchSessionManager.getSessionIdOrUndefined(),
    searchQueryUuid,
    sideBySide: isBeside,
    promptType: 'follow_up_question',
  };
}
