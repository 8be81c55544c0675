import { SearchAttemptEndReason } from '#analytics/sessions/session-managers.ts';
import type { RowEnding } from '../kinds/row-kind.ts';

/** Why an attempt to find something in the omnibox ended. */
export const EndReason = {
  ...SearchAttemptEndReason,
  NAVIGATED_TO_CHAT: 'navigated_to_chat',
  TYPEAHEAD_CLOSED: 'typeahead_closed',
  RESULT_LAUNCHED: 'typeahead_result_launched',
} as const;

/** Undefined where the user goes on searching. */
export function endReasonOf(ending: RowEnding): string | undefined {
  if (ending === 'chat') return EndReason.NAVIGATED_TO_CHAT;
  return ending === 'opened' ? EndReason.RESULT_LAUNCHED : undefined;
}
