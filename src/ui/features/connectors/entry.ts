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
