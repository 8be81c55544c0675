import { readConversation, readMessages, readModels } from '#api/readers/conversation.ts';
import { listOf, needed, recordOf, text } from '#api/readers/fields.ts';
import type {
  AvailableModelRecord,
  ChatGenerations,
  ConversationMessageRecord,
  DocumentInfoRecord,
  UserConversation,
} from '#api/records/conversation.ts';
import type { SearchHit } from '#api/records/search-hit.ts';
import type { Tagged } from '#api/records/tagged.ts';
import { route } from '#api/route.ts';

const read = { auth: 'user', scope: 'vesk/private:data.read' } as const;
const write = { auth: 'user', scope: 'vesk/private:data.write' } as const;

type UserDataAccess = Tagged<'individual' | 'team'>;

/** Chats, the assistant's direct answers, what it keeps for the user, and the daily brief. */
export const assistantRoutes = {
  'context_engine/assist_api/chat_completion': route<
    { params: ComposeCompletion },
    /** Tools to run: `WriteDocumentArguments` and `ReadSourceArguments` are the arguments. */
    ChatGenerations & { searches?: ComposeSearch[] }
  >(read),
  'context_engine/assist_api/delete_user_data': route<{ data_id: string }>(write),
  'context_engine/assist_api/feedback': route<
    {
      conversation_id?: string;
      conversation_log?: unknown;
      feedback: string;
      span_id?: string;
      ticket_title?: string;
      request_id?: string;
      tags?: string[];
      type?: 'error';
      braintrust_project_name?: string;
    },
    { jira_issue_key: string }
  >(write),
  'context_engine/assist_api/list_user_data': route<
    { user_data_type: string; cursor?: string; access_type?: UserDataAccess },
    {
      /** By the id under which the cloud keeps them. */
      items: Record<string, { user_data?: string; rev?: number; is_owned?: boolean }>;
      cursor: string;
    }
  >(read),
  'context_engine/assist_api/modify_template': route<
    {
      template_id?: string;
      template_sources?: PromptSource[];
      template_modification_history?: PromptMessage[];
      template_content?: string;
      use_existing_template?: boolean;
    },
    /** The text is a `ModifiedTemplate` as JSON. */
    ChatGenerations
  >(read),
  'context_engine/assist_api/modify_voice': route<
    {
      voice_id?: string;
      voice_samples?: { contentType?: string; text?: string }[];
      voice_modification_history?: PromptMessage[];
      voice_sources?: PromptSource[];
    },
    /** The text is a `ModifiedVoice` as JSON. */
    ChatGenerations
  >(read),
  /** One call for each chunk of a file; the answer to the last one carries the text. */
  'context_engine/assist_api/process_file_upload': route<
    {
      /** Base64. */
      chunk_data: string;
      chunk_index: number;
      file_name: string;
      file_type: string;
      is_final_chunk: boolean;
      upload_session_id?: string;
    },
    {
      upload_session_id: string;
      text_content: string;
      document_content: NonNullable<DocumentInfoRecord['document_content']>;
    }
  >(write),
  'context_engine/assist_api/save_document': route<
    {
      content?: string;
      title: string;
      destination: Tagged<'google_docs'>;
      content_type: 'text/html' | 'text/plain';
    },
    { doc_url: string }
  >(write),
  'context_engine/assist_api/save_user_data': route<
    {
      /** `user_data` is the item as JSON text. */
      data_item: { user_data_type: string; user_data_key: string; user_data: string };
      data_id?: string;
      access_type?: UserDataAccess;
    },
    { data_id: string }
  >(write),
  'context_engine/assist_api/speech_to_text': route<
    /** Base64 on the wire. */
    { audio_data: Uint8Array | string; audio_format: Tagged; vad_filter?: Tagged },
    { transcription: string }
  >(read),

  'context_engine/conversations/check_file': route<
    { document_infos: DocumentInfoRecord[] },
    { file_checks: { file_id?: string; is_chatable?: boolean; error_code?: string }[] }
  >(read),
  'context_engine/conversations/create_or_update_shared_link': route<
    {
      object_type: Tagged<'chat_message' | 'chat_session'>;
      object_id: string;
      audience: Tagged<'public' | 'team_only' | 'acl_only' | 'none'>;
    },
    { shared_link_settings: NonNullable<UserConversation['share_settings']> }
  >(write),
  'context_engine/conversations/delete_all_user_conversations': route<{
    user_id: bigint;
    /** Without it, the cloud only tries it and deletes nothing. */
    wet_run: boolean;
  }>(write),
  'context_engine/conversations/delete_user_conversations': route<{ conversation_ids: string[] }>(
    write,
  ),
  'context_engine/conversations/get_response': route<
    {
      user_message: {
        text: string;
        agent_ids?: string[];
        agent_payload?: string;
        attachments?: DocumentInfoRecord[];
      };
      skip_persistence?: boolean;
      search_params?: { search_target: Tagged<'vesk_search' | 'no_search'> };
    },
    { messages: ConversationMessageRecord[] }
  >({ auth: 'user', scope: 'private:files.content.read' }),
  'context_engine/conversations/get_user_conversation': route<
    /** Who has only a shared link names its token. */
    ({ conversation_id: string } | { sharing_token: string }) & { cursor?: string },
    /** The oldest messages come first. */
    { conversation: UserConversation; messages: ConversationMessageRecord[]; cursor: string }
  >(
    read,
    recordOf({ conversation: readConversation, messages: needed(readMessages), cursor: text }),
  ),
  'context_engine/conversations/list_available_models': route<
    Record<string, never>,
    { models: AvailableModelRecord[] }
  >(read, recordOf({ models: readModels })),
  'context_engine/conversations/list_user_conversations': route<
    { cursor?: string },
    { conversations: UserConversation[]; cursor: string }
  >(read, recordOf({ conversations: needed(listOf(readConversation)), cursor: text })),
  'context_engine/conversations/save_user_conversations': route<{
    conversations: {
      conversation_metadata: UserConversation;
      messages: ConversationMessageRecord[];
    }[];
  }>(write),
  'context_engine/conversations/update_draft': route<
    { conversation_id: string; draft_content: string },
    { conversation: UserConversation }
  >(write, recordOf({ conversation: readConversation })),
  'context_engine/conversations/update_user_conversation': route<
    { conversation_id: string; title?: string; pinned?: boolean },
    { conversation: UserConversation }
  >(write, recordOf({ conversation: readConversation })),

  'control_center/debug_set_daily_briefing_prompt': route<
    { prompt_id: string; override_text: string },
    { batch_id: string; overrides_fingerprint: string }
  >(write),
  /** May think for minutes. */
  'control_center/get_catch_me_up': route<
    { prompt_id: string; lazy_evaluate?: boolean; force_refresh?: boolean },
    { entries: { chat_response?: string; generated_at_ms?: number }[] }
  >(read),
  'control_center/get_daily_briefing_prompts': route<
    Record<string, never>,
    { prompts: DailyBriefingPrompt[]; overrides_fingerprint: string }
  >(read),
  'control_center/list_daily_briefing_prompt_history': route<
    { prompt_id: string; limit: number },
    {
      entries: {
        created_at_ms?: number;
        created_via?: unknown;
        batch_id?: string;
        override_text?: string;
      }[];
    }
  >(read),
  'control_center/reset_daily_briefing_prompt': route(write),
  'control_center/resolve_daily_summary_conversation_id': route<{
    prompt_id: string;
    conversation_id: string;
  }>(write),
  'control_center/revert_daily_briefing_prompt': route(write),
};

/** One pass of writing a draft. Whoever gets tool calls runs them and asks again. */
export interface ComposeCompletion {
  history: PromptMessage[];
  new_message: PromptMessage;
  /** Without it, the assistant asks for the sources that it wants to read. */
  include_source_content: boolean;
  sources: PromptSource[];
  /** The calls of this round and what came of them. */
  tool_messages: PromptMessage[];
  vesk_search_enabled?: boolean;
  custom_mode_params?: unknown;
  /** Present while there is a draft, or to be one. */
  compose_params?: {
    markdown_content: string;
    voice_id?: string;
    template_id?: string;
    custom_template_content?: string;
    custom_voice_samples?: string[];
    must_generate_draft?: boolean;
  };
}

/** What the assistant has looked for by itself before it answered. */
export interface ComposeSearch {
  query: string;
  /** Results that it took into account. */
  results: SearchHit[];
}

export type PromptMessage =
  | (Tagged<'user_message' | 'system_message'> & { content: { text: string } })
  | NonNullable<
      NonNullable<ChatGenerations['results'][number]['generations']>[number]['chat_message']
    >
  | (Tagged<'tool_message'> & { tool_call_id: string; content: { text: string } });

export interface PromptSource {
  title?: string;
  url?: string;
  content: string;
  type?: Tagged;
}

/** Arguments of the tool "write_doc", as JSON. */
export interface WriteDocumentArguments {
  /** The whole draft, as Markdown. */
  content: string;
  /** What has changed, for the user. */
  draft_modifications: string;
  follow_up_suggestions: string[];
}

/** Arguments of the tool "read_source", as JSON. */
export interface ReadSourceArguments {
  /** The source's place among the `sources`; the first is 0. */
  source_index: number;
}

export interface ModifiedTemplate {
  template_content: string;
  template_name: string;
  template_description: string;
  draft_modifications: string;
  follow_up_suggestions: string[];
}

export interface ModifiedVoice {
  redrafted_samples: { content_type: string; text: string }[];
  voice_name: string;
  voice_description: string;
  draft_modifications: string;
  follow_up_suggestions: string[];
}

export interface DailyBriefingPrompt {
  prompt_id?: string;
  is_overridden?: boolean;
  role_description?: string;
  fixed_prefix?: string;
  current_editable?: string;
  editable_default?: string;
  fixed_suffix?: string;
}
