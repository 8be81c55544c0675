import { type ReactNode, type Ref, useImperativeHandle, useMemo } from 'react';
import {
  type OrchestratorResponse,
  readOrchestratorResponse,
} from '#chat-model/orchestrator-response.ts';
import { useConversation } from '#ui/features/chat/entry.ts';
import type { AnswerChatIds } from '../actions/use-result-row-logging.ts';
import { MultiAnswerCard } from './multi-answer-card.tsx';
import type { AnswerCardVariant } from './multi-answer-card-container.tsx';
import {
  answerMessagesOf,
  loadingStateOf,
  useAnswerConversationId,
} from './use-answer-conversation.ts';

export interface SerpAnswersOptions {
  query: string;
  /** Names the chat to those who report what happens beside it. */
  chatRef: Ref<AnswerChatIds | null>;
}

export interface SerpAnswers {
  /** False when no conversation could be begun: the results are there all the same. */
  isConversationAssistantEnabled: boolean;
  /** Draws the card. The accessory stands at the end of its title. */
  multiAnswerCardRenderer: (variant: AnswerCardVariant, titleAccessory?: ReactNode) => ReactNode;
  /** What the search can be narrowed to, when the assistant has understood the query so. */
  orchestratorFilters: OrchestratorResponse['filters'];
}

const noFilters: OrchestratorResponse['filters'] = [];

/** Asks the assistant the query. Its answer grows many times a second, and draws the caller each time. */
export function useSerpAnswers({ query, chatRef }: SerpAnswersOptions): SerpAnswers {
  const conversationId = useAnswerConversationId(query);
  const { conversation } = useConversation(conversationId ?? undefined);
  const { assistRequestId, serverConversationId } = conversation ?? {};
  useImperativeHandle<AnswerChatIds | null, AnswerChatIds | null>(
    chatRef,
    () =>
      conversationId
        ? { assistRequestId, conversationId: serverConversationId, chatSessionId: conversationId }
        : null,
    [assistRequestId, serverConversationId, conversationId],
  );
  const messages = useMemo(() => answerMessagesOf(conversation), [conversation]);
  const loadingState = loadingStateOf(messages);
  const orchestrator = useMemo(
    () => messages.map(({ jsonContent }) => readOrchestratorResponse(jsonContent)).find(Boolean),
    [messages],
  );
  return {
    isConversationAssistantEnabled: conversationId !== null,
    multiAnswerCardRenderer: (variant, titleAccessory) => (
      <MultiAnswerCard
        key={conversationId}
        variant={variant}
        titleAccessory={titleAccessory}
        query={query}
        conversation={conversation}
        messages={messages}
        loadingState={loadingState}
        conversationId={conversationId ?? undefined}
        title={orchestrator?.title}
      />
    ),
    orchestratorFilters: orchestrator?.filters ?? noFilters,
  };
}
