import type {
  ConversationMessageProto,
  ConversationStreamResponse,
  ProgressUpdate,
} from '#schemas/conversation.ts';
import type { GrpcErrorCategory } from '../grpc-errors.ts';
import type { QuerySuggestionRecord } from './query-suggestion-record.ts';

/** The answer so far, with the whole conversation: each one replaces the one before it. */
export interface ConversationSnapshot {
  serverConversationId: string;
  messages: AnswerMessage[];
  /** ISO 8601, as are all times here. */
  timestamp: string;
  suggestedQueries: QuerySuggestionRecord[];
  progressUpdates: ProgressUpdateRecord[];
  unprocessedResponse: ConversationStreamResponse;
  assistRequestId: string;
  spanId: string;
  /** The evaluation project that feedback on the answer goes to. */
  braintrustProjectName?: string;
  title?: string;
  draft?: { content: string; writeAgentPayload: string };
  /**
   * The same as before, or empty: nothing has come for long. The question is still being asked, so the
   * user may wait, or stop listening to end it.
   */
  isSilent?: true;
}

export type ProgressUpdateRecord = Omit<ProgressUpdate, '$typeName' | '$unknown'>;

/** Some agents answer in JSON. What it says is here, its text for the draft is the message's text. */
export type AnswerMessage = ConversationMessageProto & { _jsonContent?: AnswerJsonContent };

export interface AnswerJsonContent {
  content: unknown;
  draftModifications: unknown;
  people: unknown;
  searchTerm: unknown;
  followUpSuggestions: unknown;
}

/** The last thing that a stream of answers gives when it fails. Tell it by its key `error`. */
export interface ConversationStreamError {
  error: string;
  timestamp: string;
  requestId?: string;
  /** This field and the next two are there only when the cloud or the way there failed. */
  grpcCode?: number;
  grpcCodeName?: string;
  errorCategory?: GrpcErrorCategory;
  /** Responses that had come before the failure. */
  emissionCount?: number;
}
