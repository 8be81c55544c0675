import type {
  ClientContext,
  Conversation,
  ConversationMessage,
  TurnResponse,
} from '#chat-model/conversation.ts';
import { restoreCards } from '#chat-model/flair.ts';
import { isAnswerWritten } from '#chat-model/progress.ts';
import { i18n } from '#i18n/i18n.ts';

export interface UpdateOptions {
  /** What an answer has brought. A draft that it doesn't name stays as it is. */
  response?: Partial<TurnResponse> | undefined;
  clientContext?: ClientContext | undefined;
  stackId?: string | undefined;
  /** Of the request that these messages belong to, where that isn't the answer's. */
  requestIdOverride?: string | undefined;
  /** The state is soon replaced, or nobody is to find it later. */
  skipPersistenceToStorage?: boolean;
}

/** The conversation with these messages and no others. */
export function foldMessages(
  old: Conversation,
  messages: readonly ConversationMessage[],
  { response, clientContext, stackId, requestIdOverride }: UpdateOptions,
): Conversation {
  const { isSilent: _, ...kept } = old;
  const folded: Conversation = { ...kept, messages: keepDetails(old.messages, messages) };
  if (response) {
    folded.serverConversationId = response.serverConversationId;
    folded.suggestedQueries = response.suggestedQueries ?? [];
    if (response.markdownDraft !== undefined) {
      folded.markdownDraft = response.markdownDraft;
      // The cloud has it. Should this process end before the answer, half a draft must not go there.
      folded.isDirty = false;
      folded.draftBase = undefined;
    }
    folded.writeAgentPayload = response.writeAgentPayload || old.writeAgentPayload;
    folded.progressUpdates = response.progressUpdates;
    folded.assistRequestId = response.assistRequestId;
    folded.spanId = response.spanId;
    folded.braintrustProjectName = response.braintrustProjectName;
    if (response.title) folded.title = response.title;
    if (response.spanId) {
      folded.messages = nameSpan(folded.messages, old.messages, response.spanId);
    }
  }
  const context = [response?.clientContext, clientContext].find((it) => it?.clientScenario);
  if (context) folded.clientContext = context;
  if (requestIdOverride) folded.assistRequestId = requestIdOverride;
  if (stackId !== undefined) folded.stackId = stackId;
  return folded;
}

/** The cloud doesn't know what only this machine has added to its messages. */
export function keepDetails(
  old: readonly ConversationMessage[],
  messages: readonly ConversationMessage[],
): ConversationMessage[] {
  const known = new Map(old.filter(({ id }) => id).map((message) => [message.id, message]));
  return messages.map((message) => {
    const before = known.get(message.id);
    if (!before || before === message) return message;
    const { spanId = before.spanId, requestId = before.requestId, messageType } = message;
    const kept = { ...message, ...(spanId && { spanId }), ...(requestId && { requestId }) };
    const former = before.messageType;
    if (messageType.case !== 'assistantMessage' || former.case !== 'assistantMessage') return kept;
    const { progressUpdates, thoughtDurationMs } = former.value;
    const flair = restoreCards(former.value.flair, messageType.value.flair);
    const value = {
      ...(progressUpdates && { progressUpdates }),
      ...(thoughtDurationMs !== undefined && { thoughtDurationMs }),
      ...messageType.value,
      ...(flair && { flair }),
    };
    return { ...kept, messageType: { ...messageType, value } };
  });
}

/** New answers belong to the span; those before them have their own, or none. */
function nameSpan(
  messages: readonly ConversationMessage[],
  old: readonly ConversationMessage[],
  spanId: string,
): ConversationMessage[] {
  const oldIds = new Set(old.map(({ id }) => id));
  return messages.map((message) => {
    const isNewAnswer = message.messageType.case === 'assistantMessage' && !oldIds.has(message.id);
    return isNewAnswer && !message.spanId ? { ...message, spanId } : message;
  });
}

export function isUnfinished({ status }: ConversationMessage): boolean {
  return status === 'pending' || status === 'streaming';
}

/**
 * The messages of a turn that has ended before its time. What the assistant has said stays; tools that
 * it asked for are left out, because it may not have finished asking.
 */
export function settleMessages(messages: readonly ConversationMessage[]): ConversationMessage[] {
  return messages.map((message) => {
    if (!isUnfinished(message)) return message;
    const { messageType } = message;
    if (messageType.case !== 'assistantMessage') return { ...message, status: 'success' };
    const value = { ...messageType.value, toolCalls: [] };
    return { ...message, status: 'success', messageType: { ...messageType, value } };
  });
}

export type FailureText =
  | 'compose_chat_error_connection'
  | 'compose_chat_error_no_connection'
  | 'compose_chat_error_session_expired';

export function createErrorMessage(text: FailureText): ConversationMessage {
  return {
    id: `error-${Date.now()}`,
    timestamp: new Date(),
    status: 'error',
    messageType: {
      case: 'assistantMessage',
      value: { text: i18n.t(text), cited: [], context: [], isCached: false },
    },
  };
}

/** For a stored conversation whose turn nobody carries on: the application has ended meanwhile. */
export function settleInterrupted(conversation: Conversation): Conversation {
  const { messages } = conversation;
  if (!messages.some(isUnfinished)) return conversation;
  const settled = { ...conversation, messages: settleMessages(messages) };
  const isAnswering = messages.at(-1)?.messageType.case === 'assistantMessage';
  // Only the questions that may follow it were still to come.
  const isWhole = isAnswering && isAnswerWritten(conversation.progressUpdates ?? []);
  if (isWhole) return settled;
  const notice = createErrorMessage('compose_chat_error_connection');
  return { ...settled, messages: [...settled.messages, notice] };
}
