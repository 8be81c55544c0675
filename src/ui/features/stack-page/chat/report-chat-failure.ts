/*
 * Reports whatever a chat step threw as a non-fatal error of stacks.
 */
import { t } from '#i18n/i18n.ts';
import { ensureErrorObject, reportNonFatalError } from '#runtime/errors/report.ts';

export function reportChatFailure(error: unknown): void {
  reportNonFatalError(ensureErrorObject(error), t('new_chat_error'), { feature: 'stacks' });
}
