/*
 * Turns a failure of unknown shape into one line of text. A record in `error` is searched first
 * for a user message, then for a summary, and is otherwise given as JSON; other failures yield
 * their message or string form.
 */
import { isRecord } from '#mesh/is-record.ts';

/** What went wrong with a route, for developers. */
export function formatPromptApiError(failure: unknown): string {
  if (failure === undefined || failure === null) return 'unknown error';
  if (isRecord(failure) && isRecord(failure.error)) {
    const { status, error: record } = failure;
    const suffix = typeof status === 'number' ? ` [HTTP ${status}]` : '';
    const { user_message: message, error_summary: summary, error } = record;
    const told = isRecord(message) && typeof message.text === 'string' && message.text.trim();
    if (told) return told + suffix;
    if (typeof summary === 'string' && summary.trim()) {
      const tag = isRecord(error) ? error['.tag'] : undefined;
      // The tag is added just when the summary doesn't contain it: "path/not_found" with the tag
      // "path" stays as it is, while the tag "other" adds " (other)".
      const isNamed = typeof tag !== 'string' || summary.includes(tag);
      return summary.trim() + (isNamed ? '' : ` (${tag})`) + suffix;
    }
    return JSON.stringify(record);
  }
  return failure instanceof Error ? failure.message : String(failure);
}

/** For callers that show the message and report the cause. */
export function toPromptError(cause: unknown): Error {
  return new Error(formatPromptApiError(cause), { cause });
}
