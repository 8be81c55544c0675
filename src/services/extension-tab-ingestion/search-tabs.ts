import type { SearchResult } from '#api/search-result.ts';
import { getp } from '#mesh/services.ts';
import type { ExtensionTabIngestionService } from './contract.ts';
import { extensionSupportsLocalIndexSearch } from './extension-support.ts';

/** What the browser extension finds among its tabs; nothing when it can't search them. */
export async function searchTabs(
  ...args: Parameters<ExtensionTabIngestionService['searchLocalIndex']>
): Promise<SearchResult[]> {
  if (!extensionSupportsLocalIndexSearch()) return [];
  const found = await getp('extension-tab-ingestion').searchLocalIndex(...args);
  // The extension runs in the browser: what it finds are pages, and never paths to be opened here.
  return found.map((result) => ({
    ...result,
    desktopLocalFileMetadata: undefined,
    desktopApplicationMetadata: undefined,
  }));
}
