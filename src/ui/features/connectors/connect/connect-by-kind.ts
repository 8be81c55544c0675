import type { Connector } from '../model/connector-records.ts';
import { createApiKeyConnection } from './api-key-connection.ts';
import { upsertDuarcConnectionDesktop } from './desktop-sign-in.ts';
import { connectOAuthConnectorInPopup, type PopupSignInOptions } from './popup-sign-in.ts';
import { upsertRemoteMcpConnection } from './remote-server-connection.ts';
import { isOnDesktop } from './sign-in-address.ts';

/**
 * Connects an app in the way that it asks for. Gives the new connection, or nothing when only the
 * lists tell whether there is one.
 */
export function connectConnectorByKind(
  connector: Connector,
  options: PopupSignInOptions,
): Promise<string | undefined> {
  const { promptValues } = options;
  if (promptValues?.mcp_server_uri !== undefined) {
    return upsertRemoteMcpConnection(connector, promptValues);
  }
  if (promptValues?.api_key !== undefined) return createApiKeyConnection(connector, promptValues);
  return isOnDesktop()
    ? upsertDuarcConnectionDesktop(connector, options)
    : connectOAuthConnectorInPopup(connector, options);
}
