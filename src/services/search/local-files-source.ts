/*
 * Searches the files through the native service and turns each one into a result of the local file
 * connector. The files come as a stream but the caller expects one list, so the answer is ready
 * only when the stream completes.
 */
import { firstValueFrom, map, toArray } from 'rxjs';
import { get } from '#mesh/services.ts';
import { getCachedOrFetchFeatureValue } from '#runtime/flags/client.ts';
import { isFeatureOn } from '#runtime/flags/registry.ts';
import { localConnectorInfos } from '#services/connectors/local-connectors.ts';
import { toLocalFileResult } from '#services/native/local-file-result.ts';
import type { AdditionalSource } from './additional-results.ts';

const connectorInfo = localConnectorInfos.localFile;

/** Files of this machine, in the folders that the user has allowed. */
export const localFilesSource: AdditionalSource = {
  connectorId: connectorInfo.connectorId,
  connectorType: connectorInfo.connectorId,
  async search(query, filters) {
    const flag = await getCachedOrFetchFeatureValue('vesk_2026_02_20_serp_os_content_search');
    const files$ = get('pelloc-native').searchLocalFiles(query, [], isFeatureOn(flag), filters);
    // toArray gives one list even when no file was found; without it firstValueFrom would take
    // only the first file, and reject on an empty stream.
    return firstValueFrom(
      files$.pipe(
        map((file) => toLocalFileResult(file, connectorInfo)),
        toArray(),
      ),
    );
  },
};
