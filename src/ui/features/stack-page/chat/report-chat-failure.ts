import { ensureErrorObject, reportNonFatalError } from '#runtime/errors/report.ts';

export function reportChatFailure(error: unknown): void {
  reportNonFatalError(ensureErrorObject(error), 'new_chat_error', { feature: 'stacks' });
}
