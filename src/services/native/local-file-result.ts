import { join, sep } from 'node:path';
import { blankSearchResult } from '#api/blank-search-result.ts';
import type { ConnectorInfo, SearchResult } from '#api/search-result.ts';
import { checkAttachmentBatch } from '#chat-model/attachment-rules.ts';
import { shownFileName } from '#runtime/text/file-name.ts';
import { localFileId } from '#typeahead/row-ids.ts';
import type { LocalFileEntry } from './contract.ts';

/** A file of this machine as the results of every other source are. */
export function toLocalFileResult(
  { filename, path, type, itemTypes, size, lastUpdated }: LocalFileEntry,
  connectorInfo: ConnectorInfo,
): SearchResult {
  const fullPath = join(path, filename);
  const { accepted } = checkAttachmentBatch([{ name: filename, size, type: '' }]);
  return {
    ...blankSearchResult,
    uuid: localFileId(fullPath),
    url: fullPath,
    title: shownFileName(filename),
    description: shownFileName(path),
    connectorInfo,
    recordType: { '.tag': 'vesk_desktop_local_file' },
    providerUpdateAtMs: lastUpdated,
    // The assistant sums up what can be attached to a chat.
    summarizable: accepted.length ? { '.tag': 'yes_summarizable' } : null,
    desktopLocalFileMetadata: {
      type,
      itemTypes,
      pathSegments: shownFileName(path).split(sep).filter(Boolean),
    },
  };
}
