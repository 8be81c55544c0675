import type { SourceDocument } from '#chat-model/source-document.ts';
import { getp } from '#mesh/services.ts';

/** Shows a document where it belongs: in its app or in the browser. */
export async function openSourceDocument(document: SourceDocument): Promise<void> {
  const { url, connectorInfo, fileTypeInfo } = document;
  if (!url) return;
  const { connectorType } = connectorInfo ?? {};
  await getp('result-actions').openResult({
    url,
    ...(typeof connectorType === 'object' && { connectorInfo: { connectorType } }),
    ...(fileTypeInfo?.id && { fileTypeInfo: { id: fileTypeInfo.id } }),
  });
}
