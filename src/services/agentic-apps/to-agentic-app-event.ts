/*
 * Translates one event of the build stream from its protobuf form into the plain event of the
 * contract. The case of the oneof selects the branch, and each branch copies only the fields it
 * names, except for hints, which are spread.
 */
import type { BuildAppResponseEvent } from '#schemas/agentic-apps.ts';
import type { AgenticAppEvent } from './contract.ts';

/** Undefined for what no page shows, such as changes of cards, and for kinds of newer servers. */
export function toAgenticAppEvent({ event }: BuildAppResponseEvent): AgenticAppEvent | undefined {
  switch (event.case) {
    case 'attachmentsUpdated':
      return { type: 'attachments_updated', totalCount: event.value.totalCount };
    case 'conversationResponse':
      return { type: 'conversation_response', text: event.value.text };
    case 'progressUpdate': {
      const { step, message, description, terminal, timestamp } = event.value;
      // A timestamp of zero is left out. Number makes a plain number of it, exact up to 2 to the
      // power of 53.
      return {
        type: 'progress_update',
        step,
        message,
        description,
        terminal,
        ...(timestamp && { timestamp: Number(timestamp) }),
      };
    }
    case 'versionReady': {
      const { appId, versionId, versionNumber } = event.value;
      return { type: 'version_ready', appId, versionId, versionNumber };
    }
    case 'error':
      return {
        type: 'error',
        message: event.value.message,
        retryable: event.value.retryable,
      };
    case 'turnCompleted': {
      const { appId, requestId, spanId } = event.value;
      return { type: 'turn_completed', appId, requestId, spanId };
    }
    case 'classifierStageResult': {
      const { inferredConfig } = event.value;
      // The event is still given without a config, so listeners learn that the stage is over.
      if (!inferredConfig) return { type: 'classifier_stage_result' };
      const { name, description, emoji, saveAsWidget } = inferredConfig;
      return {
        type: 'classifier_stage_result',
        inferredConfig: { name, description, emoji, saveAsWidget },
      };
    }
    case 'refinementHints':
      // Takes off the two fields that protobuf adds to its messages. The options are messages too,
      // so their fields are picked one by one.
      return {
        type: 'refinement_hints',
        hints: event.value.hints.map(({ $typeName: _, $unknown: __, options, ...hint }) => ({
          ...hint,
          options: options.map(({ label, value, selected }) => ({ label, value, selected })),
        })),
      };
    default:
      return undefined;
  }
}
