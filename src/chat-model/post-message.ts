import type { ClientContext, ToolMessage } from './conversation.ts';
import type { FlairAction } from './flair.ts';
import type { SourceDocument } from './source-document.ts';

/** A turn that the user, or a page for the user, posts. */
export interface PostMessageRequest {
  /** The id on this machine. */
  conversationId: string;
  /** "userMessage" when absent. */
  messageType?: 'userMessage' | 'assistantMessage' | 'toolResponses';
  message?: string;
  rephrased?: string;
  attachments?: SourceDocument[];
  agentIds?: string[];
  /** JSON. */
  agentPayload?: string;
  /** Absent when the agent chooses for itself. */
  model?: string;
  /** The surface that posts, such as "serp-compose_chat_pane". */
  source?: string;
  /** The place in the interface, such as "omnibox_ask_query". */
  sourceInfo?: { name: string };
  searchParams?: SearchParams;
  /** Neither the cloud nor this machine keeps the turn. */
  skipPersistence?: boolean;
  clientContext?: ClientContext;
  surfaceContext?: Record<string, unknown>;
  kqzSearchScope?: string;
  stackId?: string;
  /** The model isn't to answer the text. */
  llmIgnore?: boolean;
  /** Asks the last question again: it goes, with all that was said to it. */
  replacesLastTurn?: boolean;
  /** Results of tools that the client ran. */
  toolResponses?: ToolMessage[];
  diagnosticsConfig?: { returnDiagnostics?: boolean; computeLiveEvals?: boolean };
  /** The type URIs of the cards that the page can show. */
  flairCapabilities?: string[];
  flairAction?: FlairAction;
  /** Token of the shared conversation that is continued. */
  sharingToken?: string;
  /** Keeps what this machine has of a shared conversation in front of the copy's messages. */
  preserveForkHistory?: boolean;
  /** The cloud's id of the shared conversation that is copied. */
  forkServerConversationId?: string;
  userPreferenceOptions?: { enableWebSearch?: boolean };
}

/** Where the assistant may look for an answer. */
export interface SearchParams {
  searchTarget:
    | { case: 'noSearch'; value: Record<string, never> }
    /** The filter is empty for all apps. */
    | { case: 'veskSearch'; value: { appFilter: string } }
    | { case: 'webSearch'; value: Record<string, never> };
}

/** What a chat keeps for the messages that its user writes. */
export interface UserMessageOptions
  extends Pick<
    PostMessageRequest,
    | 'agentIds'
    | 'searchParams'
    | 'skipPersistence'
    | 'clientContext'
    | 'surfaceContext'
    | 'flairAction'
    | 'kqzSearchScope'
    | 'stackId'
  > {
  /** The agents answer all further messages too. */
  persistAgentIds?: boolean;
  hideFollowUpSuggestions?: boolean;
}

/** A message that is put into a conversation without asking anybody. */
export type ManualMessage = Pick<
  PostMessageRequest,
  | 'conversationId'
  | 'message'
  | 'messageType'
  | 'llmIgnore'
  | 'attachments'
  | 'agentPayload'
  | 'rephrased'
  | 'clientContext'
  | 'stackId'
>;
