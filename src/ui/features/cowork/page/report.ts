import { type PlainMessageKey, t } from '#i18n/i18n.ts';
import { reportLogOnlyError, reportNonFatalError } from '#runtime/errors/report.ts';
import { tagged } from '#runtime/logging/logger.ts';

const log = tagged('cowork-page');
const tags = { feature: 'cowork-page' };

/** The user has to know of it. What the agent or the cloud said may quote them: it stays on this machine. */
export function tellFailure(messageKey: PlainMessageKey, error: unknown): void {
  log.errorLocal(messageKey, error);
  reportNonFatalError(new Error(messageKey), t(messageKey), tags);
}

/** For failures that are only worth recording. */
export function noteFailure(message: string, error: unknown): void {
  log.errorLocal(message, error);
  reportLogOnlyError(new Error(message), message, tags);
}

/** The answer itself, or its failure, which is recorded. */
export async function noted<Value>(answer: Promise<Value>, message: string): Promise<Value> {
  try {
    return await answer;
  } catch (error) {
    noteFailure(message, error);
    throw error;
  }
}
