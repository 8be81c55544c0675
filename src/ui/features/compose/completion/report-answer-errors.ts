/*
 * Reports answers that failed, came back empty or repeated the truncation marker. All three
 * reports take their details from describe, which turns the texts into lengths.
 */
import type { ChatMessage } from '#chat-model/compose-message.ts';
import { ensureErrorObject, reportLogOnlyError } from '#runtime/errors/report.ts';
import { tagged } from '#runtime/logging/logger.ts';

const log = tagged('compose/answers');

/** Stands for a draft in the history that the assistant gets. */
export const truncationMarker = '[Message truncated for size]';

/** Says how long the message was and when, never what it said. */
export function reportAnswerException(message: ChatMessage, error: unknown): void {
  reportLogOnlyError(ensureErrorObject(error), '[Assistant] Assistant response exception', {
    ...describe(message),
  });
}

export function reportNoAnswer(message: ChatMessage): void {
  const text = '[Assistant] Assistant no_response error';
  reportLogOnlyError(new Error(text), text, describe(message));
}

/** The assistant has repeated what only stands for a draft. */
export function reportTruncationMarkerLeak(message: ChatMessage): void {
  const { role, text, rawPromptText = '', actionContext, type } = message;
  if (role !== 'assistant' || !text.includes(truncationMarker)) return;
  // Messages that come with a draft carry the marker in rawPromptText on purpose, so the marker
  // there alone is no leak. It is reported only if the visible text has it as well.
  if (!rawPromptText.includes(truncationMarker)) return;
  const report = `[Assistant] "${truncationMarker}" in assistant response`;
  log.errorRemoteNoPii(report);
  // An absent list and an empty list of sources both come out as 'none'.
  reportLogOnlyError(new Error(report), report, {
    ...describe(message),
    messageRole: role,
    messageType: type,
    actionContextType: actionContext?.type ?? 'none',
    followUpSuggestionCount: message.followUpSuggestions?.length ?? 0,
    referencingSources:
      message.referencingSources?.map((source) => source.type).join(',') || 'none',
  });
}

/**
 * The keys say "user", but the leak report passes an assistant message. A missing raw text counts
 * as length 0 and a missing time as '0'.
 */
function describe({ text, rawPromptText = '', ts = 0 }: ChatMessage) {
  return {
    userMessageTextLength: text.length,
    userMessageRawPromptTextLength: rawPromptText.length,
    userMessageTimestamp: String(ts),
  };
}
