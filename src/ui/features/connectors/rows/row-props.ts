import type { BrowserExtensionEntry } from '../model/browser-extension-entry.ts';
import type { Connector, ConnectorConnection } from '../model/connector-records.ts';

/** What one row of an app is made from. */
export interface ConnectorRowProps {
  /** The app in the catalogue. */
  connector?: Connector | undefined;
  connection?: ConnectorConnection | undefined;
  /** The row is one of our browser extensions. */
  webExtension?: BrowserExtensionEntry | undefined;
  /** All accounts at this app. */
  connectionsForType?: readonly ConnectorConnection[] | undefined;
  /** The app through which users connect an account of their own beside that of their team. */
  individualConnector?: Connector | undefined;
  /** "compact" has icons, "full" has buttons with texts. */
  variant?: 'compact' | 'full';
  isHovered?: boolean;
  isLoading?: boolean;
  /** The team's administrators look after the connection. */
  isAdminConnector?: boolean;
  canAddIndividualConnection?: boolean;
  onConnect: (entry: Connector | BrowserExtensionEntry) => Promise<unknown>;
  /** Connections that can be upgraded call it, too. */
  onReconnect: (connection: ConnectorConnection, connector: Connector) => void;
  onDisconnect: (entry: ConnectorConnection | BrowserExtensionEntry) => void;
  onMenuClose?: (() => void) | undefined;
}
