/*
 * Answers the calls that list, connect and remove apps. An app is connected in one of two ways:
 * with a key or token the connection is added at once and its id returned, otherwise a consent is
 * opened and the address of its page returned, where the user decides. Handlers make their
 * `Connections` and `Consents` anew from the context of the request, so what lasts between calls
 * is in the store.
 */
import { CloudError, checkArgument } from '../cloud-error.ts';
import type { CloudPart } from '../cloud-part.ts';
import { appCatalogue, findConnectorType } from './app-catalogue.ts';
import { Connections, connectSampleApps, describeConnector } from './connections.ts';
import { Consents } from './consent.ts';

/** Which work apps there are, which the user has connected, and how they connect more. */
export const connectors: CloudPart = {
  prepare: connectSampleApps,

  routes: {
    veskConnectorMetadataListConnectors: () => ({
      connectors: Object.keys(appCatalogue).map(describeConnector),
    }),
    veskConnectorMetadataListConnections: (_, context) => ({
      connections: new Connections(context).list(),
    }),
    /** Where the browser extension is found: nowhere yet, so nobody is invited to add it. */
    jvqeGetSupportedBrowserListings: () => ({
      chrome: null,
      firefox: null,
      edge: null,
      safari: null,
    }),
    veskConnectorMetadataRemoveConnection({ connection_id }, context) {
      // Throws for an id that isn't among the user's own connections, and for an app of the team
      // unless the user is an administrator.
      new Connections(context).remove(connection_id);
      return {};
    },

    duarcOauthInitiateOauthConnection(argument, context) {
      const ids =
        'grouped_connector_ids' in argument
          ? argument.grouped_connector_ids
          : [argument.connector_id];
      checkArgument(Array.isArray(ids), 'grouped_connector_ids must be a list');
      // One unknown id throws here, before a consent is stored.
      const types = ids.map(typeOf);
      // Undefined for a suite, which therefore has neither a completion page nor an old connection
      // to renew.
      const single = 'connector_id' in argument ? argument : undefined;
      const completionUrl = single?.manual_completion_url;
      // The completion address is stored as it came. Whether the browser may be sent there is
      // checked when the user decides.
      const id = new Consents(context.store).open({
        accountId: context.user.accountId,
        types,
        isSuite: !single,
        opensByLink: argument.client_origin !== undefined,
        completionUrl,
        reauthorizes: single?.reauth_connection,
      });
      return { oauth_url: `${context.origin}/connect/${id}` };
    },

    /** What the page does to which the provider sends the user back. */
    duarcOauthCompleteOauthConnection({ request_id }, context) {
      // The list is empty when the user or the app has refused. The request is used up even then,
      // so asking again gives "unknown_request".
      const [connection] = new Consents(context.store).complete(request_id, context.user);
      if (!connection) throw new CloudError('access_denied');
      return connection;
    },

    duarcOauthCreateApiKeyConnection({ connector_id, configuration }, context) {
      const type = typeOf(connector_id);
      // An empty value counts as missing, too. Only the first such field is reported: with just a
      // subdomain for Zendesk, that is "api_key".
      const missing = appCatalogue[type]?.fields?.find((field) => !configuration?.[field]);
      if (missing) throw new CloudError('missing_field', 400, { field: missing });
      if (configuration.api_key.startsWith('wrong')) {
        throw new CloudError('invalid_api_key', 409, {}, 'The app doesn’t know this key.');
      }
      return { connection_id: new Connections(context).add(type) };
    },

    duarcOauthInitiateMcpConnection({ mcp_server_uri, auth_method, auth_token }, context) {
      const isAddress = URL.canParse(mcp_server_uri) && mcp_server_uri.startsWith('https://');
      if (!isAddress) throw new CloudError('mcp_invalid_input');
      const { hostname } = new URL(mcp_server_uri);
      const refusal = toolServerRefusals[hostname];
      if (refusal) throw new CloudError(refusal);
      if (auth_method?.['.tag'] === 'mcp_auth_method_auth_token') {
        if (!auth_token || auth_token.includes('wrong')) throw new CloudError('mcp_auth_rejected');
        return { connection_id: new Connections(context).add('remote_mcp', { name: hostname }) };
      }
      const { accountId } = context.user;
      const types = ['remote_mcp'];
      // The host serves as the name on the consent page and later as that of the connection.
      const id = new Consents(context.store).open({ accountId, types, name: hostname });
      return { oauth_url: `${context.origin}/connect/${id}` };
    },
  },
};

/** Servers of other people that don't do what is wanted, by their hosts. */
const toolServerRefusals: Readonly<Record<string, string>> = {
  'blocked.example': 'mcp_server_policy_violation',
  'old.example': 'mcp_dcr_not_supported',
};

function typeOf(connectorId: string): string {
  const type = findConnectorType(connectorId);
  if (!type) throw new CloudError('unknown_connector');
  return type;
}
