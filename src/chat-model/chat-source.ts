/*
 * Brings the many kinds of things a chat can read into one document shape. The type of a source
 * picks a branch in three switches: one for its identity, one for title, address and request kind,
 * and one for the remaining details. chatSourceToDocument joins the three, and the details win
 * where they overlap. Link metadata goes the other way and is made into sources. Nothing is stored
 * between calls.
 */
import type { SearchHit } from '#api/records/search-hit.ts';
import type { LinkMetadata } from '#api/routes/search.ts';
import type { FileTypeInfo, SearchResult } from '#api/search-result.ts';
import { keepDirection } from '#runtime/text/keep-direction.ts';
import { connectorInfoFromJson, fileTypeInfoFromJson } from './parse-documents-json.ts';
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
    | { type: 'kqz_folder'; fileId: string; name?: string }
    | { type: 'stack'; stackId: string; stackName?: string }
  );

export interface ChatSourceOptions {
  /** How it came to be included. */
  inclusionType?: 'scope' | 'summary' | 'search_scope' | 'manual' | 'ATTACHED';
  /**
   * Sent as text in the document, so 0 becomes '0'.
   */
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
  /**
   * Becomes the body of the document.
   */
  content: string;
  /** Bytes. */
  fileSize?: number;
  mimeType?: string;
  /**
   * Reaches the document only. getChatSourceUrl gives '' for a local file even when this is set.
   */
  url?: string;
  documentContent?: SourceDocument['documentContent'];
}

export interface StackItemSource {
  /**
   * May be absent, in which case the source has no identity.
   */
  uuid?: string;
  name?: string;
  url?: string;
  faviconUrl?: string;
}

export interface SummarizableSource {
  uuid: string;
  /**
   * Anything but a string counts as an empty title.
   */
  title?: unknown;
  url: string;
}

export interface BrowserTab {
  /**
   * Comes before the url as the identity of the tab.
   */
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
  /**
   * Used as title in the document, though getChatSourceTitle gives '' for this type.
   */
  name?: string;
  url?: string;
  body?: string;
  documentContent?: SourceDocument['documentContent'];
  mimeType?: string;
  fileSize?: number;
  connectorInfo?: SourceConnectorInfo;
}

/** What tells the source from others; undefined for one of a kind that only newer versions know. */
export function getChatSourceUuid(source: ChatSource): string | undefined {
  switch (source.type) {
    case 'vesk_search_result':
    case 'tessel_search_result':
      return source.searchResult.uuid;
    case 'recommendation':
      return source.recommendation.uuid;
    case 'transient':
    case 'local_file_content':
      return source.uuid;
    case 'stack_item':
      return source.stackItem.uuid;
    case 'summarizable_result':
      return source.summarizableResult.uuid;
    case 'browser_tab_cache':
    case 'browser_tab_snapshot': {
      // Only null or undefined falls through to the url: an id of 0 gives '0'. A tab with neither
      // must yield undefined, since String would turn that into the text 'undefined'.
      const key = source.tabInfo.id ?? source.tabInfo.url;
      return key === undefined ? undefined : String(key);
    }
    case 'kqz_file':
    case 'kqz_folder':
      return source.fileId;
    case 'stack':
      return source.stackId;
    // Returns instead of throwing, unlike the lookup of title and url, so callers can ask for the
    // identity of any source.
    default:
      return undefined;
  }
}

/** Empty for files and folders of the side panel. */
export function getChatSourceTitle(source: ChatSource): string {
  return describe(source).title;
}

/** Empty for a source that has no address. */
export function getChatSourceUrl(source: ChatSource): string {
  return describe(source).url;
}

/** How requests for drafts name the kind of the source. */
export function getChatSourceRequestType(
  source: ChatSource,
): 'vesk_search_result' | 'recommendation' | 'transient' | 'local_file_content' | 'other' {
  return describe(source).requestType;
}

/**
 * Single place for title, url and request kind, so that the three getters above can't disagree
 * about a type. Each getter builds the whole result and takes one field, which means that all
 * three throw for an unknown type.
 */
function describe(source: ChatSource) {
  // Evens out what the sources hold: a title that isn't a string and a missing url both become ''.
  // Types that name no request kind are 'other'.
  const kind = (
    title: unknown,
    url: string | null | undefined,
    requestType: ReturnType<typeof getChatSourceRequestType> = 'other',
  ) => ({
    title: typeof title === 'string' ? keepDirection(title) : '',
    url: url ?? '',
    requestType,
  });
  switch (source.type) {
    case 'vesk_search_result':
    case 'tessel_search_result':
      // Both kinds of search results go by the same name in requests.
      return kind(source.searchResult.title, source.searchResult.url, 'vesk_search_result');
    case 'recommendation':
      return kind(source.recommendation.title, source.recommendation.url, source.type);
    case 'transient':
      return kind(source.title, source.url, source.type);
    case 'local_file_content':
      return kind(source.fileName, '', source.type);
    case 'stack_item':
      return kind(source.stackItem.name, source.stackItem.url);
    case 'summarizable_result':
      return kind(source.summarizableResult.title, source.summarizableResult.url);
    case 'browser_tab_cache':
    case 'browser_tab_snapshot':
      return kind(source.tabInfo.title, source.tabInfo.url);
    case 'kqz_file':
    case 'kqz_folder':
      // Deliberately blank; the document gets the name, and a file's url, from detailsOf.
      return kind('', '');
    case 'stack':
      return kind(source.stackName, '');
    default:
      // With every type handled above, source is never here. A type added to the union without a
      // case therefore fails to compile, and one that turns up only at runtime throws.
      throw unexpected(source);
  }
}

/** The source as a message attaches it. */
export function chatSourceToDocument(source: ChatSource): SourceDocument {
  const { inclusionType, index } = source;
  // The order matters: details come after title and url, so a kqz_file with the name 'Plan'
  // replaces the blank title. Details never hold a uuid. An index of 0 is kept because it is
  // compared with undefined, not tested for truth.
  return {
    uuid: getChatSourceUuid(source),
    title: getChatSourceTitle(source),
    url: getChatSourceUrl(source),
    ...detailsOf(source),
    ...(inclusionType && { inclusionType }),
    ...(index !== undefined && { index: String(index) }),
  };
}

/** Nothing for a tab without an address. */
export function browserTabToDocument(source: ChatSource): SourceDocument | undefined {
  // Looks at the getter's url, not the document's, so a type whose getter gives '' yields
  // undefined whatever details it has.
  return getChatSourceUrl(source) ? chatSourceToDocument(source) : undefined;
}

/** The links that the search knows, as sources. */
export function toSearchResultSources(
  results: readonly LinkMetadata[],
): Extract<ChatSource, { type: 'vesk_search_result' }>[] {
  // Links with an error or without a uuid are dropped, so the result may be shorter than the input
  // and positions don't correspond.
  return results
    .filter(({ error_code: error, uuid }) => !error && uuid)
    .map(({ body, error_code: _, ...searchResult }) => {
      // Lifts the raw text out of the nested blob. The original body and error_code are taken out
      // before the spread, so a link with no text, or an empty one, has no body at all.
      const text = body?.blob_content?.raw;
      return {
        type: 'vesk_search_result',
        searchResult: { ...searchResult, ...(text && { body: text }) },
      };
    });
}

/**
 * What a type adds beyond uuid, title and url. Any title or url returned here overrides the
 * general one in chatSourceToDocument.
 */
function detailsOf(source: ChatSource): SourceDocument {
  switch (source.type) {
    case 'vesk_search_result': {
      const { searchResult: hit } = source;
      // Field names change from snake case to camel case here. The provider's time of change is
      // preferred, and updated_at_ms steps in only when that is null or undefined.
      return {
        body: hit.body,
        lastUpdatedMs: hit.provider_updated_at_ms ?? hit.updated_at_ms,
        brandedType: hit.branded_type,
        thirdPartyId: hit.id_3p,
        relevanceScore: hit.relevance_score,
        previewUrl: hit.preview_url,
        connectorInfo: connectorInfoFromJson(hit.connector_info),
        fileTypeInfo: fileTypeInfoFromJson(hit.file_type_info),
        creator: toPerson(hit.creator),
        lastModifier: toPerson(hit.last_modifier),
        sender: toPerson(hit.sender),
      };
    }
    case 'tessel_search_result': {
      const { searchResult: hit } = source;
      // Already in camel case, so people and file type pass through as they are. The fallbacks to
      // undefined turn null into an absent value.
      return {
        body: hit.body,
        lastUpdatedMs: hit.providerUpdateAtMs ?? hit.updatedAtMs ?? undefined,
        brandedType: hit.brandedType ?? undefined,
        thirdPartyId: hit.id3p ?? undefined,
        relevanceScore: hit.relevanceScore,
        previewUrl: hit.previewUrl ?? undefined,
        connectorInfo: hit.connectorInfo as SourceConnectorInfo | undefined,
        fileTypeInfo: hit.fileTypeInfo,
        creator: hit.creator,
        lastModifier: hit.lastModifier,
        sender: hit.sender,
      };
    }
    case 'recommendation': {
      const { previewUrl, fileTypeInfo } = source.recommendation;
      return { previewUrl, fileTypeInfo };
    }
    case 'local_file_content': {
      // The url defaults to '' so that spreading these details can't put undefined over the
      // document's url.
      const { content: body, documentContent, url = '' } = source;
      return { url, body, documentContent, transient: true };
    }
    case 'transient':
      return { transient: true };
    case 'browser_tab_cache':
    case 'browser_tab_snapshot':
      return { body: source.body, transient: true };
    case 'kqz_file': {
      const { fileId, name = '', url = '', body, documentContent, connectorInfo } = source;
      // linkInfo is left out entirely when the url is empty.
      const file = { fileId, ...(url && { linkInfo: { url } }) };
      return {
        title: name,
        url,
        body,
        documentContent,
        connectorInfo,
        kqzRetrieverInfo: { kqzFileIdentifier: file },
      };
    }
    case 'kqz_folder':
      // A folder has no url or body to offer; its fileId is what identifies it to the retriever.
      return {
        title: source.name ?? '',
        kqzRetrieverInfo: { kqzFileIdentifier: { fileId: source.fileId } },
      };
    // Stacks, their items and summarizable results have nothing to add.
    default:
      return {};
  }
}

/**
 * A missing person stays undefined rather than becoming an object with empty fields.
 */
function toPerson(person: SearchHit['creator']): SourceDocument['creator'] {
  if (!person) return undefined;
  const { display_name: displayName, email, profile_image_url: profileImageUrl } = person;
  return { displayName, email, profileImageUrl };
}

/**
 * The never parameter makes the compiler refuse a call while some type is still unhandled. The
 * cast back is needed to read the type for the message.
 */
function unexpected(source: never): Error {
  return new Error(`Unexpected source type: ${(source as ChatSource).type}`);
}
