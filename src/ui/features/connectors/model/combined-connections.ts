/*
 * Merges connections, catalogue apps and browser extensions into one list, and picks out the
 * connections that need reconnecting or can be upgraded. Connections come first, in the order of
 * their atom, which decides the account that stands for its type once further ones are dropped. A
 * single memo makes all the lists, so they change together.
 */
import { useAtomValue } from 'jotai';
import { useMemo } from 'react';
import { allowsMultipleConnections, useMultiAccountConnectorTypes } from './account-rules.ts';
import { useBrowserExtensionEntries } from './browser-extensions.tsx';
import { getConnectionInfo, needsReconnecting } from './connection-info.ts';
import {
  connectionsAtom,
  connectionsByTypeAtom,
  connectorsAtom,
  typeOfConnection,
} from './connection-states.ts';
import { type ConnectorEntry, isConnectorConnection } from './connector-records.ts';

/**
 * Stands outside the hook so that the default is one and the same function. Written inline it
 * would be new at each render and defeat the memo.
 */
const all = () => true;

/**
 * One list of everything that can be connected: the user's connections, the apps without one, and our
 * browser extensions. Keep the filter the same function, or the lists are made anew each time.
 */
export function useCombinedConnections(filter: (entry: ConnectorEntry) => boolean = all) {
  const connectionList = useAtomValue(connectionsAtom);
  const connectionsByType = useAtomValue(connectionsByTypeAtom);
  const catalogue = useAtomValue(connectorsAtom);
  const extensions = useBrowserExtensionEntries();
  const multiAccountTypes = useMultiAccountConnectorTypes();
  const data = useMemo(() => {
    const connections = connectionList.data.filter(filter);
    const described = connections.map((connection) => ({
      connection,
      info: getConnectionInfo(connection),
    }));
    // A connection that needs reconnecting is kept out of the upgrades, so it never appears in
    // both lists.
    const healthy = described.filter(({ info }) => !needsReconnecting(info));
    // A federated connection counts as upgradable while the user has no account of their own
    // beneath it, even if the record announces no upgrade.
    const upgradable = healthy.filter(
      ({ info }) => (info.isFederatedConnector && !info.childConnection) || info.upgradeAvailable,
    );
    // Catalogue apps are checked against all connections, not the filtered ones: an app whose
    // connection the filter rejects doesn't come back as unconnected. Apps without a type look up
    // '', which is never a key in the map, and so they stay.
    const combined = [
      ...connectionList.data,
      ...catalogue.data.filter(({ id_attrs }) => !connectionsByType.has(id_attrs?.type ?? '')),
      ...extensions.data,
    ].filter(filter);
    return {
      connections,
      reauthConnections: described
        .filter(({ info }) => needsReconnecting(info))
        .map(({ connection }) => connection),
      upgradeConnections: upgradable.map(({ connection }) => connection),
      combined,
      /** One row for all accounts at an app that may have several. */
      combinedDeduplicated: withoutFurtherAccounts(combined, multiAccountTypes),
    };
  }, [filter, connectionList, connectionsByType, catalogue, extensions, multiAccountTypes]);
  // The two flags aren't opposites: a source that nobody has loaded yet is neither loaded nor
  // loading.
  const lists = [connectionList, catalogue, extensions];
  return {
    data,
    loaded: lists.every(({ loaded }) => loaded),
    loading: lists.some(({ loading }) => loading),
  };
}

/**
 * Keeps the first connection of each type that may have several accounts. With `multiAccountTypes`
 * of ['a'] and connections a1, a2, b1, b2, the result is a1, b1, b2.
 */
export function withoutFurtherAccounts(
  entries: readonly ConnectorEntry[],
  multiAccountTypes: readonly string[],
): ConnectorEntry[] {
  const seen = new Set<string>();
  return entries.filter((entry) => {
    const type = isConnectorConnection(entry) && typeOfConnection(entry);
    // Catalogue apps, extensions and connections without a type are never treated as duplicates.
    if (!type) return true;
    const isMulti =
      multiAccountTypes.includes('*') ||
      multiAccountTypes.includes(type) ||
      allowsMultipleConnections(type);
    if (!isMulti) return true;
    const isFirst = !seen.has(type);
    seen.add(type);
    return isFirst;
  });
}
