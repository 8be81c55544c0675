import type {
  ConversationMessage,
  MessageType,
  ToolMessage,
  UserMessage,
} from '#chat-model/conversation.ts';
import { isFromHere } from '#chat-model/conversation-info.ts';
import { messageToProto } from '#chat-model/message-conversion.ts';
import type { PostMessageRequest } from '#chat-model/post-message.ts';
import { hideSecretAnswers } from '#chat-model/secret-answers.ts';
import type { ConversationMessageProto } from '#schemas/conversation.ts';

/** What the user sees from the moment of posting until the assistant repeats it. */
export interface PendingTurn {
  pendingMessage?: ConversationMessage;
  pendingToolMessages: ConversationMessage[];
}

export function createPendingMessages(request: PostMessageRequest): PendingTurn {
  const now = new Date();
  const id = `pending-${now.getTime()}`;
  const pending = (messageId: string, messageType: MessageType): ConversationMessage => ({
    id: messageId,
    timestamp: now,
    status: 'pending',
    messageType,
  });
  const pendingToolMessages = (request.toolResponses ?? []).map((value: ToolMessage) =>
    pending(`${id}-${value.toolCallId}`, { case: 'toolMessage', value }),
  );
  const { messageType = 'userMessage', message: text = '' } = request;
  switch (messageType) {
    case 'userMessage':
      return {
        pendingToolMessages,
        pendingMessage: pending(id, { case: messageType, value: toUserMessage(request) }),
      };
    case 'assistantMessage': {
      const value = { text, cited: [], context: [], isCached: false };
      return { pendingToolMessages, pendingMessage: pending(id, { case: messageType, value }) };
    }
    case 'toolResponses':
      return { pendingToolMessages };
    default:
      throw new Error(`Unknown message type: ${messageType satisfies never}`);
  }
}

/** With everything that it takes to ask the same again. */
function toUserMessage(request: PostMessageRequest): UserMessage {
  const { agentIds, agentPayload, flairAction } = request;
  return {
    text: request.message ?? '',
    attachments: request.attachments ?? [],
    rephrased: request.rephrased ?? '',
    llmIgnore: request.llmIgnore ?? false,
    kqzSearchScope: request.kqzSearchScope ?? '',
    stackIdScope: request.stackId ?? '',
    ...(agentIds && { agentIds }),
    ...(agentPayload && { agentPayload }),
    ...(flairAction && { flairAction }),
  };
}

export function messagesOf({ pendingToolMessages, pendingMessage }: PendingTurn) {
  return pendingMessage ? [...pendingToolMessages, pendingMessage] : pendingToolMessages;
}

/** The messages with the posted ones behind them, as they may be kept and shown. */
export function withPendingTurn(
  existing: readonly ConversationMessage[],
  pending: PendingTurn,
): ConversationMessage[] {
  return hideSecretAnswers([...existing, ...messagesOf(pending)]);
}

export interface TurnRequestParts {
  historyMessages: ConversationMessageProto[];
  messageText: string;
  rephrased: string;
  llmIgnoreUserMessage: boolean;
  stackIdScope?: string | undefined;
  flairAction?: UserMessage['flairAction'];
}

/** What a question says of the conversation before it. Our own error messages are none of it. */
export function buildTurnRequestParts(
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
