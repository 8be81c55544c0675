import { getp } from '#mesh/services.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { sleep } from '#runtime/sleep.ts';

const log = tagged('ClearBrowsingHistory');
const type = 'browser_extension';
const batchSize = 10;

/**
 * Each profile with the extension is a connection of its own. Answers how many there were.
 *
 * @param pauseMs After each batch: the cloud deletes much for each of them.
 */
export async function removeBrowserExtensionConnections(pauseMs = 2000): Promise<number> {
  const connections = await getp('vesk-connectors').listConnections();
  const ids = connections.flatMap(({ id_attributes: { id, connector } = {} }) =>
    id && connector?.type === type ? [id] : [],
  );
  for (let start = 0; start < ids.length; start += batchSize) {
    await Promise.all(ids.slice(start, start + batchSize).map(remove));
    await sleep(pauseMs);
  }
  return ids.length;
}

async function remove(connectionId: string): Promise<void> {
  log.infoRemoteNoPii('Removing connection', { connectionId });
  await getp('hvk-api').callApiV2('veskConnectorMetadataRemoveConnection', {
    connector_type: type,
    connection_id: connectionId,
    connector_platform: { '.tag': type },
  });
}
