import { t } from '#i18n/i18n.ts';
import { tagged } from '#runtime/logging/logger.ts';
import type { Connector } from '../model/connector-records.ts';
import { ConnectError } from './connect-error.ts';
import { monitorOAuthPopup, openOAuthPopup, type PopupOutcome } from './oauth-popup.ts';
import { getCompletionUrl, getDuarcOauthUrl, type SignInOptions } from './sign-in-address.ts';

const log = tagged('popup-sign-in');

export interface PopupSignInOptions extends SignInOptions {
  /** Slack closes its page by itself, also where it hasn't connected anything yet. */
  pollsAfterQuickClose: boolean;
  /** Google closes its page when a box wasn't ticked, and asks again. */
  pollsAfterMissingScopes: boolean;
}

/**
 * Lets the user sign in to an app in a pop-up. Gives the new connection, or nothing when the pop-up was
 * closed: then only the lists tell.
 */
export async function connectOAuthConnectorInPopup(
  connector: Connector,
  { pollsAfterQuickClose, pollsAfterMissingScopes, ...options }: PopupSignInOptions,
): Promise<string | undefined> {
  const { id_attrs, auth_details, branding } = connector;
  const popup = openOAuthPopup(`popup-${id_attrs?.type}`);
  await showAddress(popup, () => getDuarcOauthUrl(connector, getCompletionUrl(), options));
  const id = options.isPrivate ? auth_details?.federated_connector_id : id_attrs?.id;
  const outcome = await monitorOAuthPopup(popup, location.origin, {
    connector: { id, type: id_attrs?.type },
  });
  if ('error' in outcome) {
    if (
      outcome.error === 'popup_quick_close' &&
      id_attrs?.type === 'slack' &&
      pollsAfterQuickClose
    ) {
      throw new ConnectError('duarc_popup_quick_close', '');
    }
    if (isClosed(outcome) && auth_details?.group_id === 'google_suite' && pollsAfterMissingScopes) {
      throw new ConnectError('duarc_popup_scope_retry', '');
    }
  }
  return readOutcome(outcome, branding?.display_name);
}

/** Sets the address of a pop-up that is already open. Without one it is no use. */
export async function showAddress(popup: Window, getAddress: () => Promise<string>): Promise<void> {
  try {
    popup.location.href = await getAddress();
  } catch (error) {
    popup.close();
    throw error;
  }
}

/** The new connection, or nothing when the user has closed the pop-up. */
export function readOutcome(
  outcome: PopupOutcome,
  appName: string | undefined,
): string | undefined {
  if ('connectionId' in outcome) return outcome.connectionId;
  if (isClosed(outcome)) return undefined;
  if (outcome.error === 'access_denied') {
    throw new ConnectError('access_denied', t('error_access_denied', { appName }));
  }
  log.infoRemoteNoPii('oAuthPopupResult', outcome.error);
  throw new ConnectError('duarc_account_auth', t('error_detecting_new_connection', { appName }));
}

function isClosed(outcome: PopupOutcome): boolean {
  return 'error' in outcome && ['popup_closed', 'popup_quick_close'].includes(outcome.error);
}
