import { useEffect } from 'react';
import { refreshAllFeatureValues } from '#runtime/flags/client.ts';
import { tagged } from '#runtime/logging/logger.ts';

const log = tagged('network-awareness');

/** For what shows while there is no way to the cloud: when it goes away, there is one again. */
export function useRefreshFlagsAtEnd(): void {
  useEffect(
    () => () => {
      log.debug(
        'The notice is getting hidden, network is back online, refreshing feature values...',
      );
      refreshAllFeatureValues().catch((error: unknown) => {
        const text = 'Failed to refresh feature values after coming back online';
        log.errorRemoteNoPii(text, error);
      });
    },
    [],
  );
}
