import type { ConversationMessage, ProgressUpdate } from '#chat-model/conversation.ts';
import { messageFromProto } from '#chat-model/message-conversion.ts';
import { buildPendingMessages } from '#chat-model/pending-messages.ts';
import type { PostMessageRequest } from '#chat-model/post-message.ts';
import type { SourceDocument } from '#chat-model/source-document.ts';
import { t } from '#i18n/i18n.ts';
import type { RunSnapshot } from '#services/agentic-apps/contract.ts';

/** A run of an agent as it is to be shown. */
export interface RunState {
  /** Absent until the cloud has begun it. */
  runId?: string | undefined;
  messages: readonly ConversationMessage[];
  isRunning: boolean;
  progressUpdates: readonly ProgressUpdate[];
}

/**
 * What an agent is told. Runs take only words: what came of a tool is said in them, as without any the agent would
 * begin its whole task anew.
 */
export function runInputOf({
  message = '',
  toolResponses = [],
}: Pick<PostMessageRequest, 'message' | 'toolResponses'>): string {
  return message || toolResponses.map(({ content }) => content).join('\n');
}

/** The run with its next question, which may be empty: the agent knows its task. */
export function askRun(before: RunState, input: string, attachments: SourceDocument[]): RunState {
  const { pendingMessage } = buildPendingMessages({
    conversationId: '',
    message: input,
    attachments,
  });
  return {
    ...before,
    messages: pendingMessage ? [...before.messages, pendingMessage] : before.messages,
    isRunning: true,
    progressUpdates: [],
  };
}

/** What the run has said so far never gets less. */
export function growRun(shown: RunState, before: RunState, snapshot: RunSnapshot): RunState {
  const { length } = snapshot.messages;
  const { requestId, spanId } = snapshot;
  const turn = snapshot.messages.map((proto, index): ConversationMessage => {
    const message = messageFromProto(proto, index === length - 1 ? 'streaming' : 'success');
    const isAnswer = message.messageType.case === 'assistantMessage';
    return isAnswer ? { ...message, requestId, spanId } : message;
  });
  const messages = [...before.messages, ...turn];
  return {
    runId: snapshot.runId || shown.runId,
    messages: messages.length < shown.messages.length ? shown.messages : messages,
    isRunning: true,
    progressUpdates: snapshot.progressUpdates.length
      ? snapshot.progressUpdates
      : shown.progressUpdates,
  };
}

export function settleRun(shown: RunState): RunState {
  return { ...shown, isRunning: false, messages: shown.messages.map(endMessage) };
}

function endMessage(message: ConversationMessage): ConversationMessage {
  const isOpen = message.status === 'streaming' || message.status === 'pending';
  return isOpen ? { ...message, status: 'success' } : message;
}

/** Ends with a notice, at which the user can ask again. */
export function failRun(shown: RunState): RunState {
  const settled = settleRun(shown);
  const { pendingMessage } = buildPendingMessages({
    conversationId: '',
    messageType: 'assistantMessage',
    message: t('compare_mode_error_default'),
  });
  if (!pendingMessage) return settled;
  const failure: ConversationMessage = { ...pendingMessage, status: 'error' };
  return { ...settled, messages: [...settled.messages, failure] };
}
