import { atom, useAtomValue } from 'jotai';
import { useMemo } from 'react';
import { getp } from '#mesh/services.ts';
import { followed } from '#ui/page/followed.ts';
import type { Connector, ConnectorConnection } from './connector-records.ts';
import { followConnections } from './follow-connections.ts';

/** As the connectors service last told them; undefined until it has. */
const currentConnectionsAtom = followed(followConnections);

const factsAtom = atom((get) => describeConnections(get(currentConnectionsAtom)));

export interface UseConnectorsOptions {
  /** The team's own file storage counts among what is synced for the first time. */
  includeAdminManagedHavlundInitialSyncConnections?: boolean;
}

/** The user's connections and what is to be said of them, in step with every window. */
export function useConnectors({
  includeAdminManagedHavlundInitialSyncConnections: includesTeamStorage = false,
}: UseConnectorsOptions = {}) {
  const facts = useAtomValue(factsAtom);
  return useMemo(() => {
    const syncingConnections = facts.connections.filter((connection) =>
      isInFirstSync(connection, includesTeamStorage),
    );
    return {
      ...facts,
      syncingConnections,
      initialConnectionsAreSyncing: syncingConnections.length > 0,
      getConnections: (): Promise<ConnectorConnection[]> =>
        getp('vesk-connectors').getConnections(),
      /** Asks the cloud. What it answers reaches all who use the hook. */
      refreshConnectionsList: (): Promise<ConnectorConnection[]> =>
        getp('vesk-connectors').refreshConnectionsList(),
    };
  }, [facts, includesTeamStorage]);
}

function describeConnections(latest: readonly ConnectorConnection[] | undefined) {
  const connections = latest ?? [];
  const connectors = connections.flatMap(({ connector }): Connector[] =>
    connector?.id_attrs?.id ? [connector] : [],
  );
  const own = connections.filter((connection) => !isOfTeam(connection));
  const expiredConnections = own.filter((connection) => statusOf(connection) === 'expired');
  return {
    connections,
    /** An entry for each connection. */
    connectors,
    connectorsById: new Map(
      connectors.map((connector) => [connector.id_attrs?.type ?? '', connector]),
    ),
    expiredConnections,
    hasExpiredConnections: expiredConnections.length > 0,
    hasReauthConnections: own.some((connection) => statusOf(connection) === 'reauth'),
    /** Connections of the team that only its administrators can mend. */
    unhealthyAdminConnections: connections.filter(
      (connection) => isOfTeam(connection) && isBroken(connection),
    ),
    hasFinishedInitialFetch: latest !== undefined,
  };
}

function isInFirstSync(connection: ConnectorConnection, includesTeamStorage: boolean): boolean {
  const type = connection.id_attributes?.connector?.type;
  const counts = !isOfTeam(connection) || (includesTeamStorage && type === 'havlund');
  return (
    counts &&
    type !== 'browser_extension' &&
    !isBroken(connection) &&
    // An absent time doesn't mean that there was no sync yet.
    connection.sync_status?.sync_progress?.last_successful_sync_time === ''
  );
}

const statusOf = (connection: ConnectorConnection) => connection.connection_status?.['.tag'];

const isOfTeam = ({ metadata }: ConnectorConnection) => metadata?.owner?.owner?.['.tag'] === 'team';

function isBroken(connection: ConnectorConnection): boolean {
  const status = statusOf(connection);
  return status === 'expired' || status === 'reauth';
}
