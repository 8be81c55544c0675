/*
 * Creates a connection in one API call from a key that the user entered, and gives its id or
 * throws.
 */
import { getp } from '#mesh/services.ts';
import type { Connector } from '../model/connector-records.ts';

/** Connects with a key that the user got from the app. */
export async function createApiKeyConnection(
  { id_attrs }: Connector,
  configuration: Readonly<Record<string, string>>,
): Promise<string> {
  const { api_key } = configuration;
  if (!id_attrs?.id) throw new Error('Missing connector ID');
  // An empty key counts as missing, and nothing is sent.
  if (!api_key) throw new Error('Missing connector API key');
  // Other entries of the configuration go along with the key.
  const { connection_id } = await getp('hvk-api').callApiV2('duarcOauthCreateApiKeyConnection', {
    connector_id: id_attrs.id,
    configuration: { ...configuration, api_key },
  });
  if (!connection_id) throw new Error("Couldn't find connection id");
  return connection_id;
}
