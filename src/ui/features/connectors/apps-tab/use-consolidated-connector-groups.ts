/*
 * Narrows the connector groups to those that can be offered whole: the flag is on, at least two
 * apps are still unconnected, and one of these fits the query. The atoms and flags feed one memo,
 * which first rules out all groups together and then looks at them one by one.
 */
import { useAtomValue } from 'jotai';
import { useMemo } from 'react';
import { useFeatureEnabled } from '#ui/page/flags/use-feature.ts';
import { type ConnectorGroup, connectorGroupsAtom } from '../groups/connector-groups.tsx';
import { getConnectionInfo } from '../model/connection-info.ts';
import {
  connectionsAtom,
  connectionsByTypeAtom,
  connectorsAtom,
} from '../model/connection-states.ts';
import { getSearchKeywords } from './search-keywords.ts';

/** Offered only while the user has connected no app of any suite by itself. */
export function useConsolidatedConnectorGroups(query = ''): readonly ConnectorGroup[] {
  const groups = useAtomValue(connectorGroupsAtom);
  const connections = useAtomValue(connectionsByTypeAtom);
  const areConnectorsLoaded = useAtomValue(connectorsAtom).loaded;
  const areConnectionsLoaded = useAtomValue(connectionsAtom).loaded;
  const isGoogleOn = useFeatureEnabled(
    'vesk_2026_01_22_app_settings_consolidated_google_connector',
  );
  const isMicrosoftOn = useFeatureEnabled(
    'vesk_2026_01_22_app_settings_consolidated_microsoft_connector',
  );
  return useMemo(() => {
    // While either list is missing, connected apps would look unconnected and a group could appear
    // only to vanish again.
    if (!areConnectorsLoaded || !areConnectionsLoaded) return [];
    const isOn = { google_suite: isGoogleOn, microsoft_suite: isMicrosoftOn };
    // What the team has connected isn't the user's choice.
    const isOwn = (type: string) => {
      const connection = connections.get(type);
      return connection !== undefined && !getConnectionInfo(connection).teamConnector;
    };
    // One own connection in one group hides the other groups as well.
    if (groups.some(({ connectorTypes }) => connectorTypes.some(isOwn))) return [];
    const word = query.toLowerCase();
    return groups.filter(({ groupId, connectors }) => {
      // Here the team's connections do count. Of three apps with one connected by the team, two
      // remain and the group stays; with two connected, one remains and the group goes.
      const remaining = connectors.filter(({ id_attrs }) => !connections.has(id_attrs?.type ?? ''));
      return (
        remaining.length > 1 &&
        isOn[groupId] &&
        (!query.trim() ||
          remaining.flatMap(getSearchKeywords).some((it) => it.toLowerCase().includes(word)))
      );
    });
  }, [
    groups,
    connections,
    areConnectorsLoaded,
    areConnectionsLoaded,
    isGoogleOn,
    isMicrosoftOn,
    query,
  ]);
}
