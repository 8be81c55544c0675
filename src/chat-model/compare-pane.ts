import type { Conversation, ConversationMessage, ProgressUpdate } from './conversation.ts';
import { answersToLastQuestion } from './last-turn.ts';
import type { PostMessageRequest } from './post-message.ts';
import { ProgressStep } from './progress.ts';

/** One side of a comparison, in which two assistants answer the same question. */
export interface ComparePaneResponse {
  paneId: string;
  status: 'idle' | 'thinking' | 'streaming' | 'complete' | 'error';
  messages: ConversationMessage[];
  error?: string;
  progressUpdates: ProgressUpdate[];
  /** Milliseconds since the epoch. */
  requestStartTime?: number;
  completionDurationMs?: number;
  serverConversationId?: string;
}

/** Who is asked. Without a model the agent chooses, without agents the assistant. */
export type Answerer = Pick<PostMessageRequest, 'agentIds' | 'model'>;

/**
 * The answers that two assistants give to the last question of a conversation, until the user has chosen
 * one of them. The first stands in the conversation itself.
 */
export type AnswerComparison = readonly [ComparedAnswer, ComparedAnswer];

export interface ComparedAnswer {
  /** On this machine. It holds everything that was said before, too. */
  conversationId: string;
  /** Milliseconds since the epoch. */
  askedAt: number;
  /** Absent while the answer is under way. */
  endedAt?: number;
}

/** How far an answer is. The conversation is undefined until it has been read. */
export function toComparePane(
  { conversationId: paneId, askedAt, endedAt }: ComparedAnswer,
  conversation: Conversation | undefined,
): ComparePaneResponse {
  const all = conversation?.messages ?? [];
  const said = answersToLastQuestion(all);
  const failure = said.find(({ status }) => status === 'error');
  const messages = said.filter((message) => message !== failure);
  const isHeard = all.at(-1)?.status === 'streaming';
  // Until the assistant is heard, the steps are those of the answer before.
  const progressUpdates = (isHeard && conversation?.progressUpdates) || [];
  const { serverConversationId } = conversation ?? {};
  return {
    paneId,
    status: failure ? 'error' : statusOf(messages, progressUpdates, endedAt !== undefined),
    messages,
    progressUpdates,
    requestStartTime: askedAt,
    ...(failure && { error: failure.messageType.value?.text ?? '' }),
    ...(endedAt !== undefined && { completionDurationMs: endedAt - askedAt }),
    ...(serverConversationId && { serverConversationId }),
  };
}

function statusOf(
  messages: readonly ConversationMessage[],
  progressUpdates: readonly ProgressUpdate[],
  hasEnded: boolean,
): ComparePaneResponse['status'] {
  const hasWords = messages.some(({ messageType }) => messageType.value?.text);
  // Follow-up questions may still come, but no more words.
  const isComplete = progressUpdates.some(
    ({ step }) => step === ProgressStep.STEP_SUGGESTED_QUERIES_GENERATION,
  );
  if (isComplete) return 'complete';
  // Who stops an assistant early has no answer.
  if (hasEnded) return messages.length > 0 ? 'complete' : 'idle';
  return hasWords ? 'streaming' : 'thinking';
}
