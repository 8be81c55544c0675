/*
 * Builds the logging event for a preferred answer: the side goes into `actionType`, and the two
 * request ids tell chosen from rejected. An id is undefined where its conversation is.
 */
import type { Conversation } from '#chat-model/conversation.ts';
import type { QepEvent } from '#services/product-logging/contract.ts';

/** The user has chosen between two answers. */
export function answerPreferredEvent(
  side: 'left' | 'right',
  chosen: Conversation | undefined,
  rejected: Conversation | undefined,
): QepEvent {
  return {
    class: 'vesk_assist',
    action: 'select',
    object: 'compared_answer',
    properties: {
      featureLine: 'assist',
      actionType: side,
      assistRequestId: chosen?.assistRequestId,
      rejectedAssistRequestId: rejected?.assistRequestId,
    },
  };
}
