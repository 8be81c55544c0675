/*
 * Gives components the current API environment and a function to change it. The setter only sends
 * the wish to the service, and the value shown changes when the service's stream reports it.
 */
import { useAtomValue } from 'jotai';
import { tap } from 'rxjs';
import { get, getp } from '#mesh/services.ts';
import { tagged } from '#runtime/logging/logger.ts';
import type { ApiEnvironment } from '#services/vesk-auth/contract.ts';
import { followed } from '#ui/page/followed.ts';

const log = tagged('api-environment');

const apiEnvironmentAtom = followed(() =>
  get('vesk-auth')
    .listenForApiEnvUpdates()
    .pipe(
      tap({
        next: (environment) =>
          log.debug('useApiEnvironment received new environment:', environment),
        error: (error: unknown) =>
          log.errorRemoteNoPii('Failed to subscribe to API environment changes', error),
      }),
    ),
);

/** Which back end answers, null until it is known, and how to choose another. */
export function useApiEnvironment(): [
  ApiEnvironment | null,
  (environment: ApiEnvironment) => void,
] {
  // Nothing received yet becomes null. The setter is the same function in each render, so effects
  // can depend on it.
  return [useAtomValue(apiEnvironmentAtom) ?? null, setApiEnvironment];
}

/**
 * Returns nothing to the caller, and a failure is only logged.
 */
function setApiEnvironment(environment: ApiEnvironment): void {
  getp('vesk-auth')
    .setApiEnvironment(environment)
    .catch((error: unknown) =>
      log.errorRemoteNoPii('Failed to set manual API environment override', error),
    );
}
