/*
 * Flattens connection records and browser extension entries into one `ConnectionInfo`, so that
 * callers needn't know either shape. `getConnectionInfo` chooses between two describers, and the
 * one for connections derives the sync, ownership and federation flags from the raw record. The
 * functions at the end find types and descriptions, and take catalogue apps too, which have no
 * `ConnectionInfo`.
 */
import type { ConnectorPlatform } from '#api/records/connection.ts';
import { i18n, t } from '#i18n/i18n.ts';
import type { BrowserExtensionEntry, BrowserName } from './browser-extension-entry.ts';
import {
  type ConnectorConnection,
  type ConnectorEntry,
  isBrowserExtensionEntry,
  isConnectorConnection,
} from './connector-records.ts';

/** How an account stands: what rows and banners go by. */
export interface ConnectionInfo {
  id: string | undefined;
  isWebExtension: boolean;
  platform: ConnectorPlatform | BrowserName | undefined;
  type: string | undefined;
  label: string | undefined;
  /**
   * Not the opposite of `needsReconnecting`: with no status, or one other than connected, reauth
   * or expired, both are false.
   */
  authenticated: boolean;
  isReauth: boolean;
  isExpired: boolean;
  isSyncInProgress: boolean;
  isInitialSyncInProgress: boolean;
  /** The team's administrators look after the connection. */
  teamConnector: boolean;
  /**
   * Null when the account's identifier doesn't have the form of an email address.
   */
  connectedEmail: string | null;
  /**
   * For a team's connection a translated phrase, not an address; otherwise the same as
   * `connectedEmail`.
   */
  connectionOwner: string | null;
  /** The team connects what is public there, and each user what is theirs. */
  isFederatedConnector: boolean;
  /**
   * Either empty or two items: the label for the public part, then the user's own account, which
   * is null while there is none with an email address.
   */
  federatedConnectorOwners: readonly (string | null)[];
  childConnection: ConnectorConnection | null;
  upgradeAvailable: boolean;
}

export function getConnectionInfo(
  entry: ConnectorConnection | BrowserExtensionEntry,
  capitalizedOwner = false,
): ConnectionInfo {
  return isBrowserExtensionEntry(entry)
    ? describeExtension(entry)
    : describeConnection(entry, capitalizedOwner);
}

/** Whether the connection has to be authorized again. */
export function needsReconnecting({ isReauth, isExpired }: ConnectionInfo): boolean {
  return isReauth || isExpired;
}

function describeConnection(
  connection: ConnectorConnection,
  capitalizedOwner: boolean,
): ConnectionInfo {
  const { id_attributes, branding, metadata, descendant, loading, syncing } = connection;
  // Undefined when the record has no status; then none of the status flags is set.
  const status = connection.connection_status?.['.tag'];
  const isReauth = status === 'reauth';
  const isExpired = status === 'expired';
  const sync = connection.sync_status?.sync_progress;
  // Empty means never; an absent time says nothing.
  const isFirstSync = sync?.last_successful_sync_time === '';
  // A start without an end means a running sync. With both times set, it still counts as syncing
  // if this page has marked it so or no sync has ever succeeded.
  const isSyncing = Boolean(syncing || (sync?.start_time && !sync.end_time) || isFirstSync);
  // An account that must be authorized again never shows as syncing, whatever its times say. The
  // initial sync builds on this value and is held back likewise.
  const isSyncInProgress = !isReauth && !isExpired && isSyncing;
  const teamConnector = metadata?.owner?.owner?.['.tag'] === 'team';
  const connectedEmail = emailOf(connection);
  // Goes by the display name and not the type, and only for a connection the team owns: a user's
  // own Slack account isn't federated.
  const isFederatedConnector =
    teamConnector && ['Slack', '*Slack'].includes(branding?.display_name ?? '');
  const childEmail = descendant ? emailOf(descendant) : null;
  return {
    id: id_attributes?.id,
    isWebExtension: false,
    platform: id_attributes?.connector?.platform,
    type: id_attributes?.connector?.type,
    label: branding?.display_name,
    authenticated: status === 'connected',
    isReauth,
    isExpired,
    isSyncInProgress,
    isInitialSyncInProgress: isSyncInProgress && isFirstSync,
    teamConnector,
    connectedEmail,
    connectionOwner: teamConnector
      ? t(capitalizedOwner ? 'managed_by_admin_capitalized' : 'managed_by_admin')
      : connectedEmail,
    isFederatedConnector,
    federatedConnectorOwners: isFederatedConnector
      ? [
          t('managed_by_admin_public'),
          childEmail && t('email_private_label', { email: childEmail }),
        ]
      : [],
    childConnection: descendant
      ? { ...descendant, loading: loading ?? false, syncing: syncing ?? false }
      : null,
    upgradeAvailable: connection.upgrade_available === true,
  };
}

/**
 * An extension has no account, so the account fields get neutral values. `authenticated` is true
 * even where the extension isn't installed; the entry's `connected` tells that.
 */
function describeExtension({ id, label }: BrowserExtensionEntry): ConnectionInfo {
  return {
    id,
    isWebExtension: true,
    platform: id,
    type: undefined,
    label,
    authenticated: true,
    isReauth: false,
    isExpired: false,
    isSyncInProgress: false,
    isInitialSyncInProgress: false,
    teamConnector: false,
    connectedEmail: null,
    connectionOwner: null,
    isFederatedConnector: false,
    federatedConnectorOwners: [],
    childConnection: null,
    upgradeAvailable: false,
  };
}

/**
 * The identifier may be something other than an address. It passes only without spaces, with a
 * single @ and a dot in the part after it; "a@b" gives null.
 */
function emailOf({ metadata }: ConnectorConnection): string | null {
  const identifier = metadata?.display_identifier ?? '';
  return /^[^\s@]+@[^\s@]+\.[^\s@]+$/.test(identifier) ? identifier : null;
}

/** What can be found in an app. */
export function getConnectorDescription(entry: ConnectorEntry): string {
  const name = isBrowserExtensionEntry(entry) ? entry.id : (typeOfEntry(entry) ?? '');
  // A type of "custom.Foo" gives "connector_description_foo". The key is put together at run time
  // and may have no text, so it is looked up before use, and the entry's own description is the
  // fallback.
  const key = `connector_description_${name.replace('custom.', '')}`.toLowerCase();
  if (i18n.exists(key)) return i18n.unchecked(key);
  return isBrowserExtensionEntry(entry)
    ? entry.description
    : (entry.branding?.brief_description ?? '');
}

/** Of the connector; browser extensions have none. */
export function typeOfEntry(entry: ConnectorEntry): string | undefined {
  // Must come first: an extension isn't a connection either, and would otherwise be read as a
  // catalogue app. Connections keep their type under `id_attributes`, catalogue apps under
  // `id_attrs`.
  if (isBrowserExtensionEntry(entry)) return undefined;
  return isConnectorConnection(entry) ? entry.id_attributes?.connector?.type : entry.id_attrs?.type;
}
