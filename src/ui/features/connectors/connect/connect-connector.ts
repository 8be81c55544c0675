/*
 * Takes one app from the click to a verified connection and turns each ending into a result. The
 * connections are loaded as they were, the app is connected in its own way, and the refreshed
 * lists must then show the connection. Two kinds of failure lead to a search in the background;
 * the others are reported and described to the user. The store marks the app's type as loading
 * meanwhile.
 */
import { t } from '#i18n/i18n.ts';
import { tagged } from '#runtime/logging/logger.ts';
import type { Connector } from '../model/connector-records.ts';
import { connectConnectorByKind } from './connect-by-kind.ts';
import { ConnectError, describeFailure, logFailure, reasonOf } from './connect-error.ts';
import type { ConnectReporter } from './connect-events.ts';
import type { ConnectResult } from './connect-result.ts';
import type { ConnectionStore } from './connection-store.ts';
import { hasNewConnectionOfType } from './new-connections.ts';
import { pollConnector } from './poll-connector.ts';
import type { SignInOptions } from './sign-in-address.ts';

const log = tagged('connectConnector');

export interface ConnectSurroundings {
  store: ConnectionStore;
  reporter: ConnectReporter;
  /** Whether to go on looking for a connection that isn't there yet when a pop-up closes. */
  pollsAfterQuickClose: boolean;
  pollsAfterMissingScopes: boolean;
  /** Ends the search for connections that come later. */
  signal: AbortSignal;
}

/** Connects one app and makes sure that it is connected. Never fails. */
export async function connectConnector(
  connector: Connector,
  options: SignInOptions,
  surroundings: ConnectSurroundings,
): Promise<ConnectResult> {
  const { store, reporter, signal } = surroundings;
  // The empty texts only serve the failure path: connectAndVerify refuses an app without a type or
  // a name.
  const type = connector.id_attrs?.type ?? '';
  const appName = connector.branding?.display_name ?? '';
  reporter.started();
  // Begun now, but not waited for: browsers open a pop-up only right after the click.
  const before = store.load();
  // Keeps a failed load from counting as an unhandled rejection when the sign-in fails before
  // anyone waits for it. Whoever awaits the promise itself still gets the error.
  before.catch(() => {});
  try {
    const connectionId = await connectAndVerify(connector, options, surroundings, before);
    store.setLoading([type], false);
    reporter.succeeded();
    const message = t('connectors_settings_connected_to_service', { appName });
    // The id is null when the sign-in gave none and the new connection was recognised by its type.
    return { connectionId: connectionId ?? null, success: true, message };
  } catch (error) {
    const failure = { connectionId: null, success: false };
    // Undefined for reasons that aren't in the map, which makes the failure final.
    const reason = pollReasons.get(reasonOf(error));
    if (reason) {
      log.infoRemoteNoPii('pollConnector: triggered', { connectorType: type, reason });
      // Not waited for: the caller gets an unsuccessful result with an empty message at once, and
      // the search in inBackground. The failure isn't reported here and the loading mark isn't
      // taken away; the reporter and the store go along to the search.
      const inBackground = pollConnector({ type, appName, before, store, reporter, signal });
      return { ...failure, message: '', inBackground };
    }
    logFailure(log, 'connectConnector', { connectorType: type }, error);
    reporter.failed(error);
    store.setLoading([type], false);
    store.tellOthers();
    return { ...failure, message: describeFailure(error, appName) };
  }
}

/** Why a pop-up that has closed without a connection isn't the end. */
const pollReasons = new Map([
  ['duarc_popup_quick_close', 'slack_quick_close'],
  ['duarc_popup_scope_retry', 'google_scope_retry'],
]);

async function connectAndVerify(
  connector: Connector,
  options: SignInOptions,
  { store, pollsAfterQuickClose, pollsAfterMissingScopes }: ConnectSurroundings,
  before: ReturnType<ConnectionStore['load']>,
): Promise<string | undefined> {
  const { type, platform } = connector.id_attrs ?? {};
  const appName = connector.branding?.display_name;
  // Checked before the type is marked as loading and before any sign-in opens.
  if (!type || !appName || !['duarc', 'paragon'].includes(platform?.['.tag'] ?? '')) {
    throw new ConnectError('invalid_connector_properties', 'Invalid connector properties');
  }
  store.setLoading([type], true);
  const connectionId = await connectConnectorByKind(connector, {
    ...options,
    pollsAfterQuickClose,
    pollsAfterMissingScopes,
  });
  // Has to be the list from before the sign-in: one loaded now could already hold the new
  // connection, and nothing would look new.
  const connectionsBefore = await before;
  // Both lists are brought up to date together, but only the connections decide below.
  const [connections] = await Promise.all([store.refresh(), store.refreshConnectors()]);
  // A known id must be in the refreshed list. Without one, the lists from before and after are
  // compared for this type.
  const isConnected = connectionId
    ? connections.some(({ id_attributes }) => id_attributes?.id === connectionId)
    : hasNewConnectionOfType(connectionsBefore, connections, type);
  if (isConnected) return connectionId;
  throw new ConnectError('duarc_account_auth', t('error_detecting_new_connection', { appName }));
}
