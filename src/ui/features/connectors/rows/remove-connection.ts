import { apiErrorTag, isApiResponseError } from '#api/api-response-error.ts';
import type { ConnectorPlatform } from '#api/records/connection.ts';
import { getp } from '#mesh/services.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { Backoff, retryWithBackoff } from '#runtime/retry-with-backoff.ts';

const log = tagged('removeConnectionWithRetries');

/** Milliseconds between the attempts: the first and the longest. */
const delays = [500, 4000] as const;

/** Tries again when the cloud can't be reached, not when it refuses. */
export async function removeConnectionWithRetries(
  connectionId: string,
  platform: ConnectorPlatform,
  type: string,
  maxRetries: number,
): Promise<void> {
  const remove = () =>
    getp('hvk-api').callApiV2('veskConnectorMetadataRemoveConnection', {
      connection_id: connectionId,
      connector_platform: platform,
      connector_type: type,
    });
  try {
    await retryWithBackoff(remove, {
      numAttempts: maxRetries + 1,
      backoff: new Backoff(...delays),
      logError(failure) {
        if (isApiResponseError(failure) && failure.status < 500) throw failure;
        log.warnRemoteNoPii('A connection could not be removed yet', failure);
      },
    });
  } catch (error) {
    // An earlier attempt has reached the cloud, only its answer was lost.
    const isGone = isApiResponseError(error) && apiErrorTag(error.error) === 'connection_not_found';
    if (!isGone) throw error;
  }
}
