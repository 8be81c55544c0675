import { SearchAttemptEndReason } from '#analytics/sessions/session-managers.ts';
import type { ResultType } from '#typeahead/model.ts';

/** Why an attempt to find something in the omnibox ended. */
export const EndReason = {
  ...SearchAttemptEndReason,
  NAVIGATED_TO_CHAT: 'navigated_to_chat',
  TYPEAHEAD_CLOSED: 'typeahead_closed',
  RESULT_LAUNCHED: 'typeahead_result_launched',
} as const;

/** Undefined for rows after which the user goes on searching. */
export function endReasonOf(type: ResultType): string | undefined {
  switch (type) {
    case 'suggested-query':
    case 'previous-query':
    case 'search-filter':
    case 'math-calculation':
      return undefined;
    case 'ask-user-query':
    case 'answer-suggestion':
    case 'recent-chat':
    case 'write-user-query':
    case 'draft-with-source':
    case 'draft-from-template':
    case 'draft-from-tone':
      return EndReason.NAVIGATED_TO_CHAT;
    default:
      return EndReason.RESULT_LAUNCHED;
  }
}
