import { catchError, defer, EMPTY, merge, type Observable, share, takeUntil } from 'rxjs';
import { get, getp } from '#mesh/services.ts';
import { tagged } from '#runtime/logging/logger.ts';
import type { ConnectorConnection } from './connector-records.ts';

const log = tagged('connectors');

/** The connections as they are, then as they change. */
export function followConnections(): Observable<ConnectorConnection[]> {
  const changes = get('vesk-connectors').listenForConnections().pipe(share());
  const first = defer(() => getp('vesk-connectors').getConnections()).pipe(
    // The next change brings the whole list.
    catchError((error: unknown) => {
      log.warnRemoteNoPii('Failed to get the connections', error);
      return EMPTY;
    }),
    takeUntil(changes),
  );
  return merge(changes, first);
}
