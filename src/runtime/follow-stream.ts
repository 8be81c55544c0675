import { defer, type Observable, retry, throwError, timer } from 'rxjs';
import { ConnectionLostError, NoConnectionResponseError } from '#mesh/error-classes.ts';
import { buildSettings } from './build-settings.ts';

/**
 * Follows a stream of a service for as long as anybody listens. When the process behind it leaves,
 * as a worker that crashes, the stream is subscribed to again once that is back. Other failures end
 * it.
 *
 *     followStream(() => get('vesk-auth').listenForAccount())
 *
 * What the service announces in between is lost, so this is best for streams that begin with the
 * present state.
 */
export function followStream<Value>(subscribe: () => Observable<Value>): Observable<Value> {
  return defer(subscribe).pipe(
    retry({
      delay: (error: unknown) =>
        isMissingProcess(error) ? timer(buildSettings.streamRetryDelayMs) : throwError(() => error),
    }),
  );
}

function isMissingProcess(error: unknown): boolean {
  return error instanceof ConnectionLostError || error instanceof NoConnectionResponseError;
}
