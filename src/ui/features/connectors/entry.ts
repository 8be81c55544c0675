/**
 * The work apps: which there are, which the user has connected, and how to connect one.
 */

// Who is connected

/** By type: what is connected, and all that the user may connect. */
export { connectionsByTypeAtom, connectorsByTypeAtom } from './model/connection-states.ts';
export type { Connector, ConnectorConnection, ConnectorEntry } from './model/connector-records.ts';
/** For everything that only reads. */
export { useConnectors } from './model/use-connectors.ts';

// Names and logos, whichever way a type is spelt

export {
  type ConnectorRegistryEntry,
  connectorRegistry,
  getConnectorRegistryEntry,
  getConnectorType,
  isKnownConnectorType,
} from './registry/connector-registry.ts';
export {
  getConnectorInfoDisplayName,
  getResultConnectorDisplayName,
  toConnectorSlug,
} from './registry/connector-texts.ts';

// Connecting

export type { ConnectResult } from './connect/connect-result.ts';
export { useConnectConnector } from './connect/use-connect-connector.ts';
/** The same after what an app wants to know or to tell first, with the message for the user. */
export { useConnectWithPrompts } from './prompts/use-connect-with-prompts.tsx';
/** Sends the user to an app's row in the settings, which begins to connect it when it is there. */
export { useRequestConnect } from './rows/pending-connect-request.ts';

// Suites, whose apps are connected with one sign-in

export {
  type ConnectorGroup,
  connectedConnectorGroupsAtom,
  connectorGroupsAtom,
} from './groups/connector-groups.tsx';
export { useConnectGroupConnector } from './groups/use-connect-group-connector.ts';
export { useGroupConnection } from './groups/use-group-connection.ts';

// In answers of the assistant

export { connectorCardRenderer } from './answer-card/connector-card-renderer.tsx';
