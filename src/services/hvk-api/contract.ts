import type { Observable } from 'rxjs';
import type { RouteClientParameters } from '#api/route-client.ts';
import type { RouteArgument, RouteName, RouteResult } from '#api/route-table.ts';
import type { SearchFilter } from '#api/search-filter.ts';
import type { SearchResult, TypeaheadRecommendation } from '#api/search-result.ts';
import type { PromiseHandle } from '#mesh/services.ts';
import type { PersistentStoreMethods } from '#services/persistent-store/contract.ts';
import type { ConversationArguments } from './answers/conversation-request.ts';
import type {
  ConversationSnapshot,
  ConversationStreamError,
} from './answers/conversation-snapshot.ts';
import type {
  QuerySuggestionsArguments,
  QuerySuggestionsBatch,
  QuerySuggestionsError,
} from './answers/query-suggestions.ts';
import type { TraceAnnotation } from './answers/trace-annotation.ts';
import type {
  ChannelResult,
  MultimediaSearchMode,
  SearchResults,
  VideoSummary,
} from './search/search-answer.ts';

export type * from '#api/search-filter.ts';
export type * from '#api/search-result.ts';
export type * from '#chat-model/source-document.ts';
export type * from './answers/conversation-request.ts';
export type * from './answers/conversation-snapshot.ts';
export type * from './answers/query-suggestion-record.ts';
export type * from './answers/query-suggestions.ts';
export type * from './answers/trace-annotation.ts';
export type * from './search/search-answer.ts';

/**
 * In whose name a route is called: the signed-in user's, the application's ("app"), nobody's. Routes
 * that need no user never get the user's token, whatever is said here.
 */
export type CallAuth = 'user' | 'app' | 'none';

/** Laid over what the client of a call is made from. */
export type ExtraInit = Partial<Pick<RouteClientParameters, 'customHeaders' | 'pathRoot'>>;

export interface RouteAnswer<Result> {
  result: Result;
  /** Headers by their names in lower case, such as "x-havlund-request-id". */
  headers: Record<string, string>;
}

/** A connected app; the search reads only its id. */
export interface UpstreamConnection {
  id_attributes?: { id?: string | undefined } | undefined;
}

/**
 * The one way to the cloud, for every process. Runs in a worker of its own.
 *
 * A call fails with what the cloud said (`isApiResponseError` tells) or with a "TimeoutError". When
 * the caller stops listening to a stream from `get`, its request ends.
 */
export interface HvkApiService {
  /** Routes without an argument take undefined. */
  callApiV2<Name extends RouteName>(
    routeName: Name,
    argument?: RouteArgument<Name>,
    auth?: CallAuth,
    extraInit?: ExtraInit,
  ): Promise<RouteResult<Name>>;
  callApiV2WithResponseHeaders<Name extends RouteName>(
    routeName: Name,
    argument?: RouteArgument<Name>,
    auth?: CallAuth,
    extraInit?: ExtraInit,
  ): Promise<RouteAnswer<RouteResult<Name>>>;
  /** Channels that the user is likely to want. */
  fetchChannelRecommendations(): Promise<ChannelResult[]>;
  fetchSearchResults(
    query: string,
    filters?: readonly SearchFilter[],
    disableSpellCorrection?: boolean,
    messagesVerticalEnabled?: boolean,
    multimediaVerticalEnabled?: boolean,
    searchBlockRankingEnabled?: boolean,
    disableNlpQueryUnderstanding?: boolean,
    /** What `fetchUploadQueryImage` has answered. */
    queryImageEmbedding?: unknown,
    queryImageId?: string,
    multimediaSearchMode?: MultimediaSearchMode,
  ): Promise<SearchResults>;
  /** Never fails. */
  fetchChannelSearchResults(query: string): Promise<ChannelResult[]>;
  /** Searches one connected app directly. */
  fetchUpstreamForConnection(
    query: string,
    connection: UpstreamConnection,
    filters?: readonly SearchFilter[],
  ): Promise<SearchResult[]>;
  /** The image as a "data:" URL, if need be scaled to fit a square of `size` pixels. */
  fetchMultimediaPreview(
    url: string,
    useBufferEncoding?: boolean,
    size?: number,
  ): Promise<string | undefined>;
  fetchOriginalImage(url: string): Promise<Blob>;
  fetchVideoFullSummary(
    argument: RouteArgument<'nzqGetVideoSummary'>,
  ): Promise<VideoSummary | undefined>;
  /** Images that look like one whose embedding `fetchUploadQueryImage` gave. */
  fetchSearchByImageEmbedding(queryImageEmbedding: unknown): Promise<SearchResult[]>;
  fetchUploadQueryImage(
    argument: RouteArgument<'nzqUploadQueryImage'>,
  ): Promise<RouteResult<'nzqUploadQueryImage'>>;
  fetchOmniboxRecommendations(maxRecommendations?: number): Promise<TypeaheadRecommendation[]>;
  grpc: GrpcMethods;
}

/**
 * Calls of the cloud's gRPC services. To add a group, extend this with its type and add its methods
 * in `grpc-methods.ts`; `createGrpcClient` makes the clients.
 */
export interface GrpcMethods {
  /**
   * Asks the assistant. Never fails: a failure is the last thing that the stream gives, told by its
   * key `error`. Whoever stops listening ends the question.
   */
  getConversationResponse(
    ...question: ConversationArguments
  ): Observable<ConversationSnapshot | ConversationStreamError>;
  /** Questions that the user may want to ask. Fails in the same way. */
  genQuerySuggestions(
    ...question: QuerySuggestionsArguments
  ): Observable<QuerySuggestionsBatch | QuerySuggestionsError>;
  /** Goes along with all questions that have a client context, until it is taken back. */
  setTraceAnnotation(annotation?: TraceAnnotation): Promise<void>;
  persistentStore: PersistentStoreMethods;
}

/** The service as its callers hold it, for functions that are handed it. */
export type ApiClient = PromiseHandle<HvkApiService>;

declare module '#mesh/services.ts' {
  interface Services {
    'hvk-api': HvkApiService;
  }
}
