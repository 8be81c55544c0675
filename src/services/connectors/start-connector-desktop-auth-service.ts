import { Observable, type Subscriber, timeout } from 'rxjs';
import type { ConnectionRecord } from '#api/records/connection.ts';
import { type PromiseHandle, provide } from '#mesh/services.ts';
import { buildSettings } from '#runtime/build-settings.ts';
import { tagged } from '#runtime/logging/logger.ts';
import type {
  ConnectorDesktopAuthService,
  ConnectorsService,
  SettledConnectorAuths,
} from './contract.ts';

const log = tagged('connector-desktop-auth');

interface Wait {
  connectorId: string;
  /** What was connected before the user went to the browser: that isn't what they wait for. */
  before: Promise<readonly ConnectionRecord[]>;
  caller: Subscriber<{ connectionId: string }>;
}

export function startConnectorDesktopAuthService(
  connectors: Pick<PromiseHandle<ConnectorsService>, 'getConnections' | 'refreshConnectionsList'>,
): Readonly<ConnectorDesktopAuthService> {
  /** In the order in which they began. Two windows may wait for the same connector. */
  const pendingConnectorAuths = new Set<Wait>();

  /** @param told the connection that a link names. Anybody can open a link: the list decides. */
  const settleAll = async (told?: string): Promise<SettledConnectorAuths> => {
    const resolved = new Set<string>();
    const rejected = new Set<string>();
    // Those that begin from now on aren't meant.
    const waits = [...pendingConnectorAuths];
    try {
      const connections = waits.length ? await connectors.refreshConnectionsList() : [];
      for (const { connectorId, before, caller } of waits) {
        const own = connections.filter((it) => it.id_attributes?.connector?.id === connectorId);
        const connectionId = findNewConnection(own, await before, told);
        (connectionId ? resolved : rejected).add(connectorId);
        if (connectionId) caller.next({ connectionId });
        else caller.error(new Error('Connection not found'));
      }
    } catch (error) {
      for (const { caller } of waits) caller.error(error);
      throw error;
    }
    return { resolvedConnectorIds: [...resolved], rejectedConnectorIds: [...rejected] };
  };

  return provide(
    'connector-desktop-auth',
    {
      waitForDesktopConnectorAuth: (connectorId) =>
        new Observable<{ connectionId: string }>((caller) => {
          const before = connectors.getConnections().catch((error: unknown) => {
            void log.warnRemoteNoPii('Nobody knows what was connected before', error);
            return [];
          });
          const wait = { connectorId, before, caller };
          pendingConnectorAuths.add(wait);
          return () => pendingConnectorAuths.delete(wait);
        }).pipe(timeout({ first: buildSettings.connectorSignInTimeLimitMs })),

      async completeDesktopConnectorAuth(connectorId, connectionId) {
        const isFailure = !connectorId || !connectionId;
        const isAwaited = [...pendingConnectorAuths].some((it) => it.connectorId === connectorId);
        if (isFailure || isAwaited) await settleAll(connectionId ?? undefined);
        // The user took longer than the wait, or began it before a restart: the app is connected.
        else await connectors.refreshConnectionsList();
      },

      resolvePendingConnectorAuths: () => settleAll(),
    },
    { dependencies: ['vesk-connectors'] },
  );
}

/** One that wasn't there before, or had to be connected again. */
function findNewConnection(
  connections: readonly ConnectionRecord[],
  before: readonly ConnectionRecord[],
  told: string | undefined,
): string | undefined {
  const found = connections.find((connection) => {
    const id = connection.id_attributes?.id;
    const old = before.find((it) => it.id_attributes?.id === id);
    return id && (id === told || !old || (isBroken(old) && !isBroken(connection)));
  });
  return found?.id_attributes?.id;
}

function isBroken({ connection_status }: ConnectionRecord): boolean {
  const status = connection_status?.['.tag'];
  return status === 'reauth' || status === 'expired';
}
