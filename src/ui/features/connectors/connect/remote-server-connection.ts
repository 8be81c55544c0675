/*
 * Connects an MCP server in one of three ways, chosen by the values from the prompt. With a token
 * the cloud's answer already names the connection; otherwise it gives an address where the user
 * signs in, in their browser on the desktop or else in a pop-up. Incomplete values and failed
 * requests become a `ConnectError` whose text the user can read.
 */
import { apiErrorTag, isApiResponseError } from '#api/api-response-error.ts';
import type { RouteArgument } from '#api/route-table.ts';
import { type PlainMessageKey, t } from '#i18n/i18n.ts';
import { getp } from '#mesh/services.ts';
import { tagged } from '#runtime/logging/logger.ts';
import type { Connector } from '../model/connector-records.ts';
import { ConnectError } from './connect-error.ts';
import { connectInBrowser } from './desktop-sign-in.ts';
import { monitorOAuthPopup, openOAuthPopup } from './oauth-popup.ts';
import { readOutcome, showAddress } from './popup-sign-in.ts';
import { isOnDesktop, requireAddress } from './sign-in-address.ts';

const log = tagged('remote-server-connection');

/**
 * Connects a server of tools that somebody else runs. Gives nothing when the user has closed its
 * sign-in. What `promptValues` holds is secret: it goes to the cloud and into no log.
 */
export async function upsertRemoteMcpConnection(
  connector: Connector,
  promptValues: Readonly<Record<string, string | undefined>>,
): Promise<string | undefined> {
  // Throws on incomplete values, before any request is sent or pop-up opened.
  const argument = toArgument(promptValues);
  const appName = connector.branding?.display_name;
  if (argument.auth_token) {
    const { connection_id } = await initiate(argument);
    // An answer without an id is taken as a refusal of the token.
    if (connection_id) return connection_id;
    throw new ConnectError('duarc_account_auth', t('remote_mcp_connection_error_auth_failed'));
  }
  // Only a function, so that the request can wait until the pop-up is open. If it fails,
  // `showAddress` closes the pop-up again.
  const getAddress = async () => requireAddress((await initiate(argument)).oauth_url);
  if (isOnDesktop()) {
    return connectInBrowser(connector.id_attrs?.id ?? '', await getAddress(), appName);
  }
  // Nothing is awaited before this on the way here, which keeps the opening within the user's
  // click.
  const popup = openOAuthPopup('popup-remote-mcp');
  await showAddress(popup, getAddress);
  const { id, type } = connector.id_attrs ?? {};
  const outcome = await monitorOAuthPopup(popup, location.origin, { connector: { id, type } });
  return readOutcome(outcome, appName);
}

type Argument = RouteArgument<'duarcOauthInitiateMcpConnection'>;

/**
 * Empty strings count as missing. Only the values that belong to the chosen method are passed on,
 * so a token typed in before switching to another method isn't sent.
 */
function toArgument(values: Readonly<Record<string, string | undefined>>): Argument {
  const { mcp_server_uri, auth_method, auth_token, client_id, client_secret } = values;
  if (!mcp_server_uri) throw invalid('Missing MCP server URI');
  switch (auth_method) {
    case 'token':
      if (!auth_token) throw invalid('Missing auth token');
      return {
        mcp_server_uri,
        auth_method: { '.tag': 'mcp_auth_method_auth_token' },
        auth_token,
      };
    case 'pre_registered_oauth':
      if (!client_id || !client_secret) throw invalid('Missing client credentials');
      return {
        mcp_server_uri,
        auth_method: { '.tag': 'mcp_auth_method_pre_registered_oauth' },
        client_id,
        client_secret,
      };
    // Also taken when no method was given: this one needs nothing but the server's address.
    default:
      return { mcp_server_uri, auth_method: { '.tag': 'mcp_auth_method_dynamic_registration' } };
  }
}

async function initiate(argument: Argument) {
  try {
    return await getp('hvk-api').callApiV2('duarcOauthInitiateMcpConnection', argument);
  } catch (error) {
    throw new ConnectError('duarc_account_auth', describeFailure(error));
  }
}

const textsByTag: Readonly<Record<string, PlainMessageKey>> = {
  mcp_server_policy_violation: 'remote_mcp_connection_error_policy_violation',
  mcp_auth_rejected: 'remote_mcp_connection_error_auth_failed',
  mcp_dcr_not_supported: 'remote_mcp_connection_error_dcr_not_supported',
  mcp_invalid_input: 'remote_mcp_connection_error_invalid_input',
};

/**
 * The cloud's own words win, then the text for the tag, then the status. So 409 with
 * 'mcp_auth_rejected' tells of failed authentication, 503 with an unknown tag of a server out of
 * reach, and 409 with an unknown tag is logged and called unexpected.
 */
function describeFailure(failure: unknown): string {
  // No answer came at all.
  if (!isApiResponseError(failure)) return t('remote_mcp_connection_error_unreachable');
  const { status, error } = failure;
  const tag = apiErrorTag(error) ?? '';
  const key = textsByTag[tag];
  if (error.user_message?.text) return error.user_message.text;
  if (key) return t(key);
  if (status === 0 || status === 404 || status >= 500) {
    return t('remote_mcp_connection_error_unreachable');
  }
  // The rest of the answer may repeat what was sent.
  log.errorRemoteNoPii('upsertRemoteMcpConnection failed', { tag, status: String(status) });
  return t('remote_mcp_connection_error_unexpected');
}

function invalid(message: string): ConnectError {
  return new ConnectError('invalid_connector_properties', message);
}
