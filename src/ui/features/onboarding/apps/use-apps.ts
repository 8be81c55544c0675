import { useCallback, useEffect, useState } from 'react';
import { ensureErrorObject, reportLogOnlyError } from '#runtime/errors/report.ts';
import {
  type Connector,
  type ConnectorConnection,
  type ConnectorEntry,
  isBrowserExtensionEntry,
  isConnectorConnection,
  isNotBrowserExtensionConnection,
  useCombinedConnections,
  useRefreshConnections,
  useRefreshConnectors,
} from '#ui/features/connectors/entry.ts';

export type AppEntry = Connector | ConnectorConnection;

const isApp = (entry: ConnectorEntry): entry is AppEntry =>
  !isBrowserExtensionEntry(entry) && isNotBrowserExtensionConnection(entry);

/** All work apps, asked for anew. Every step that shows them does so: the first one begins early. */
export function useApps() {
  const { data, loaded } = useCombinedConnections(isApp);
  const refreshConnections = useRefreshConnections();
  const refreshConnectors = useRefreshConnectors();
  const [hasFailed, setHasFailed] = useState(false);
  const refresh = useCallback(() => {
    setHasFailed(false);
    Promise.all([refreshConnectors(), refreshConnections()]).catch((error: unknown) => {
      reportLogOnlyError(ensureErrorObject(error), 'Failed to fetch onboarding connectors');
      setHasFailed(true);
    });
  }, [refreshConnectors, refreshConnections]);
  useEffect(refresh, [refresh]);
  const apps = data.combinedDeduplicated.filter(isApp);
  return {
    apps,
    connections: apps.filter(isConnectorConnection),
    isLoaded: loaded,
    /** There is nothing to show, and the cloud doesn't answer. */
    hasFailed: hasFailed && !loaded,
    retry: refresh,
  };
}
