/*
 * Follows up an attempt whose pop-up has closed without telling of a connection. Both stages, the
 * check on the user's return and the polling after it, fetch the list afresh and compare it with
 * the one from before the attempt. The reporter hears only the result of the first check; a
 * connection found later shows just the message to the user.
 */
import { t } from '#i18n/i18n.ts';
import { tagged } from '#runtime/logging/logger.ts';
import type { ConnectorConnection } from '../model/connector-records.ts';
import { showOutcome } from '../parts/show-outcome.tsx';
import { pollInBackground, whenLookedAt } from './background-poll.ts';
import type { ConnectReporter } from './connect-events.ts';
import type { ConnectionStore } from './connection-store.ts';
import { hasNewConnectionOfType } from './new-connections.ts';

const log = tagged('pollConnector');

export interface PollParameters {
  /** The type of the connector. */
  type: string;
  appName: string;
  /** The connections of the time when the user began. */
  before: Promise<readonly ConnectorConnection[]>;
  store: ConnectionStore;
  reporter: ConnectReporter;
  signal: AbortSignal;
}

/**
 * Looks for a connection that comes after its pop-up has closed: at once when the user is back, then
 * for some minutes. Tells the user of it, and answers whether it has come.
 */
export async function pollConnector(parameters: PollParameters): Promise<boolean> {
  const { type, store, reporter, signal } = parameters;
  store.setLoading([type], true);
  await whenLookedAt(signal);
  // The wait can also end by an abort, which is neither a success nor a failure to report.
  if (!signal.aborted) {
    log.infoRemoteNoPii('pollConnector: focusReceived', { connectorType: type });
    // A request that fails counts as no connection yet, so the polling still gets its chance.
    if (await checkForNewConnection(parameters).catch(() => false)) {
      log.infoRemoteNoPii('pollConnector: focusCheckSuccess', { connectorType: type });
      reporter.succeeded();
      showSuccess(parameters);
      return true;
    }
    // Without an error, `reasonOf` gives 'duarc_account_auth'.
    reporter.failed(undefined);
    log.infoRemoteNoPii('pollConnector: focusCheckNoConnection', { connectorType: type });
  }
  // Reached after an abort too, so the connector doesn't stay marked as loading.
  store.setLoading([type], false);
  return backgroundPollConnector(parameters);
}

async function backgroundPollConnector(parameters: PollParameters): Promise<boolean> {
  const { type, signal } = parameters;
  if (signal.aborted) return false;
  log.infoRemoteNoPii('pollConnector: backgroundPollStarted', { connectorType: type });
  const elapsedMs = await pollInBackground(() => checkForNewConnection(parameters), signal);
  // Undefined means that nothing was found, because of an abort or because time ran out.
  if (elapsedMs !== undefined) {
    const details = { connectorType: type, elapsedMs };
    log.infoRemoteNoPii('pollConnector: backgroundPollSuccess', details);
    showSuccess(parameters);
  } else if (!signal.aborted) {
    log.infoRemoteNoPii('pollConnector: backgroundPollTimeout', { connectorType: type });
  }
  return elapsedMs !== undefined;
}

async function checkForNewConnection({ type, before, store }: PollParameters): Promise<boolean> {
  // Counts instead of comparing ids: from 1 to 2 is new, while a replaced connection leaves 1 and
  // 1.
  if (!hasNewConnectionOfType(await before, await store.refresh(), type)) return false;
  store.setLoading([type], false);
  return true;
}

function showSuccess({ appName }: PollParameters): void {
  showOutcome(t('connectors_settings_connected_to_service', { appName }), true);
}
