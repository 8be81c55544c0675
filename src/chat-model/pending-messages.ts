import type { ConversationMessage, MessageType, ToolMessage, UserMessage } from './conversation.ts';
import type { PostMessageRequest } from './post-message.ts';

/** What the user sees from the moment of posting until the assistant repeats it. */
export interface PendingTurn {
  pendingMessage?: ConversationMessage;
  pendingToolMessages: ConversationMessage[];
}

/** The time in the last id, in milliseconds since the epoch. */
let lastMs = 0;

export function buildPendingMessages(request: PostMessageRequest): PendingTurn {
  const now = new Date();
  // Two windows may ask in the same millisecond, and both questions are shown.
  lastMs = Math.max(now.getTime(), lastMs + 1);
  const id = `pending-${lastMs}`;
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

/** Has everything that it takes to ask the same question again. */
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
