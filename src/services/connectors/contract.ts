import type { Observable } from 'rxjs';
import type { ConnectionRecord, ConnectorRecord } from '#api/records/connection.ts';

/** The user's connected work apps, and those that there are. Runs in the main process. */
export interface ConnectorsService {
  /** Asks the cloud. */
  listConnections(): Promise<ConnectionRecord[]>;
  /** Asks the cloud only when its last answer is old. */
  getCachedOrListConnections(): Promise<ConnectionRecord[]>;
  listConnectors(): Promise<ConnectorRecord[]>;
  getCachedOrListConnectors(): Promise<ConnectorRecord[]>;
  /** One connection for each connector, as the last refresh found them, each with its connector. */
  getCachedConnectorConnections(): Promise<ConnectionRecord[]>;
  /**
   * All connections, each with its connector. Asks the cloud only when its last answers are old, and
   * gives what the last refresh found when it can't be reached.
   */
  getConnections(): Promise<ConnectionRecord[]>;
  /** Asks the cloud for both lists. Whoever follows the connections hears of what has changed. */
  refreshConnectionsList(): Promise<ConnectionRecord[]>;
  startRefreshConnectionsJob(): void;
  cancelRefreshConnectionsJob(): void;
  /** Changed connections from now on, each with its connector. */
  listenForConnections(): Observable<ConnectionRecord[]>;
  /** Forgets everything. */
  tearDown(): Promise<void>;
}

/** Waits for apps that the user connects in their browser. Runs in the main process. */
export interface ConnectorDesktopAuthService {
  /**
   * Gives the new connection of the connector. Fails when the user comes back without one, or after a
   * time limit. Begin to wait before the browser opens. Apps that one sign-in connects have the same
   * `suite`: they come back together.
   */
  waitForDesktopConnectorAuth(
    connectorId: string,
    suite?: string,
  ): Observable<{ connectionId: string }>;
  /** What the browser has sent back. Both are empty or null when nothing was connected. */
  completeDesktopConnectorAuth(
    connectorId: string | null,
    connectionId: string | null,
  ): Promise<void>;
  /** Ends all waits: those whose connector has a connection succeed, the others fail. */
  resolvePendingConnectorAuths(): Promise<SettledConnectorAuths>;
}

export interface SettledConnectorAuths {
  resolvedConnectorIds: string[];
  rejectedConnectorIds: string[];
}

declare module '#mesh/services.ts' {
  interface Services {
    'vesk-connectors': ConnectorsService;
    'connector-desktop-auth': ConnectorDesktopAuthService;
  }
}
