import type { SourceDocument } from '#chat-model/source-document.ts';
import type { ResultLogoProps } from '#ui/features/results/entry.ts';

/** What the icons of results need to know of a document. */
export function toLogoResult(document: SourceDocument): ResultLogoProps['result'] {
  const { url = null, connectorInfo = {}, fileTypeInfo } = document;
  const { connectorType = '', platform = null } = connectorInfo;
  const type = typeof connectorType === 'object' ? connectorType['.tag'] : '';
  return {
    url,
    connectorInfo: {
      connectorId: '',
      displayName: '',
      connectorIconUrl: '',
      ...connectorInfo,
      connectorType,
      connectorName: connectorInfo.connectorName || type,
      platform,
    },
    ...(fileTypeInfo && { fileTypeInfo }),
  };
}
