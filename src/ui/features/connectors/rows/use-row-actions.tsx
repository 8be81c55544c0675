import { type ReactNode, useCallback, useMemo } from 'react';
import { useAnalytics } from '#analytics/events/analytics-context.ts';
import { openExternalUrl } from '#runtime/service-clients/open-external-url.ts';
import type { ConnectEventOptions } from '../connect/connect-events.ts';
import { useConnectConnector } from '../connect/use-connect-connector.ts';
import { type ConnectorConnection, isBrowserExtensionEntry } from '../model/connector-records.ts';
import { useRemoveConnection, useReplaceConnection } from '../model/use-connection-states.ts';
import { useConnectWithPrompts } from '../prompts/use-connect-with-prompts.tsx';
import { disconnectConnection } from './disconnect-connection.ts';
import { reconnectConnection } from './reconnect-connection.ts';
import type { ConnectorRowProps } from './row-props.ts';

/** Attempts after the first to remove a connection while the cloud can't be reached. */
const maxRetries = 3;

export interface RowActions
  extends Pick<ConnectorRowProps, 'onConnect' | 'onReconnect' | 'onDisconnect'> {
  /** Connects the user's own account beside the one that their team has connected. */
  onConnectPrivate: ConnectorRowProps['onConnect'];
  prompts: ReactNode;
}

/** What the rows of a list do. Draw the prompts beside the list. */
export function useRowActions(options: ConnectEventOptions = {}): RowActions {
  const { connect, prompts } = useConnectWithPrompts(options);
  const reconnect = useConnectConnector(options);
  const setConnection = useReplaceConnection();
  const removeConnection = useRemoveConnection();
  const { reportQepEvent } = useAnalytics();
  const disconnect = useCallback(
    (connection: ConnectorConnection) =>
      disconnectConnection({
        connection,
        setConnection,
        removeConnection,
        maxRetries,
        reportQepEvent,
      }),
    [setConnection, removeConnection, reportQepEvent],
  );
  return useMemo(
    () => ({
      prompts,
      async onConnect(entry) {
        if (isBrowserExtensionEntry(entry)) openExternalUrl(entry.installUrl);
        else connect(entry);
      },
      async onConnectPrivate(entry) {
        if (!isBrowserExtensionEntry(entry)) connect(entry, true);
      },
      onReconnect(connection, connector) {
        void reconnectConnection(connection, connector, setConnection, reconnect, disconnect);
      },
      onDisconnect(entry) {
        // Only the browser itself can remove it; its shop leads there.
        if (isBrowserExtensionEntry(entry)) openExternalUrl(entry.installUrl);
        else void disconnect(entry);
      },
    }),
    [prompts, connect, reconnect, disconnect, setConnection],
  );
}
