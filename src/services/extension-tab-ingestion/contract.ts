import type { SearchFilter } from '#api/search-filter.ts';
import type { SearchResult } from '#api/search-result.ts';

/** Open and recent tabs. The browser extension offers it, from version 5.373.0 while connected. */
export interface ExtensionTabIngestionService {
  /** Needs version 5.419.0 of the extension. */
  searchLocalIndex(
    query: string,
    options?: { filters?: readonly SearchFilter[] },
  ): Promise<FoundTab[]>;
}

export interface FoundTab extends SearchResult {
  /** The browser's window that it is open in. Older extensions don't tell. */
  windowID?: string | number;
}

declare module '#mesh/services.ts' {
  interface Services {
    'extension-tab-ingestion': ExtensionTabIngestionService;
  }
}
