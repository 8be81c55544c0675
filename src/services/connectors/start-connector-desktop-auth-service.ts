import { exhaustMap, interval, Observable, type Subscriber, timeout } from 'rxjs';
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
  /**
   * What was connected before the user went to the browser: that isn't what they wait for. Undefined when
   * nobody knows.
   */
  before: Promise<readonly ConnectionRecord[] | undefined>;
  /** Apps with the same one are connected by one sign-in, and come back together. */
  suite: string | undefined;
  caller: Subscriber<{ connectionId: string }>;
}

export function startConnectorDesktopAuthService(
  connectors: Pick<PromiseHandle<ConnectorsService>, 'getConnections' | 'refreshConnectionsList'>,
): Readonly<ConnectorDesktopAuthService> {
  /** In the order in which they began. Two windows may wait for the same connector. */
  const pendingConnectorAuths = new Set<Wait>();

  /** @param told the connection that a link names. Anybody can open a link: the list decides. */
  const settle = async (waits: readonly Wait[], told?: string): Promise<SettledConnectorAuths> => {
    const resolved = new Set<string>();
    const rejected = new Set<string>();
    try {
      const connections = waits.length ? await connectors.refreshConnectionsList() : [];
      for (const { connectorId, before, caller } of waits) {
        const own = ofConnector(connections, connectorId);
        const connectionId = findNewConnection(own, (await before) ?? [], told);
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

  const complete = async (connectorId: string | null, connectionId: string | null) => {
    const waits = [...pendingConnectorAuths];
    // Nobody says which one has failed.
    if (!connectorId || !connectionId) return void (await settle(waits));
    const awaited = waits.filter((it) => it.connectorId === connectorId);
    // For other apps the user may still be in the browser.
    const suites = new Set(awaited.flatMap(({ suite }) => suite ?? []));
    const meant = waits.filter(
      (it) => awaited.includes(it) || (it.suite !== undefined && suites.has(it.suite)),
    );
    if (meant.length > 0) await settle(meant, connectionId);
    // The user took longer than the wait, or began it before a restart: the app is connected.
    else await connectors.refreshConnectionsList();
  };

  /** Browsers ask before they open a link, and users may say no: their app is connected all the same. */
  const look = async ({ connectorId, before }: Wait) => {
    const known = await before;
    if (!known) return;
    try {
      const own = ofConnector(await connectors.refreshConnectionsList(), connectorId);
      const connectionId = findNewConnection(own, known);
      if (connectionId) await complete(connectorId, connectionId);
    } catch (error) {
      log.debug('Nobody knows yet whether the app is connected', error);
    }
  };

  return provide(
    'connector-desktop-auth',
    {
      waitForDesktopConnectorAuth: (connectorId, suite) =>
        new Observable<{ connectionId: string }>((caller) => {
          const before = connectors.getConnections().catch((error: unknown) => {
            log.warnRemoteNoPii('Nobody knows what was connected before', error);
            return undefined;
          });
          const wait = { connectorId, before, suite, caller };
          pendingConnectorAuths.add(wait);
          const looks = interval(buildSettings.connectorSignInLookIntervalMs)
            .pipe(exhaustMap(() => look(wait)))
            .subscribe();
          return () => {
            looks.unsubscribe();
            pendingConnectorAuths.delete(wait);
          };
        }).pipe(timeout({ first: buildSettings.connectorSignInTimeLimitMs })),

      completeDesktopConnectorAuth: complete,
      resolvePendingConnectorAuths: () => settle([...pendingConnectorAuths]),
    },
    { dependencies: ['vesk-connectors'] },
  );
}

function ofConnector(connections: readonly ConnectionRecord[], connectorId: string) {
  return connections.filter((it) => it.id_attributes?.connector?.id === connectorId);
}

/** The connection that wasn't there before, or had to be connected again. */
function findNewConnection(
  connections: readonly ConnectionRecord[],
  before: readonly ConnectionRecord[],
  told?: string,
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
