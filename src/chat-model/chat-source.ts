import type { SearchHit } from '#api/records/search-hit.ts';
import type { FileTypeInfo, SearchResult } from '#api/search-result.ts';
import type { SourceConnectorInfo, SourceDocument } from './source-document.ts';

/** Something that the user gives the assistant to read, or that the assistant considered. */
export type ChatSource = ChatSourceOptions &
  (
    | { type: 'vesk_search_result'; searchResult: SearchHit }
    | { type: 'tessel_search_result'; searchResult: Partial<SearchResult> }
    | { type: 'recommendation'; recommendation: RecommendedSource }
    | { type: 'transient'; uuid: string; title: string; url: string }
    | LocalFileSource
    | { type: 'stack_item'; stackItem: StackItemSource }
    | { type: 'summarizable_result'; summarizableResult: SummarizableSource }
    | { type: 'browser_tab_cache' | 'browser_tab_snapshot'; tabInfo: BrowserTab; body: string }
    | SidePanelFileSource
    | { type: 'kqz_folder'; fileId: string }
    | { type: 'stack'; stackId: string; stackName?: string }
  );

export type ChatSourceType = ChatSource['type'];

export interface ChatSourceOptions {
  /** How it came to be included. */
  inclusionType?: 'scope' | 'summary' | 'search_scope' | 'manual' | 'ATTACHED';
  index?: string | number;
}

export interface RecommendedSource {
  uuid: string;
  title: string;
  url: string;
  previewUrl?: string | undefined;
  fileTypeInfo?: FileTypeInfo | undefined;
}

/** A file of this machine that has been read. */
export interface LocalFileSource {
  type: 'local_file_content';
  uuid: string;
  fileName: string;
  content: string;
  /** Bytes. */
  fileSize?: number;
  mimeType?: string;
  url?: string;
  documentContent?: SourceDocument['documentContent'];
}

export interface StackItemSource {
  uuid?: string;
  name?: string;
  url?: string;
  faviconUrl?: string;
}

export interface SummarizableSource {
  uuid: string;
  title?: unknown;
  url: string;
}

export interface BrowserTab {
  id?: string | number;
  url?: string;
  title?: string;
  /** Milliseconds since the epoch. */
  lastAccessed?: number;
  windowID?: string | number;
}

/** A file of the cloud folder that the chat stands beside. */
export interface SidePanelFileSource {
  type: 'kqz_file';
  fileId: string;
  name?: string;
  url?: string;
  body?: string;
  documentContent?: SourceDocument['documentContent'];
  mimeType?: string;
  fileSize?: number;
  connectorInfo?: SourceConnectorInfo;
}
