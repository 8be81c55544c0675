import type { FlairAction, FlairEnvelope } from './flair.ts';
import type { SourceDocument } from './source-document.ts';

/** A chat as the conversation service keeps it and pages get it. */
export interface Conversation {
  /** In the order of the conversation. */
  messages: ConversationMessage[];
  /** What the user may want to ask after the last answer. */
  suggestedQueries: SuggestedQuery[];
  /** The document that the conversation works on. */
  markdownDraft?: string | undefined;
  writeAgentPayload?: string | undefined;
  /** The cloud's id; absent or empty before the first answer. */
  serverConversationId?: string | undefined;
  /** The id on this machine, which the cloud keeps too. */
  clientConversationId?: string | undefined;
  clientContext?: ClientContext | undefined;
  /** Steps of the running or the last answer. */
  progressUpdates?: ProgressUpdate[] | undefined;
  /** Nothing has come of the running answer for long: the user may go on waiting, or stop it. */
  isSilent?: boolean | undefined;
  /** This id and the next two belong to the last answer; feedback on it names them. */
  assistRequestId?: string | undefined;
  spanId?: string | undefined;
  braintrustProjectName?: string | undefined;
  title?: string | undefined;
  /** The stack that it belongs to. */
  stackId?: string | undefined;
  owner?: Record<string, unknown> | undefined;
  shareSettings?: ShareSettings | undefined;
  /** The cloud hasn't accepted the latest draft yet. */
  isDirty?: boolean | undefined;
  /**
   * What the cloud had when that draft was begun: another machine may have written on since. It stays until the cloud
   * has had the draft for a while, and nobody can overwrite it unseen any more.
   */
  draftBase?: string | undefined;
  /** The draft as it has last come from another machine or window. */
  arrivedDraft?: string | undefined;
}

/** A draft as a window had it when its user changed it. */
export interface DraftBasis {
  /** As this service has given it. */
  owned: string;
  /** As the window's editor writes it, like the changed draft. */
  text: string;
}

/** What an answer contributes to its conversation beside messages. */
export type TurnResponse = Pick<
  Conversation,
  | 'serverConversationId'
  | 'suggestedQueries'
  | 'markdownDraft'
  | 'writeAgentPayload'
  | 'progressUpdates'
  | 'assistRequestId'
  | 'spanId'
  | 'braintrustProjectName'
  | 'title'
  | 'clientContext'
>;

export interface ConversationMessage {
  /** Empty for manual ones, "pending-…" and "error-…" for our own, else the cloud's. */
  id: string;
  timestamp?: Date | undefined;
  status: MessageStatus;
  messageType: MessageType;
  /** The contents of an answer that was given as JSON. */
  jsonContent?: AnswerJsonContent | undefined;
  /** The trace span of the answer that produced the message. */
  spanId?: string | undefined;
  requestId?: string | undefined;
}

export type MessageStatus = 'pending' | 'streaming' | 'success' | 'error';

export type MessageType =
  | { case: 'systemMessage'; value: SystemMessage }
  | { case: 'userMessage'; value: UserMessage }
  | { case: 'assistantMessage'; value: AssistantMessage }
  | { case: 'toolMessage'; value: ToolMessage }
  /** Of a kind that only newer versions know. */
  | { case: undefined; value?: undefined };

export interface SystemMessage {
  text: string;
}

export interface UserMessage {
  text: string;
  rephrased?: string;
  attachments: SourceDocument[];
  agentIds?: string[];
  /** JSON. */
  agentPayload?: string;
  /** The model isn't to answer the text. */
  llmIgnore?: boolean;
  kqzSearchScope?: string;
  stackIdScope?: string;
  flairAction?: FlairAction | undefined;
}

export interface AssistantMessage {
  /** Markdown. */
  text: string;
  isCached?: boolean;
  cited: SourceDocument[];
  context: SourceDocument[];
  agentId?: string;
  /** 1 when the answer came as JSON. */
  format?: number;
  /** Tools that the assistant asks the client to run. */
  toolCalls?: ToolCall[];
  /** Cards. */
  flair?: FlairEnvelope[];
  /** What the chat page showed while the answer came. */
  progressUpdates?: ProgressUpdate[];
  /** Milliseconds. */
  thoughtDurationMs?: number;
}

/** The result of a tool that the client ran. */
export interface ToolMessage {
  toolCallId: string;
  name: string;
  content: string;
  /** The same as the content. */
  text: string;
  /** JSON, as in the call. */
  arguments: string;
}

export interface ToolCall {
  id: string;
  /** Arguments are JSON. */
  function: { name: string; arguments: string };
}

export interface AnswerJsonContent {
  content?: unknown;
  draftModifications?: unknown;
  /** By person: documents are `SourceDocument`s wherever the entry has the usual form. */
  people?: unknown;
  searchTerm?: unknown;
  followUpSuggestions?: unknown;
}

/** The entry of a person in an answer given in JSON. */
export interface AnswerPerson {
  documents: SourceDocument[];
  total_count: number;
  showing_count: number;
  email?: string | undefined;
  profile_image_url: string;
}

export interface ProgressUpdate {
  /** One of `ProgressStep`. */
  step: number;
  message: string;
  description: string;
  /** The documents that the step works with. */
  context: SourceDocument[];
  agentId: string;
  /** No further step follows. */
  terminal: boolean;
  searches?: { query: string }[];
}

export interface SuggestedQuery {
  text: string;
  uuid?: string;
  assistRequestId?: string;
  agentIds?: string[];
  docIds?: string[];
  agent?: number;
  isStaticSuggestion?: boolean;
  score?: number;
  predictionId?: string;
  fileTypeIds?: string[];
}

/** Where a conversation comes from. */
export interface ClientContext {
  timezone?: string;
  /** The feature that asks, such as "serp-answer". */
  clientScenario?: string;
  clientScenarioId?: string;
  traceData?: { tags?: string[]; metadata?: Record<string, string> } | undefined;
}

/** A row of the history. */
export interface ConversationMetadata {
  serverConversationId: string;
  created?: Date | undefined;
  updated?: Date | undefined;
  title: string;
  initialAgent?: string | undefined;
  preview: string;
  clientContext?: ClientContext | undefined;
  stackId?: string | undefined;
  /** Set while it is pinned. */
  pinnedTs?: Date | undefined;
  clientConversationId?: string | undefined;
  shareSettings?: ShareSettings | undefined;
}

export interface ShareSettings {
  audience?: 'public' | 'team_only' | 'acl_only' | 'none' | undefined;
  sharingToken?: string | undefined;
}

export interface AvailableModel {
  /** Empty for "Best", which is sent as no model. */
  id: string;
  displayName: string;
  description: string;
  isThirdParty: boolean;
  modelBrand: string;
}
