import type { CoworkPendingRequest, CoworkTurnProgress } from '#chat-model/cowork/session-state.ts';

/** The agent wants to do something that the user has to allow. */
export type ApprovalRequest = Exclude<CoworkPendingRequest, QuestionsRequest>;

/** The agent wants to know something. */
export type QuestionsRequest = Extract<CoworkPendingRequest, { status: 'user_input_requested' }>;

export function approvalRequestOf(progress: CoworkTurnProgress): ApprovalRequest | undefined {
  return 'requestId' in progress && progress.status !== 'user_input_requested'
    ? progress
    : undefined;
}

export function questionsRequestOf(progress: CoworkTurnProgress): QuestionsRequest | undefined {
  return progress.status === 'user_input_requested' ? progress : undefined;
}
