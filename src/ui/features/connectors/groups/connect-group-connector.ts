/*
 * Connects several apps through one sign-in and turns the outcome into a message. The connections
 * loaded beforehand serve as a baseline: apps that the team already manages are left out, the user
 * signs in through a pop-up or, on the desktop, in the browser, and the reloaded connections are
 * then compared with the baseline. That comparison decides success, not what the sign-in reported.
 * Errors after the start become a result with success false, whereas missing apps or connections
 * reject.
 */
import { catchError, defer, forkJoin, ignoreElements, merge, of, take } from 'rxjs';
import { t } from '#i18n/i18n.ts';
import { get, getp } from '#mesh/services.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { whileInBrowser } from '../connect/browser-sign-ins.ts';
import { ConnectError, describeFailure, logFailure } from '../connect/connect-error.ts';
import type { ConnectReporter } from '../connect/connect-events.ts';
import type { ConnectionStore } from '../connect/connection-store.ts';
import { findNewConnections } from '../connect/new-connections.ts';
import { openOAuthPopup, waitForPopupClose } from '../connect/oauth-popup.ts';
import { getGroupOauthUrl, isOnDesktop } from '../connect/sign-in-address.ts';
import type { Connector } from '../model/connector-records.ts';
import type { ConnectorGroup } from './connector-groups.tsx';
import { describeGroupConnectResult, findManaged } from './describe-group-result.ts';
import { pollGroupConnector } from './poll-group-connector.ts';

const log = tagged('connectGroupConnector');

export interface GroupConnectResult {
  success: boolean;
  /** For a snackbar. Empty while the attempt goes on in the background. */
  message: string;
}

/**
 * Handed on whole to pollGroupConnector, which is where the signal is used; the sign-in itself
 * doesn't look at it.
 */
export interface GroupConnectSurroundings {
  store: ConnectionStore;
  reporter: ConnectReporter;
  /**
   * When true, a google_suite sign-in that brings nothing new is followed up by polling instead of
   * failing at once.
   */
  pollsAfterMissingScopes: boolean;
  /** Ends the search for connections that come later. */
  signal: AbortSignal;
}

/** Connects the apps of a suite with one sign-in. Fails only without apps or loaded connections. */
export async function connectGroupConnector(
  group: ConnectorGroup,
  surroundings: GroupConnectSurroundings,
): Promise<GroupConnectResult> {
  const { store, reporter, pollsAfterMissingScopes } = surroundings;
  const { groupId, title, connectorTypes } = group;
  // Must be read before the sign-in: a list taken later could already hold the new connections,
  // and the comparison would find nothing.
  const before = store.loaded;
  // Both checks stand before the report and the try, so these mistakes reject and leave neither a
  // started attempt nor a loading state behind.
  if (!group.connectors?.length) throw new Error('connectors missing');
  if (!before) throw new Error('connections not loaded');
  reporter.started();
  try {
    const invalid = validateConnectorGroup(group);
    if (invalid) {
      // The detailed reason goes to the log, while the error thrown carries only a general text.
      log.errorRemoteNoPii(invalid.message);
      throw new ConnectError('invalid_connector_properties', 'Invalid connector properties');
    }
    // With Gmail, Drive and Calendar in the suite and Drive connected by the team, only Gmail and
    // Calendar are left to sign in to.
    const managed = new Set(
      findManaged(connectorTypes, before).map((it) => it.id_attributes?.connector?.type),
    );
    const members = group.connectors.filter(({ id_attrs }) => !managed.has(id_attrs?.type));
    store.setLoading(typesOf(members), true);
    // Nothing is awaited before this call, so that the pop-up still opens within the user's click,
    // as browsers demand.
    await (isOnDesktop() ? signInInBrowser(groupId, members) : signInInPopup(groupId, members));

    // The connections show what is new; the catalogue is needed for the message, to tell which
    // types aren't offered.
    const [connections, catalogue] = await Promise.all([
      store.refresh(),
      store.refreshConnectors(),
    ]);
    const found = findNewConnections(before, connections, connectorTypes);
    if (found.length === 0) {
      if (groupId === 'google_suite' && pollsAfterMissingScopes) {
        const reason = 'google_scope_retry';
        log.infoRemoteNoPii('pollGroupConnector: triggered', { groupId, reason });
        // From here the poll clears the loading state and reports success. The await keeps its
        // rejection inside this try, so that it too ends as a failed result.
        return await pollGroupConnector(group, before, surroundings);
      }
      const message = t('error_detecting_new_connection', { appName: title });
      throw new ConnectError('duarc_account_auth', message);
    }
    store.setLoading(connectorTypes, false);
    reporter.succeeded();
    const message = describeGroupConnectResult(group, found, before, catalogue);
    return { success: true, message };
  } catch (error) {
    logFailure(log, 'connectGroupConnector', { groupId }, error);
    reporter.failed(error);
    // Without this the apps would go on loading after a failed attempt.
    store.setLoading(connectorTypes, false);
    return { success: false, message: describeFailure(error, title) };
  }
}

/** Undefined for a group that can be connected. */
export function validateConnectorGroup(group: Partial<ConnectorGroup>): Error | undefined {
  if (!group.groupId) return new Error('Invalid group connector: missing groupId');
  if (!group.connectors) return new Error('Invalid group connector: missing connectors');
  for (const { id_attrs, branding } of group.connectors) {
    const platform = id_attrs?.platform?.['.tag'];
    if (id_attrs?.type && branding?.display_name && platform === 'duarc') continue;
    // The first unfit connector decides. A missing value leaves a gap in the text: without a
    // display name it ends in "gmail, duarc, ".
    const values = [id_attrs?.type, platform, branding?.display_name].join(', ');
    return new Error(`Invalid group connector properties: ${values}`);
  }
  return undefined;
}

async function signInInPopup(groupId: string, members: readonly Connector[]): Promise<void> {
  // Opened before the address is known, since after the await below the browser may no longer
  // count it as part of the click.
  const popup = openOAuthPopup(`popup-${groupId}`);
  let url: string;
  try {
    url = await getGroupOauthUrl(members);
  } catch (error) {
    // Otherwise an empty window would stay open when there is no address to send it to.
    popup.close();
    throw error;
  }
  await waitForPopupClose(popup, url);
}

/** Whether an app was allowed there or not: the list tells what is new. */
async function signInInBrowser(groupId: string, members: readonly Connector[]): Promise<void> {
  const url = await getGroupOauthUrl(members);
  const ids = members.flatMap(({ id_attrs }) => id_attrs?.id ?? []);
  // Each app's wait ends with its first value, and an error counts as one. Without catchError a
  // single refused app would make forkJoin fail and end the wait for the others.
  const settled = ids.map((id) =>
    get('connector-desktop-auth')
      .waitForDesktopConnectorAuth(id, groupId)
      .pipe(
        catchError(() => of(undefined)),
        take(1),
      ),
  );
  // Deferred, and merged last, so that the waits are subscribed before the browser opens. Its own
  // result is dropped, lest it pass for the end of the sign-in, but a failure to open still gets
  // through.
  const opened = defer(() => getp('platform-actions').openURL(url)).pipe(ignoreElements());
  await whileInBrowser(ids, merge(forkJoin(settled), opened));
}

function typesOf(connectors: readonly Connector[]): string[] {
  return connectors.flatMap(({ id_attrs }) => id_attrs?.type ?? []);
}
