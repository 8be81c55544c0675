import type { SourceDocument } from '#chat-model/source-document.ts';
import type { ResultLogoProps } from '#ui/features/results/entry.ts';

/** What the icons of results need to know of a document. */
export function toLogoResult(document: SourceDocument): ResultLogoProps['result'] {
  const { url = null, connectorInfo = {}, fileTypeInfo } = document;
  const { connectorName, connectorType, platform } = connectorInfo;
  const type = typeof connectorType === 'object' ? connectorType : { '.tag': '' };
  return {
    url,
    connectorInfo: {
      ...connectorInfo,
      connectorId: connectorInfo.connectorId ?? '',
      connectorType: type,
      connectorName: connectorName || type['.tag'],
      platform: typeof platform === 'object' ? platform : { '.tag': '' },
    },
    ...(fileTypeInfo && { fileTypeInfo }),
  };
}
