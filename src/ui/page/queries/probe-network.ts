import { isApiResponseError, isCloudFault } from '#api/api-response-error.ts';
import { getp } from '#mesh/services.ts';
import { dedupeConcurrentCalls } from '#runtime/dedupe-concurrent-calls.ts';
import { tagged } from '#runtime/logging/logger.ts';

const log = tagged('network-awareness');

/** There is no way to the cloud, or there is one and the cloud itself doesn't work. */
export type NetworkProblem = 'network_error' | 'cloud_error';

/** Asks the cloud for an echo, which needs no signed-in user. A refusal shows as well that it works. */
export const probeNetwork = dedupeConcurrentCalls(async (): Promise<NetworkProblem | 'ok'> => {
  log.debug('Calling check app api...');
  try {
    await getp('hvk-api').callApiV2('checkApp', { query: 'echo network' }, 'app');
    return 'ok';
  } catch (error) {
    if (isApiResponseError(error)) return isCloudFault(error) ? 'cloud_error' : 'ok';
    log.debug('Error fetching network awareness:', error);
    return 'network_error';
  }
});
