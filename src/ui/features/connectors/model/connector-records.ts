import type { ConnectionRecord, ConnectorRecord } from '#api/records/connection.ts';
import type { BrowserExtensionEntry } from './browser-extension-entry.ts';

/** A work app that can be connected. */
export interface Connector extends ConnectorRecord {
  /** The app is being connected. */
  loading?: boolean;
}

/** An account of the user, or of their team, at a work app. */
export interface ConnectorConnection extends ConnectionRecord {
  /** The connection is being renewed or removed. */
  loading?: boolean;
  syncing?: boolean;
}

/** What lists of apps may mix. */
export type ConnectorEntry = Connector | ConnectorConnection | BrowserExtensionEntry;

export function isConnectorConnection(
  entry: ConnectorEntry | undefined,
): entry is ConnectorConnection {
  return entry !== undefined && 'id_attributes' in entry;
}

export function isBrowserExtensionEntry(
  entry: ConnectorEntry | undefined,
): entry is BrowserExtensionEntry {
  return entry !== undefined && Object.hasOwn(entry, 'installUrl');
}
