import { isApiResponseError } from '#api/api-response-error.ts';
import { t } from '#i18n/i18n.ts';
import { ensureErrorObject } from '#runtime/errors/report.ts';
import type { TaggedLogger } from '#runtime/logging/logger.ts';

/** Goes along with the events of attempts that have failed. */
export type ConnectFailureReason =
  | 'invalid_connector_properties'
  | 'duarc_popup_closed'
  | 'duarc_popup_quick_close'
  | 'duarc_popup_scope_retry'
  | 'access_denied'
  | 'duarc_account_auth';

/** The error's message is for the user. */
export class ConnectError extends Error {
  override readonly name = 'ConnectError';
  readonly reason: ConnectFailureReason;

  constructor(reason: ConnectFailureReason, message: string) {
    super(message);
    this.reason = reason;
  }
}

export function reasonOf(error: unknown): ConnectFailureReason {
  return error instanceof ConnectError ? error.reason : 'duarc_account_auth';
}

/** What the user reads. The cloud's own words come first, its error codes never. */
export function describeFailure(error: unknown, appName: string): string {
  if (!isApiResponseError(error)) {
    const { name, message } = ensureErrorObject(error);
    return namesOfSilence.has(name) ? t('network_error_message') : message;
  }
  return error.error.user_message?.text ?? t('error_detecting_new_connection', { appName });
}

/** Requests fail with these when no answer comes. From another process, a timeout has the name of its class. */
const namesOfSilence: ReadonlySet<string> = new Set(['TypeError', 'TimeoutError', 'DOMException']);

/** What users did themselves is nothing to look into. */
const reasonsOfUsers: ReadonlySet<ConnectFailureReason> = new Set([
  'duarc_popup_closed',
  'duarc_popup_quick_close',
  'duarc_popup_scope_retry',
  'access_denied',
]);

export function logFailure(
  log: TaggedLogger,
  text: string,
  details: Readonly<Record<string, unknown>>,
  error: unknown,
): void {
  const reason = reasonOf(error);
  if (reasonsOfUsers.has(reason)) return;
  // Messages for the user may repeat what they have entered, which may be secret.
  const message = error instanceof ConnectError ? undefined : ensureErrorObject(error).message;
  log.errorRemoteNoPii(text, { ...details, reason, message });
}
