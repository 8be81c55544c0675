import { catchError, defer, ignoreElements, merge, throwError } from 'rxjs';
import { t } from '#i18n/i18n.ts';
import { get, getp } from '#mesh/services.ts';
import { isWithoutDisplay } from '#runtime/environment.ts';
import { tagged } from '#runtime/logging/logger.ts';
import type { Connector } from '../model/connector-records.ts';
import { whileInBrowser } from './browser-sign-ins.ts';
import { ConnectError } from './connect-error.ts';
import { getCompletionUrl, getDuarcOauthUrl, type SignInOptions } from './sign-in-address.ts';

const log = tagged('upsertDuarcConnectionDesktop');

/** Lets the user sign in to an app in their browser. Gives the new connection. */
export async function upsertDuarcConnectionDesktop(
  connector: Connector,
  options: SignInOptions = {},
): Promise<string> {
  const { isPrivate } = options;
  const connectorId = isPrivate
    ? connector.auth_details?.federated_connector_id
    : connector.id_attrs?.id;
  if (!connectorId) throw new ConnectError('invalid_connector_properties', 'Missing connector ID');
  const url = await getDuarcOauthUrl(connector, getCompletionUrl(), options);
  return connectInBrowser(connectorId, url, connector.branding?.display_name);
}

/** Opens the address in the user's browser and waits until they come back with a connection. */
export async function connectInBrowser(
  connectorId: string,
  url: string,
  appName: string | undefined,
): Promise<string> {
  log.debug(`Waiting for connection to complete for connectorId ${connectorId}`);
  const connected = get('connector-desktop-auth')
    .waitForDesktopConnectorAuth(connectorId)
    .pipe(
      catchError(() => {
        // Some only look back here before they decide: the app is looked for in the background.
        if (isWithoutDisplay()) throw new ConnectError('duarc_popup_quick_close', '');
        const message = t('error_detecting_new_connection', { appName });
        return throwError(() => new ConnectError('duarc_account_auth', message));
      }),
    );
  // Whoever is quick is back before the browser counts as opened.
  const opened = defer(() => getp('platform-actions').openURL(url)).pipe(ignoreElements());
  const { connectionId } = await whileInBrowser([connectorId], merge(connected, opened));
  log.debug(`Connection complete for { ${connectorId}, ${connectionId} }`);
  return connectionId;
}
