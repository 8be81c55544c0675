/*
 * Gives components their access to the connection and connector atoms. Of these hooks only
 * `useConnectionsState` subscribes to a value; the others hand out functions, so using them
 * doesn't render a component again when the lists change. Replacing and removing write a new list
 * through the same atom that is read here.
 */
import { useAtomValue, useSetAtom, useStore } from 'jotai';
import { useCallback } from 'react';
import {
  connectionsAtom,
  connectorsAtom,
  connectorsByTypeAtom,
  type LoadedList,
  refreshConnectionsAtom,
  refreshConnectorsAtom,
} from './connection-states.ts';
import type { Connector, ConnectorConnection } from './connector-records.ts';

export const useConnectionsState = (): LoadedList<ConnectorConnection> =>
  useAtomValue(connectionsAtom);
export const useSetConnections = () => useSetAtom(connectionsAtom);
export const useRefreshConnections = () => useSetAtom(refreshConnectionsAtom);
export const useSetConnectors = () => useSetAtom(connectorsAtom);
export const useRefreshConnectors = () => useSetAtom(refreshConnectorsAtom);
/** By the type of the connector that the new record replaces. */
export const useSetConnectorByType = (): ((type: string, connector: Connector) => void) =>
  useSetAtom(connectorsByTypeAtom);

export type ReplaceConnection = (id: string, changes: Partial<ConnectorConnection>) => void;

/** Changes what a connection's record says. Fails as long as the connections aren't loaded. */
export function useReplaceConnection(): ReplaceConnection {
  const store = useStore();
  return useCallback(
    (id, changes) => {
      // Read from the store at the time of the call, so the callback stays the same while the list
      // changes.
      if (!store.get(connectionsAtom).loaded) throw new Error('connections not loaded');
      // The merge is shallow: a nested object in `changes`, such as a status, replaces the old one
      // whole. An unknown id leaves the records as they are.
      store.set(connectionsAtom, (list) => ({
        ...list,
        data: list.data.map((it) => (it.id_attributes?.id === id ? { ...it, ...changes } : it)),
      }));
    },
    [store],
  );
}

/**
 * Needs no loaded list, unlike replacing. Records without an id stay.
 */
export function useRemoveConnection(): (id: string) => void {
  const setConnections = useSetConnections();
  return useCallback(
    (id) =>
      setConnections((list) => ({
        ...list,
        data: list.data.filter((it) => it.id_attributes?.id !== id),
      })),
    [setConnections],
  );
}
