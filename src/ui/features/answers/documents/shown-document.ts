import type { SourceDocument } from '#chat-model/source-document.ts';
import { formatTimeAgo, type TimeTextOptions } from '#i18n/time-text.ts';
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

/**
 * How long ago the document was changed. Empty where nobody knows, and for meetings: beside a meeting's name it would
 * pass for the day on which that takes place.
 */
export function tellAge(
  { lastUpdatedMs, fileTypeInfo }: SourceDocument,
  options?: TimeTextOptions,
): string {
  if (!lastUpdatedMs || fileTypeInfo?.id === 'event') return '';
  return formatTimeAgo(Number(lastUpdatedMs), options);
}
