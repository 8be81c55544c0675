/*
 * Supplies the onboarding with work apps and their connections, without those of the browser
 * extension. The entries come from the shared connector state, while a refresh of both lists
 * starts on mount, on retry and when the cloud is back after a failure.
 */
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
import { useWhenCloudIsBack } from '#ui/page/queries/cloud-is-back.ts';

export type AppEntry = Connector | ConnectorConnection;

const isApp = (entry: ConnectorEntry): entry is AppEntry =>
  !isBrowserExtensionEntry(entry) && isNotBrowserExtensionConnection(entry);

/** All work apps, asked for anew. Every step that shows them does so: the first one begins early. */
export function useApps() {
  const { data, loaded } = useCombinedConnections(isApp);
  const refreshConnections = useRefreshConnections();
  const refreshConnectors = useRefreshConnectors();
  const [failure, setFailure] = useState<Error>();
  // Returns nothing on purpose: it also serves as an effect, and React would take a returned value
  // for a cleanup. One failed request is enough to set the failure.
  const refresh = useCallback(() => {
    setFailure(undefined);
    Promise.all([refreshConnectors(), refreshConnections()]).catch((error: unknown) => {
      const reason = ensureErrorObject(error);
      reportLogOnlyError(reason, 'Failed to fetch onboarding connectors');
      setFailure(reason);
    });
  }, [refreshConnectors, refreshConnections]);
  useEffect(refresh, [refresh]);
  // Without a failure this passes undefined, so there is nothing to repeat.
  useWhenCloudIsBack(failure && refresh);
  const apps = data.combinedDeduplicated.filter(isApp);
  return {
    apps,
    connections: apps.filter(isConnectorConnection),
    isLoaded: loaded,
    /** Set while there is nothing to show because the cloud doesn't answer. */
    failure: loaded ? undefined : failure,
    retry: refresh,
  };
}
