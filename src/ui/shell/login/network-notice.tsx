import type { Query } from '@tanstack/react-query';
import { tagged } from '#runtime/logging/logger.ts';
import { cloudIsBack$ } from '#ui/page/queries/cloud-is-back.ts';
import { queryClient } from '#ui/page/queries/query-client.ts';
import { exitApp } from '../exit/exit-clients.ts';
import { useSignedInNetworkCheck } from './network-checks.tsx';

const log = tagged('network-awareness');

/**
 * Says that the cloud can't be reached, for as long as that is so. Not in the launcher, whose rows say
 * themselves what they lack.
 */
export function NetworkNotice() {
  return useSignedInNetworkCheck({ restartVesk, onRecovery: loadFailedAgain });
}

/** Pages that show a failure needn't be asked to try again. */
function loadFailedAgain(): void {
  const predicate = ({ state }: Query) => state.status === 'error';
  void queryClient.refetchQueries({ type: 'active', predicate });
  cloudIsBack$.next();
}

function restartVesk(): void {
  log.infoRemoteNoPii('Clicked restart vesk while the network was away');
  void exitApp('restart');
}
