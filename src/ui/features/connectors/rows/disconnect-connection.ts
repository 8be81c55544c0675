/*
 * Marks a connection as loading, has the cloud remove it, and only then drops it from the local
 * list, so a failure leaves the entry where it was. Both ways end in a message to the user and a
 * success flag, and errors are logged instead of thrown.
 */
import { t } from '#i18n/i18n.ts';
import { getp } from '#mesh/services.ts';
import { tagged } from '#runtime/logging/logger.ts';
import type { ReportEvent } from '../connect/connect-events.ts';
import type { ConnectorConnection } from '../model/connector-records.ts';
import type { ReplaceConnection } from '../model/use-connection-states.ts';
import { showOutcome } from '../parts/show-outcome.tsx';
import { removeConnectionWithRetries } from './remove-connection.ts';

const log = tagged('disconnectConnection');

export interface DisconnectOptions {
  connection: ConnectorConnection;
  setConnection: ReplaceConnection;
  removeConnection: (id: string) => void;
  maxRetries: number;
  reportQepEvent: ReportEvent;
}

/** Removes a connection and tells the user how that went. Never fails. */
export async function disconnectConnection({
  connection,
  setConnection,
  removeConnection,
  maxRetries,
  reportQepEvent,
}: DisconnectOptions): Promise<{ success: boolean }> {
  // The defaults let absent attributes through to the check below, inside the try. Destructuring
  // undefined here would reject the promise instead.
  const { id, connector: { platform, type } = {} } = connection.id_attributes ?? {};
  const appName = connection.branding?.display_name ?? '';
  // Tells the catch whether a loading mark was set and has to be taken back.
  let isMarked = false;
  try {
    // Throwing here leads to the same log entry and message as a failed removal, before anything
    // is marked or sent.
    if (!id || !platform || !type) {
      const values = [id, platform?.['.tag'], type].join(', ');
      throw new Error(`Missing id, platform, or type: ${values}`);
    }
    setConnection(id, { loading: true });
    isMarked = true;
    await removeConnectionWithRetries(id, platform, type, maxRetries);
    removeConnection(id);
    // All windows, and the pages that tell of what is broken, learn of it now rather than in minutes.
    getp('vesk-connectors')
      .refreshConnectionsList()
      .catch(() => {});
    const event = { class: 'vesk', action: 'disconnect', object: 'connector' };
    reportQepEvent({ ...event, properties: { veskConnectorId: type } });
    showOutcome(t('connectors_settings_disconnected_from_service', { appName }), true);
    return { success: true };
  } catch (error) {
    log.errorRemoteNoPii('A connection could not be removed', error);
    if (isMarked && id) setConnection(id, { loading: false });
    showOutcome(t('connectors_settings_error_disconnecting', { appName }), false);
    return { success: false };
  }
}
