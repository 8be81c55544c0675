import { tagged } from '#runtime/logging/logger.ts';
import { exitApp } from '../exit/exit-clients.ts';
import { useSignedInNetworkCheck } from './network-checks.tsx';

const log = tagged('network-awareness');

/**
 * Says that the cloud can't be reached, for as long as that is so. Not in the launcher, whose rows say
 * themselves what they lack.
 */
export function NetworkNotice() {
  return useSignedInNetworkCheck({ restartVesk });
}

function restartVesk(): void {
  log.infoRemoteNoPii('Clicked restart vesk while the network was away');
  void exitApp('restart');
}
