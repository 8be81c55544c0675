import { atom } from 'jotai';
import { defer, merge, of, retry, switchMap, timer } from 'rxjs';
import { getp, get as getService } from '#mesh/services.ts';
import { buildSettings } from '#runtime/build-settings.ts';
import { followStream } from '#runtime/follow-stream.ts';
import {
  type Connector,
  type ConnectorConnection,
  type ConnectorEntry,
  isConnectorConnection,
} from './connector-records.ts';
import { followConnections } from './follow-connections.ts';

/**
 * What rows and connect flows of this page work on: unlike what `useConnectors` gives, it also tells
 * what is being connected or removed right now.
 */
export interface LoadedList<Entry> {
  data: readonly Entry[];
  loaded: boolean;
  loading: boolean;
}

/** The user's connections. */
export const connectionsAtom = atom(notLoaded<ConnectorConnection>());

/** The catalogue: all apps that the user may connect, and those that are connected. */
export const connectorsAtom = atom(notLoaded<Connector>());

/** Both follow the service while anybody looks at them. */
connectionsAtom.onMount = (put) => {
  const following = followStream(followConnections).subscribe((connections) =>
    put(({ data }) => loadedList(keepConnectionFlags(data, connections))),
  );
  return () => following.unsubscribe();
};

connectorsAtom.onMount = (put) => {
  const load = defer(() => getp('vesk-connectors').getCachedOrListConnectors()).pipe(
    retry({ delay: () => timer(buildSettings.connectorsRetryDelayMs) }),
  );
  const changes = () => getService('vesk-connectors').listenForConnections();
  const following = merge(of(undefined), followStream(changes))
    .pipe(switchMap(() => load))
    .subscribe((connectors) => put(({ data }) => loadedList(keepConnectorFlags(data, connectors))));
  return () => following.unsubscribe();
};

const askForConnections = inOrder(fetchConnections);
const askForConnectors = inOrder<Connector[]>(() => getp('vesk-connectors').listConnectors());

/** Asks the cloud. Answers the connections as it gave them. */
export const refreshConnectionsAtom = atom(null, (_get, set) =>
  askForConnections((connections) =>
    set(connectionsAtom, ({ data }) => loadedList(keepConnectionFlags(data, connections))),
  ),
);

export const refreshConnectorsAtom = atom(null, (_get, set) =>
  askForConnectors((connectors) =>
    set(connectorsAtom, ({ data }) => loadedList(keepConnectorFlags(data, connectors))),
  ),
);

/** Empty until the connections are there. Of several accounts at one app it has the last. */
export const connectionsByTypeAtom = atom((get): ReadonlyMap<string, ConnectorConnection> => {
  const { data, loaded } = get(connectionsAtom);
  return new Map(loaded ? data.flatMap((it) => keyed(typeOfConnection(it), it)) : []);
});

export const connectionsListByTypeAtom = atom(
  (get): ReadonlyMap<string, readonly ConnectorConnection[]> => {
    const { data, loaded } = get(connectionsAtom);
    return loaded ? Map.groupBy(data, (it) => typeOfConnection(it) ?? '') : new Map();
  },
);

/** The apps that the user may connect, with whether that is under way. */
export const connectorsByTypeAtom = atom(
  (get): ReadonlyMap<string, Connector> =>
    new Map(get(connectorsAtom).data.flatMap((it) => keyed(it.id_attrs?.type, it))),
  (_get, set, type: string, connector: Connector) =>
    set(connectorsAtom, (list) => ({
      ...list,
      data: list.data.map((it) => (it.id_attrs?.type === type ? connector : it)),
    })),
);

/** All connections, each with its connector, fresh from the cloud. */
export function fetchConnections(): Promise<ConnectorConnection[]> {
  return getp('vesk-connectors').refreshConnectionsList();
}

/** Only shows an answer while none to a later question has come. */
function inOrder<Answer>(ask: () => Promise<Answer>) {
  let asked = 0;
  let shown = 0;
  return async (show: (answer: Answer) => void): Promise<Answer> => {
    asked += 1;
    const turn = asked;
    const answer = await ask();
    if (turn > shown) {
      shown = turn;
      show(answer);
    }
    return answer;
  };
}

export function typeOfConnection({ id_attributes }: ConnectorConnection): string | undefined {
  return id_attributes?.connector?.type;
}

/** The browser extension has an entry of its own. */
export function isNotBrowserExtensionConnection(entry: ConnectorEntry): boolean {
  return !isConnectorConnection(entry) || typeOfConnection(entry) !== 'browser_extension';
}

/** An app that somebody has connected. Everybody has the maker's own storage. */
export function isConnectedApp(connection: ConnectorConnection): boolean {
  return isNotBrowserExtensionConnection(connection) && typeOfConnection(connection) !== 'havlund';
}

function notLoaded<Entry>(): LoadedList<Entry> {
  return { data: [], loaded: false, loading: false };
}

function loadedList<Entry>(data: readonly Entry[]): LoadedList<Entry> {
  return { data, loaded: true, loading: false };
}

function keyed<Value>(key: string | undefined, value: Value): [string, Value][] {
  return key ? [[key, value]] : [];
}

/** What is under way goes on when a new list comes. */
function keepConnectionFlags(
  before: readonly ConnectorConnection[],
  connections: readonly ConnectorConnection[],
): ConnectorConnection[] {
  const old = new Map(before.map((it) => [it.id_attributes?.id, it]));
  return connections.map((connection) => {
    const { loading = false, syncing = false } = old.get(connection.id_attributes?.id) ?? {};
    return { ...connection, loading, syncing };
  });
}

function keepConnectorFlags(
  before: readonly Connector[],
  connectors: readonly Connector[],
): Connector[] {
  const old = new Map(before.map((it) => [it.id_attrs?.type, it]));
  return connectors.map((connector) => ({
    ...connector,
    loading: old.get(connector.id_attrs?.type)?.loading ?? false,
  }));
}
