/*
 * Runs the connect flow for an existing connection and settles what came of it: the same
 * connection is marked as connected, a new one makes the old one go through the given disconnect
 * function. The loading mark covers the wait for a late result and is lifted before any outcome is
 * shown.
 */
import { t } from '#i18n/i18n.ts';
import { tagged } from '#runtime/logging/logger.ts';
import type { Connect } from '../connect/use-connect-connector.ts';
import type { Connector, ConnectorConnection } from '../model/connector-records.ts';
import type { ReplaceConnection } from '../model/use-connection-states.ts';
import { showOutcome } from '../parts/show-outcome.tsx';

const log = tagged('reconnectConnection');

/** Authorizes a connection again and tells the user how that went. Never fails. */
export async function reconnectConnection(
  connection: ConnectorConnection,
  connector: Connector | undefined,
  setConnection: ReplaceConnection,
  connect: Connect,
  disconnect: (connection: ConnectorConnection) => Promise<{ success: boolean }>,
): Promise<{ success: boolean }> {
  const id = connection.id_attributes?.id;
  const appName = connection.branding?.display_name ?? '';
  let isMarked = false;
  try {
    if (!id || !connector) throw new Error('missing id or connector');
    setConnection(id, { loading: true });
    isMarked = true;
    const result = await connect(connector, undefined, id);
    // A flow that reports no success may still succeed later. Where there is nothing to wait for,
    // this is undefined and success alone decides.
    const isFoundLater = await result.inBackground;
    setConnection(id, { loading: false });
    // The user needs no message of what was looked for in vain, or what they gave up themselves.
    if (!result.success && !isFoundLater && !result.message) return { success: false };
    if (!result.success && !isFoundLater) {
      showOutcome(t('connectors_settings_error_reconnecting', { appName }), false);
      return { success: false };
    }
    // Some apps give a new connection instead of the old one.
    const isReplaced = result.connectionId !== id;
    // With "old" sent and "new" returned, "old" is disconnected. If that fails the result is a
    // failure, although the new connection exists.
    if (isReplaced && !(await disconnect(connection)).success) {
      showOutcome(t('connectors_settings_error_reconnecting_cleanup', { appName }), false);
      return { success: false };
    }
    // A replaced connection has been disconnected by now, so only a kept one gets the new status.
    if (!isReplaced) setConnection(id, { connection_status: { '.tag': 'connected' } });
    showOutcome(t('connectors_settings_reconnected_from_service', { appName }), true);
    return { success: true };
  } catch (error) {
    log.errorRemoteNoPii('An app could not be connected again', error);
    if (isMarked && id) setConnection(id, { loading: false });
    showOutcome(t('connectors_settings_error_reconnecting', { appName }), false);
    return { success: false };
  }
}
