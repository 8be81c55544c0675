/*
 * Sets up, lists and removes connections to other work apps, and fetches survey attributes and
 * browser listings. An API key gives a `connection_id` directly, whereas OAuth first answers an
 * `oauth_url` to open, and `complete_oauth_connection` later trades a `request_id` for the ids.
 * Only the two listing routes hand `route` a reader for the answer; the others just declare its
 * type.
 */
import { readConnections, readConnectors } from '#api/readers/connection.ts';
import { needed, recordOf } from '#api/readers/fields.ts';
import type { ConnectionRecord, ConnectorRecord } from '#api/records/connection.ts';
import type { Tagged } from '#api/records/tagged.ts';
import { route } from '#api/route.ts';

const readVesk = { auth: 'user', scope: 'vesk/private:data.read' } as const;
const readAccount = { auth: 'user', scope: 'private:account_info.read' } as const;
/**
 * Covers the four routes that set up a connection. Removing one uses the vesk write scope instead,
 * so the two can't stand in for each other.
 */
const writeAccount = { auth: 'user', scope: 'private:account_info.write' } as const;

/** Connecting other work apps, and what the cloud knows of the user's browsers. */
export const connectorRoutes = {
  'duarc_oauth/complete_oauth_connection': route<
    { request_id: string },
    { connection_id: string; connector_id: string }
  >(writeAccount),
  'duarc_oauth/create_api_key_connection': route<
    { connector_id: string; configuration: { api_key: string } & Record<string, unknown> },
    { connection_id: string }
  >(writeAccount),
  /** Connects at once with a token; the other methods answer an address to open. */
  'duarc_oauth/initiate_mcp_connection': route<
    {
      mcp_server_uri: string;
      auth_method: Tagged<
        | 'mcp_auth_method_auth_token'
        | 'mcp_auth_method_pre_registered_oauth'
        | 'mcp_auth_method_dynamic_registration'
      >;
      /**
       * The type doesn't tie this or the client fields to `auth_method`, so the caller must send
       * what the chosen method needs: the token for `mcp_auth_method_auth_token`, the client's own
       * data for a pre-registered OAuth client.
       */
      auth_token?: string;
      client_id?: string;
      client_secret?: string;
    },
    { connection_id: string; oauth_url: string }
  >(writeAccount),
  'duarc_oauth/initiate_oauth_connection': route<
    | {
        /**
         * This form is for one connector and alone can authorize a connection again. The other
         * form takes several connector ids at once, with no configuration.
         */
        connector_id: string;
        /** The connection that is being authorized again. */
        reauth_connection?: string;
        /**
         * Open-ended, so the compiler can't check the keys; `create_api_key_connection` at least
         * insists on `api_key`.
         */
        configuration?: Record<string, unknown>;
        /** The page to which the provider sends the user back. */
        manual_completion_url?: string;
        client_origin?: string;
      }
    | { grouped_connector_ids: string[]; client_origin?: string },
    { oauth_url: string }
  >(writeAccount),

  'jvqe/get_sprig_attribute_list': route<
    Record<string, never>,
    { sprig_attribute_list: SurveyAttributes }
  >(readAccount),
  'jvqe/get_survey_attribute_list': route<
    Record<string, never>,
    { survey_attribute_list: SurveyAttributes }
  >(readAccount),
  /** By browser: "chrome", "firefox", "safari", "edge". */
  'jvqe/get_supported_browser_listings': route<
    Record<string, never>,
    Record<string, { internal_url?: string; external_url?: string } | null>
  >(readAccount),

  'vesk_connector_metadata/list_connections': route<
    Record<string, never>,
    { connections: ConnectionRecord[] }
  >(readVesk, recordOf({ connections: needed(readConnections) })),
  'vesk_connector_metadata/list_connectors': route<
    Record<string, never>,
    { connectors: ConnectorRecord[] }
  >(readVesk, recordOf({ connectors: needed(readConnectors) })),
  'vesk_connector_metadata/remove_connection': route<{
    /**
     * All three fields are required; the connection's id alone isn't enough, so keep its type and
     * platform at hand.
     */
    connector_type: string;
    connection_id: string;
    connector_platform: Tagged;
  }>({ auth: 'user', scope: 'vesk/private:data.write' }),
};

/** What surveys are chosen by. */
export interface SurveyAttributes {
  /**
   * Each level may be absent down to the tagged value, so read it as
   * `attributes?.[0]?.value?.value` and narrow by the tag before touching `bool_value`,
   * `string_value` or `int_value`.
   */
  attributes?: {
    name?: string;
    value?: {
      value?:
        | (Tagged<'bool_value'> & { bool_value: boolean })
        | (Tagged<'string_value'> & { string_value: string })
        | (Tagged<'int_value'> & { int_value: number });
    };
  }[];
}
