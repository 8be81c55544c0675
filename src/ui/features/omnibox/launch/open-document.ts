import { getp } from '#mesh/services.ts';
import { isOnThisMachine } from '#typeahead/is-on-this-machine.ts';
import type { FoundDocument } from '#typeahead/model.ts';

type OpenedDocument = Pick<
  FoundDocument,
  | 'url'
  | 'connectorInfo'
  | 'fileTypeInfo'
  | 'desktopLocalFileMetadata'
  | 'desktopApplicationMetadata'
>;

/** Opens a found thing where it belongs: in its app, in the browser or in this machine's programs. */
export async function openDocument(result: OpenedDocument): Promise<void> {
  const { url, connectorInfo, fileTypeInfo } = result;
  const actions = getp('result-actions');
  if (!url) throw new Error('The result has no address');
  if (isOnThisMachine(result)) return actions.openLocalPath(url);
  const connectorType = connectorInfo?.connectorType;
  await actions.openResult({
    url,
    ...(typeof connectorType === 'object' && { connectorInfo: { connectorType } }),
    ...(fileTypeInfo && { fileTypeInfo: { id: fileTypeInfo.id } }),
  });
}
