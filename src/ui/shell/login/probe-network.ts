import { isApiResponseError } from '#api/api-response-error.ts';
import { getp } from '#mesh/services.ts';
import { dedupeConcurrentCalls } from '#runtime/dedupe-concurrent-calls.ts';
import { tagged } from '#runtime/logging/logger.ts';

const log = tagged('network-awareness');

/** Asks the cloud for an echo, which needs no signed-in user. Any answer means that there is a way. */
export const probeNetwork = dedupeConcurrentCalls(async (): Promise<'network_error' | 'ok'> => {
  log.debug('Calling check app api...');
  try {
    await getp('hvk-api').callApiV2('checkApp', { query: 'echo network' }, 'app');
    return 'ok';
  } catch (error) {
    if (isApiResponseError(error)) return 'ok';
    log.debug('Error fetching network awareness:', error);
    return 'network_error';
  }
});
