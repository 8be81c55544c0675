import { randomUUID } from 'node:crypto';
import type { AnswerQuestion } from '#chat-model/answer-question.ts';
import type { Conversation, ConversationMessage, UserMessage } from '#chat-model/conversation.ts';
import { isFromHere } from '#chat-model/conversation-info.ts';
import { messageToProto } from '#chat-model/message-conversion.ts';
import type { PendingTurn } from '#chat-model/pending-messages.ts';
import type { PostMessageRequest } from '#chat-model/post-message.ts';
import type { ConversationMessageProto } from '#schemas/conversation.ts';

export interface TurnToAsk {
  request: PostMessageRequest;
  conversation: Conversation;
  /** The messages before the turn. */
  existing: readonly ConversationMessage[];
  pending: PendingTurn;
  /** By which this machine knows the conversation. */
  conversationId: string;
  /** The cloud takes what came before from its own copy. */
  excludeHistory: boolean;
}

/** What the assistant is asked for a turn. */
export function createTurnQuestion({
  request,
  conversation,
  existing,
  pending,
  conversationId,
  excludeHistory,
}: TurnToAsk): AnswerQuestion {
  const parts = buildTurnRequestParts(existing, pending);
  return {
    userMessage: parts.messageText,
    serverConversationId:
      conversation.serverConversationId || request.forkServerConversationId || '',
    history: parts.historyMessages,
    experimentSetting: '',
    source: request.source,
    modelChoice: request.model || undefined,
    agentPayload: request.agentPayload,
    attachments: request.attachments,
    agentIds: request.agentIds,
    rephrased: parts.rephrased,
    clientContext: {
      ...(request.clientContext ?? conversation.clientContext),
      // Where the user is now: "tomorrow at nine" means there.
      timezone: Intl.DateTimeFormat().resolvedOptions().timeZone,
    },
    searchParams: request.searchParams,
    skipPersistence: request.skipPersistence,
    kqzSearchScope: request.kqzSearchScope,
    llmIgnoreUserMessage: parts.llmIgnoreUserMessage,
    stackId: parts.stackIdScope,
    supportedAgents: 'allow-all',
    diagnosticsConfig: request.diagnosticsConfig,
    sourceInfo: request.sourceInfo && { surface: request.sourceInfo.name },
    enableAdvancedCitations: true,
    debugEnabled: false,
    flairCapabilities: request.flairCapabilities,
    sharingToken: request.sharingToken,
    clientConversationId: conversation.clientConversationId || conversationId,
    userPreferenceOptions: request.userPreferenceOptions,
    excludeHistory,
    clientMessageId: randomUUID(),
    flairAction: parts.flairAction,
  };
}

interface TurnRequestParts {
  historyMessages: ConversationMessageProto[];
  messageText: string;
  rephrased: string;
  llmIgnoreUserMessage: boolean;
  stackIdScope?: string | undefined;
  flairAction?: UserMessage['flairAction'];
}

/** What a question says of the conversation before it. Our own error messages are none of it. */
function buildTurnRequestParts(
  existing: readonly ConversationMessage[],
  { pendingMessage, pendingToolMessages }: PendingTurn,
): TurnRequestParts {
  const known = existing.filter(({ status }) => status !== 'error');
  const historyMessages = [...known, ...pendingToolMessages].map((message) =>
    // The cloud gives ids of its own to what it hasn't seen yet.
    messageToProto(isFromHere(message) ? { ...message, id: '' } : message),
  );
  const posted = pendingMessage?.messageType;
  if (posted?.case === 'userMessage') {
    const { text, rephrased = '', llmIgnore = false, stackIdScope, flairAction } = posted.value;
    return {
      historyMessages,
      messageText: text,
      rephrased,
      llmIgnoreUserMessage: llmIgnore,
      stackIdScope,
      flairAction,
    };
  }
  const messageText = posted?.value?.text ?? '';
  return { historyMessages, messageText, rephrased: '', llmIgnoreUserMessage: !posted };
}
