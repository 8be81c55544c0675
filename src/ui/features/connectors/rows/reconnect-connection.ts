import { t } from '#i18n/i18n.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { showSnackbar } from '#ui/design/snackbar/show-snackbar.tsx';
import type { Connect } from '../connect/use-connect-connector.ts';
import type { Connector, ConnectorConnection } from '../model/connector-records.ts';
import type { ReplaceConnection } from '../model/use-connection-states.ts';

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
    const isFoundLater = await result.inBackground;
    setConnection(id, { loading: false });
    // The user needs no message of what was looked for in vain, or what they gave up themselves.
    if (!result.success && !isFoundLater && !result.message) return { success: false };
    if (!result.success && !isFoundLater) {
      showSnackbar({ title: t('connectors_settings_error_reconnecting', { appName }) });
      return { success: false };
    }
    // Some apps give a new connection instead of the old one.
    const isReplaced = result.connectionId !== id;
    if (isReplaced && !(await disconnect(connection)).success) {
      showSnackbar({ title: t('connectors_settings_error_reconnecting_cleanup', { appName }) });
      return { success: false };
    }
    if (!isReplaced) setConnection(id, { connection_status: { '.tag': 'connected' } });
    showSnackbar({ title: t('connectors_settings_reconnected_from_service', { appName }) });
    return { success: true };
  } catch (error) {
    void log.errorRemoteNoPii('An app could not be connected again', error);
    if (isMarked && id) setConnection(id, { loading: false });
    showSnackbar({ title: t('connectors_settings_error_reconnecting', { appName }) });
    return { success: false };
  }
}
