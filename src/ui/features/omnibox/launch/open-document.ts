import { getp } from '#mesh/services.ts';
import type { FoundDocument } from '#typeahead/model.ts';

type OpenedDocument = Pick<FoundDocument, 'url' | 'recordType' | 'connectorInfo' | 'fileTypeInfo'>;

/** Opens a found thing where it belongs: in its app, in the browser or in this machine's programs. */
export async function openDocument(result: OpenedDocument): Promise<void> {
  const { url, recordType, connectorInfo, fileTypeInfo } = result;
  const actions = getp('result-actions');
  if (!url) throw new Error('The result has no address');
  const tag = recordType?.['.tag'];
  if (tag === 'vesk_desktop_local_file' || tag === 'vesk_desktop_application') {
    await actions.openLocalPath(url);
    return;
  }
  const connectorType = connectorInfo?.connectorType;
  await actions.openResult({
    url,
    ...(typeof connectorType === 'object' && { connectorInfo: { connectorType } }),
    ...(fileTypeInfo && { fileTypeInfo: { id: fileTypeInfo.id } }),
  });
}
