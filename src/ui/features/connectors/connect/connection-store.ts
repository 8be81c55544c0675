import type { createStore } from 'jotai';
import { getp } from '#mesh/services.ts';
import {
  connectionsAtom,
  connectorsByTypeAtom,
  refreshConnectionsAtom,
  refreshConnectorsAtom,
} from '../model/connection-states.ts';
import type { Connector, ConnectorConnection } from '../model/connector-records.ts';

/** What connecting reads and changes of this page's lists. */
export class ConnectionStore {
  readonly #store: ReturnType<typeof createStore>;

  constructor(store: ReturnType<typeof createStore>) {
    this.#store = store;
  }

  /** The connections, from the cloud where the page doesn't have them yet. */
  async load(): Promise<readonly ConnectorConnection[]> {
    return this.loaded ?? this.refresh();
  }

  /** Undefined until the connections are there. */
  get loaded(): readonly ConnectorConnection[] | undefined {
    const { data, loaded } = this.#store.get(connectionsAtom);
    return loaded ? data : undefined;
  }

  /** Fresh from the cloud. */
  refresh(): Promise<ConnectorConnection[]> {
    return this.#store.set(refreshConnectionsAtom);
  }

  refreshConnectors(): Promise<Connector[]> {
    return this.#store.set(refreshConnectorsAtom);
  }

  /** Shows of the connectors of these types whether they are being connected. */
  setLoading(types: readonly string[], loading: boolean): void {
    for (const type of types) {
      const connector = this.#store.get(connectorsByTypeAtom).get(type);
      if (connector) this.#store.set(connectorsByTypeAtom, type, { ...connector, loading });
    }
  }

  /** Every window hears of what has changed. Nobody waits for it. */
  tellOthers(): void {
    getp('vesk-connectors')
      .refreshConnectionsList()
      .catch(() => {});
  }
}
