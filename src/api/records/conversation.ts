import type { ChatChannel, ConnectorInfo, IconUrls, SearchPerson } from './search-hit.ts';
import type { Tagged } from './tagged.ts';

/** A chat that the cloud keeps, without its messages. Times are date texts. */
export interface UserConversation {
  id?: string;
  title?: string;
  draft?: { content?: string; write_agent_payload?: string };
  client_context?: ConversationClientContext;
  created_ts?: string;
  updated_ts?: string;
  initial_agent?: string;
  preview?: string;
  stack_id?: string;
  owner?: Record<string, unknown>;
  share_settings?: Record<string, unknown>;
  /** Set while the conversation is pinned. */
  pinned_ts?: string;
  /** The id that the client gave it. */
  client_id?: string;
}

export interface ConversationClientContext {
  timezone?: string;
  client_scenario?: string;
  client_scenario_id?: string;
  trace_data?: { tags?: unknown[]; metadata?: Record<string, string> };
}

export interface ConversationMessageRecord {
  id?: string;
  timestamp?: string;
  message_type?:
    | (Tagged<'system_message'> & { text?: string })
    | (Tagged<'user_message'> & UserMessageRecord)
    | (Tagged<'assistant_message'> & AssistantMessageRecord)
    | (Tagged<'tool_message'> & {
        tool_call_id?: string;
        name?: string;
        content?: string;
        arguments?: unknown;
      });
}

export interface UserMessageRecord {
  text?: string;
  /** JSON. */
  agent_payload?: string;
  attachments?: DocumentInfoRecord[];
  agent_ids?: string[];
  rephrased?: string;
  kqz_search_scope?: string;
  llm_ignore?: boolean;
  stack_id_scope?: string;
  flair_action?: Record<string, unknown>;
}

export interface AssistantMessageRecord {
  text?: string;
  format?: Tagged | number;
  is_cached?: boolean;
  cited?: DocumentInfoRecord[];
  context?: DocumentInfoRecord[];
  agent_id?: string;
  tool_calls?: unknown[];
  flair?: unknown[];
}

/** A document as the assistant receives and cites it. */
export interface DocumentInfoRecord {
  url?: string;
  title?: string;
  body?: string;
  last_updated_ms?: number;
  branded_type?: string;
  owner_id?: string;
  third_party_id?: string;
  uuid?: string;
  relevance_score?: number;
  index?: string;
  transient?: boolean;
  citation_type?: string;
  retrieval_source?: string;
  inclusion_type?: string;
  preview_url?: string;
  connector_info?: ConnectorInfo;
  file_type_info?: { id?: string; display_name?: string; icon?: IconUrls };
  channel?: ChatChannel;
  creator?: SearchPerson;
  last_modifier?: SearchPerson;
  sender?: SearchPerson;
  parent?: Record<string, unknown>;
  highlights?: Record<string, unknown>;
  media?: Record<string, unknown>;
  ocr_result?: Record<string, unknown>;
  is_summarizable?: boolean;
  is_answerable?: boolean;
  source_model_serialized?: string;
  kqz_retriever_info?: {
    kqz_file_identifier?: { file_id?: string; link_info?: { url?: string } };
  };
  document_content?: { pages?: unknown[] };
  citation_infos?: {
    citation_id?: string;
    citation_type?: Tagged<'media'> & {
      cited_timestamp_seconds?: number;
      highlighted_transcript?: string;
      prefix_transcript?: string;
      postfix_transcript?: string;
    };
  }[];
}

/** What the language model wrote, in the routes that ask it directly. */
export interface ChatGenerations {
  results: {
    generations?: {
      chat_message?: Tagged<'assistant_message'> & {
        content?: { text?: string };
        tool_calls?: { id?: string; function?: { name?: string; arguments?: string } }[];
      };
    }[];
  }[];
}
