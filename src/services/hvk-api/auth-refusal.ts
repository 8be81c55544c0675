import { getp } from '#mesh/services.ts';
import { tagged } from '#runtime/logging/logger.ts';
import * as logoutClient from '#services/logout/client.ts';
import type { HavlundInitializationParameters } from '#services/vesk-auth/contract.ts';

const log = tagged('hvk-api');

/**
 * Tells the sign-in of a request that the cloud refused, so that the next one has a new token, or
 * signs the user out when nothing else helps. `accessToken` is the one that the request was sent
 * with.
 */
export async function handleRefusal(
  status: number,
  errorTag: string | undefined,
  parameters: HavlundInitializationParameters,
): Promise<void> {
  const reason = await getp('vesk-auth')
    .handleAuthErrorIfNeeded(status, errorTag, parameters)
    .catch((error: unknown) => {
      // The caller should learn of the refusal, not of this.
      log.warnRemoteNoPii('The sign-in could not handle a refusal', error);
    });
  if (reason) await logoutClient.logout(reason);
}
