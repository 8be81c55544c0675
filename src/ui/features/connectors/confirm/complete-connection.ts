/*
 * Asks the API to complete a sign-in and gives the ids, or throws an error with a reason from a
 * short fixed list. Callers can choose a text by that reason without knowing the API's own errors,
 * which stay attached as the cause.
 */
import { apiErrorTag, isApiResponseError } from '#api/api-response-error.ts';
import { getp } from '#mesh/services.ts';
import { tagged } from '#runtime/logging/logger.ts';

const log = tagged('completeDuarcOauthConnection');

export type ConnectionFailure = 'invalid_email_domain' | 'missing_connection_id' | 'other';

export class CompleteConnectionError extends Error {
  override readonly name = 'CompleteConnectionError';
  readonly reason: ConnectionFailure;

  constructor(reason: ConnectionFailure, options?: ErrorOptions) {
    // The message is made from the reason: 'invalid_email_domain' reads "invalid email domain".
    super(reason.replaceAll('_', ' '), options);
    this.reason = reason;
  }
}

/** Finishes the sign-in at an app from which the browser has just come back. */
export async function completeDuarcOauthConnection(
  requestId: string,
): Promise<{ connection_id: string; connector_id: string | undefined }> {
  try {
    const { connection_id, connector_id } = await getp('hvk-api').callApiV2(
      'duarcOauthCompleteOauthConnection',
      { request_id: requestId },
    );
    // Thrown inside the try, so it is logged like the other failures.
    if (!connection_id) throw new CompleteConnectionError('missing_connection_id');
    return { connection_id, connector_id };
  } catch (cause) {
    log.errorRemoteNoPii('completeDuarcOauthConnection failed with error', cause);
    // Passed on as it is; wrapped again, its reason would turn into 'other'.
    if (cause instanceof CompleteConnectionError) throw cause;
    const isEmail =
      isApiResponseError(cause) && apiErrorTag(cause.error) === 'email_domain_not_in_allowlist';
    throw new CompleteConnectionError(isEmail ? 'invalid_email_domain' : 'other', { cause });
  }
}
