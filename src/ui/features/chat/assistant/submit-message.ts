import type { ClientContext, Conversation } from '#chat-model/conversation.ts';
import type { PostMessageRequest, UserMessageOptions } from '#chat-model/post-message.ts';
import type { SourceDocument } from '#chat-model/source-document.ts';
import { getp } from '#mesh/services.ts';
import { isEmbeddedWebExperience } from '#runtime/environment.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { createMetrics } from '#runtime/metrics/metrics.ts';
import { notifyUserStartedChat } from '#runtime/service-clients/kqz-bridge.ts';
import type { Chat, SubmitOptions } from '../chat-part.ts';
import { requireShared } from '../entry/open-shared-chat.ts';
import type { CancelledToolCalls } from '../tools/use-tool-calls-runner.ts';
import { chatAttachments, completeMessage } from './chat-parts.ts';

const log = tagged('chat-assistant');
const metrics = createMetrics('chat-conversation');

/** What a message needs to know of the place that it is sent from. */
export interface Submission {
  chat: Chat;
  conversation: Conversation | undefined;
  /** What the user has chosen for all chats, and which cards this page can draw. */
  preferences: Pick<
    PostMessageRequest,
    'model' | 'agentPayload' | 'userPreferenceOptions' | 'diagnosticsConfig' | 'flairCapabilities'
  >;
  /** The part of the product that the message is sent from, such as "conversation_page". */
  surface: string | undefined;
  /** The shared conversation that the user reads, if it is somebody else's. */
  shared?: { sharingToken: string; serverConversationId: string } | undefined;
  defaultAgentIds?: string[] | undefined;
  /** Leaves tools alone that wait for the user's consent: they have written instead. */
  cancelToolCalls: () => CancelledToolCalls | undefined;
  /** Reports a message with the place where it was thought of. */
  onPost: (querySource: string) => void;
  post: (request: PostMessageRequest) => unknown;
  /** Aborted when the user stops the message: it isn't posted then. */
  signal: AbortSignal;
}

/**
 * Posts what the user has written, with all that belongs to it. Resolves when the conversation service
 * has it and fails only for what goes wrong before.
 */
export async function submitMessage(
  text: string,
  options: SubmitOptions,
  submission: Submission,
): Promise<void> {
  const { chat, conversation, preferences, surface, shared, post } = submission;
  const { conversationId, messageOptions } = chat;
  if (!conversationId) throw new Error('Conversation ID is required');
  if (!conversation?.messages.length && isEmbeddedWebExperience()) {
    notifyUserStartedChat(surface ?? '').catch((error: unknown) => {
      log.warnRemoteNoPii('Failed to notify user started chat:', error);
    });
  }
  // The first question makes a copy of what somebody else has shared.
  const isFork = options.preserveForkHistory && !conversation?.serverConversationId;
  const copied = isFork ? shared : undefined;
  if (copied) await requireShared(copied.sharingToken);
  const taken = options.isRetry ? undefined : await chatAttachments?.takeAlong(chat);
  const attachments = dropRepeated([...(taken?.attachments ?? []), ...(options.attachments ?? [])]);
  const cancelled = submission.cancelToolCalls();
  const agentIds =
    (cancelled?.agentId && [cancelled.agentId]) ||
    (options.agentIds?.length ? options.agentIds : messageOptions.agentIds) ||
    submission.defaultAgentIds;
  const isSearchAnswer = conversation?.clientContext?.clientScenario === 'serp-answer';
  const request = await completeMessage(chat, {
    ...preferences,
    ...(isSearchAnswer && { clientContext: followUpContext }),
    ...requestOptionsOf(messageOptions),
    conversationId,
    message: text,
    attachments,
    ...(agentIds?.length && { agentIds }),
    ...(cancelled && { toolResponses: cancelled.toolMessages }),
    source: messageSourceOf(surface),
    sourceInfo: { name: paneName },
    llmIgnore: !text.trim() && attachments.length > 0,
    ...(copied && {
      sharingToken: copied.sharingToken,
      forkServerConversationId: copied.serverConversationId,
      preserveForkHistory: true,
    }),
    ...options.request,
  });
  submission.signal.throwIfAborted();
  const isFirst = !conversation?.messages.length;
  submission.onPost((isFirst && options.request?.sourceInfo?.name) || 'user');
  post(request);
  taken?.onSent();
  metrics.recordCountRemote('message_sent', 1, {
    model: request.model ?? '',
    agentIds: request.agentIds?.join(',') ?? '',
  });
  chat.setMessageOptions(forgetOneTimeOptions);
}

/** What belonged to one message alone. Without any of it the same object: another one draws the chat anew. */
function forgetOneTimeOptions(options: UserMessageOptions): UserMessageOptions {
  const { clientContext, surfaceContext, flairAction, agentIds, ...kept } = options;
  const forNextAgents = !kept.persistAgentIds && agentIds;
  if (!clientContext && !surfaceContext && !flairAction && !forNextAgents) return options;
  return kept.persistAgentIds && agentIds ? { ...kept, agentIds } : kept;
}

/** With this, the answer of a search becomes one of the user's chats. Otherwise no list would lead there again. */
export const followUpContext: ClientContext = {
  clientScenario: 'serp-follow-up',
  clientScenarioId: '',
};

/** The place in the interface, as the assistant's makers know it. */
const paneName = 'compose_chat_pane';

export function messageSourceOf(surface = 'conversation_page'): string {
  return `${surface}-${paneName}`;
}

function requestOptionsOf({
  persistAgentIds: _,
  hideFollowUpSuggestions: __,
  ...options
}: UserMessageOptions): Partial<PostMessageRequest> {
  return options;
}

/** The first of each document stays; those without an id can't be told apart and stay all. */
function dropRepeated(documents: readonly SourceDocument[]): SourceDocument[] {
  const known = new Set<string>();
  return documents.filter(({ uuid }) => {
    if (!uuid) return true;
    if (known.has(uuid)) return false;
    known.add(uuid);
    return true;
  });
}

/** Hands a message to the service, which goes on with it whatever becomes of this page. */
export function postToService(request: PostMessageRequest): void {
  const service = getp('conversation');
  const turn =
    request.messageType === 'toolResponses'
      ? service.postToolResponses(request)
      : service.postUserMessage(request);
  turn.catch((error: unknown) => {
    log.errorRemoteNoPii('The conversation service could not be reached', error);
  });
}
