import type { ConnectorBranding } from '#api/records/connection.ts';
import { getConnectionInfo } from './connection-info.ts';
import type { ConnectorConnection } from './connector-records.ts';

/** Sorts the list itself. What has no name stays beside its neighbours. */
export function sortConnectorsByName<Entry extends { branding?: ConnectorBranding }>(
  entries: Entry[],
): Entry[] {
  return entries.sort((a, b) => {
    const [first, second] = [a, b].map(({ branding }) => branding?.display_name?.toLowerCase());
    return first === undefined || second === undefined ? 0 : first.localeCompare(second);
  });
}

/** A new list: what administrators look after, then the user's own. */
export function sortConnectionsTeamFirst(
  connections: readonly ConnectorConnection[],
): ConnectorConnection[] {
  const { team = [], own = [] } = Object.groupBy(connections, (connection) =>
    getConnectionInfo(connection).teamConnector ? 'team' : 'own',
  );
  return [...sortConnectorsByName(team), ...sortConnectorsByName(own)];
}
