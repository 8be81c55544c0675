/**
 * The work apps: which there are, which the user has connected, and how to connect one.
 */

// Who is connected

/** By type: what is connected, and all that the user may connect. */
export {
  connectionsByTypeAtom,
  connectorsByTypeAtom,
  isConnectedApp,
  isNotBrowserExtensionConnection,
} from './model/connection-states.ts';
export type { Connector, ConnectorConnection, ConnectorEntry } from './model/connector-records.ts';
/** For everything that only reads. */
export { useConnectors } from './model/use-connectors.ts';

// Names and logos, whichever way a type is spelt

export {
  type ConnectorRegistryEntry,
  connectorRegistry,
  getConnectorRegistryEntry,
  getConnectorType,
  hasModeLogo,
  isKnownConnectorType,
} from './registry/connector-registry.ts';
export {
  getConnectorInfoDisplayName,
  getResultConnectorDisplayName,
  toConnectorSlug,
} from './registry/connector-texts.ts';

// Connecting

export { showConnectApps } from './apps-tab/show-connect-apps.tsx';

export { completeDuarcOauthConnection } from './confirm/complete-connection.ts';
export type { ConnectResult } from './connect/connect-result.ts';
export { useConnectConnector } from './connect/use-connect-connector.ts';
/** The same after what an app wants to know or to tell first, with the message for the user. */
export { useConnectWithPrompts } from './prompts/use-connect-with-prompts.tsx';
/** The app's row begins to connect it as soon as it is there: go to "/settings/apps" with it. */
export { usePendingConnectRequest, useRequestConnect } from './rows/pending-connect-request.ts';

// For pages with lists of apps of their own

export { useCombinedConnections } from './model/combined-connections.ts';
export {
  type ConnectionInfo,
  getConnectionInfo,
  getConnectorDescription,
  typeOfEntry,
} from './model/connection-info.ts';
export {
  isBrowserExtensionEntry,
  isConnectorConnection,
} from './model/connector-records.ts';
/** The states that such lists and the connecting share. */
export {
  useConnectionsState,
  useRefreshConnections,
  useRefreshConnectors,
  useSetConnections,
  useSetConnectorByType,
  useSetConnectors,
} from './model/use-connection-states.ts';
export { AppIcon } from './parts/app-icon.tsx';
export { ConnectorCard, type ConnectorCardProps } from './rows/connector-card.tsx';
export { useRowActions } from './rows/use-row-actions.tsx';

// Our browser extension

export {
  type BrowserExtensionOffer,
  getBrowserExtensionConnectors,
  openBrowserExtensionStore,
  useBrowserExtensionInstallOffer,
} from './model/browser-extensions.tsx';
export {
  findDefaultBrowser,
  getBrowserDisplayName,
  getBrowserIcon,
  getCurrentBrowserIcon,
  getCurrentBrowserName,
} from './model/current-browser.ts';
export {
  getBrowserExtensionVersion,
  isBrowserExtensionInstalled,
  isBrowserExtensionSidePanel,
  useIsBrowserExtensionInstalled,
} from './model/extension-signals.ts';

// Suites, whose apps are connected with one sign-in

export {
  type ConnectorGroup,
  connectedConnectorGroupsAtom,
  connectorGroupsAtom,
} from './groups/connector-groups.tsx';
export { GroupConnectPrompt } from './groups/group-connect-prompt.tsx';
export { useConnectGroupConnector } from './groups/use-connect-group-connector.ts';
export { useGroupConnection } from './groups/use-group-connection.ts';

// In answers of the assistant

export { connectorCardRenderer } from './answer-card/connector-card-renderer.tsx';
