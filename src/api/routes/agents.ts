import type {
  AgentAccessLevel,
  AgentAttachmentRecord,
  AgentAttachmentRole,
  AgenticAppRecord,
  AgenticAppRunRecord,
  AgenticAppVersionRecord,
  AgentMemberKey,
  AgentRole,
  AgentScheduleRecord,
  AgentShareEntry,
  CodingSessionEvent,
  CodingSessionRecord,
  CronSchedule,
  RestrictedApiProvider,
  ScheduleTrigger,
} from '#api/records/agent.ts';
import type { ConversationMessageRecord, DocumentInfoRecord } from '#api/records/conversation.ts';
import type { Tagged } from '#api/records/tagged.ts';
import { route } from '#api/route.ts';

const readVesk = { auth: 'user', scope: 'vesk/private:data.read' } as const;
const writeVesk = { auth: 'user', scope: 'vesk/private:data.write' } as const;
const readFiles = { auth: 'user', scope: 'private:files.content.read' } as const;
const writeFiles = { auth: 'user', scope: 'private:files.content.write' } as const;
const readFileMetadata = { auth: 'user', scope: 'private:files.metadata.read' } as const;

/** Agents that users build, their schedules, and the cowork agents in cloud folders. */
export const agentRoutes = {
  'agent_scheduler/create_schedule': route<
    {
      schedule_collection: string;
      schedule: CronSchedule;
      trigger: ScheduleTrigger;
      paused?: boolean;
    },
    { schedule: AgentScheduleRecord }
  >(writeFiles),
  'agent_scheduler/delete_schedule': route<{ schedule_id: string }>(writeFiles),
  'agent_scheduler/list_schedules_for_user': route<
    { schedule_collection: string; cursor?: string },
    { schedules: AgentScheduleRecord[]; next_cursor: string }
  >(readFiles),
  'agent_scheduler/update_schedule': route<
    {
      schedule_id: string;
      changes: {
        change:
          | (Tagged<'set_schedule'> & { schedule: CronSchedule })
          | (Tagged<'set_paused'> & { paused: boolean })
          | (Tagged<'set_trigger'> & { trigger: ScheduleTrigger });
      }[];
    },
    { schedule: AgentScheduleRecord }
  >(writeFiles),

  'coding_agent/clone_session': route(writeFiles),
  'coding_agent/close_session': route(writeFiles),
  'coding_agent/control': route(writeFiles),
  'coding_agent/create_session': route<
    {
      havlund_path?: string;
      agent_runtime?: string;
      agent_model?: string;
      origin: Tagged<'direct'>;
    },
    { session: CodingSessionRecord }
  >(writeFiles),
  'coding_agent/delete_session': route(writeFiles),
  'coding_agent/get_folder_metadata_batch': route<
    { paths: string[] },
    { results: { may_have_shared_content?: boolean }[] }
  >(readFiles),
  'coding_agent/get_folder_suggestion_chips': route(readFiles),
  'coding_agent/get_restore_status': route(readFileMetadata),
  'coding_agent/get_restricted_apis': route<
    { session_id: string },
    { providers: RestrictedApiProvider[] }
  >(readFiles),
  'coding_agent/get_session_events': route<
    {
      session_id: string;
      limit: number;
      /** Events after this one; all of them when absent. */
      revision?: string;
      filter?: { event_type: Tagged; message_types?: string[] };
    },
    { events: CodingSessionEvent[]; has_more: boolean }
  >(readFiles),
  'coding_agent/get_session_events_stream': route(readFiles),
  'coding_agent/get_user_zelt_token': route<
    Record<string, never>,
    {
      channel_state: {
        channel_state?: {
          channel_id?: { app_id?: string; unique_id?: string };
          revision_info?: { revision?: string | number };
        };
        token?: string;
      };
    }
  >(readFiles),
  'coding_agent/list_session_folder_changes': route(readFiles),
  'coding_agent/list_session_folder_changes/continue': route(readFiles),
  'coding_agent/list_sessions': route<Record<string, unknown>, { sessions: CodingSessionRecord[] }>(
    readFiles,
  ),
  'coding_agent/resolve_access': route(writeFiles),
  'coding_agent/resume_session': route(writeFiles),
  'coding_agent/update_restricted_apis': route<{
    session_id: string;
    providers: RestrictedApiProvider[];
  }>(writeFiles),
  'coding_agent/update_session_metadata': route(writeFiles),
  'coding_agent/user_interaction': route<
    /** The message is one of the agent's protocol, as JSON text; so is the answer. */
    { session_id: string; user_message: string },
    { agent_message: string }
  >(writeFiles),

  'context_engine/agentic_apps/create_app': route<AgentAppearance, { app: AgenticAppRecord }>(
    writeVesk,
  ),
  /** Its versions, runs and schedules go with it. */
  'context_engine/agentic_apps/delete_app': route<{ app_id: string }>(writeVesk),
  'context_engine/agentic_apps/delete_app_run': route<{ run_id: string }>(writeVesk),
  'context_engine/agentic_apps/get_app': route<
    { app_id: string },
    {
      app: AgenticAppRecord;
      /** The chat in which the agent is built. */
      conversation_id: string;
      braintrust_project_name: string;
    }
  >(readVesk),
  'context_engine/agentic_apps/get_app_run': route<
    { run_id: string },
    { run: AgenticAppRunRecord }
  >(readVesk),
  'context_engine/agentic_apps/get_app_version': route<
    { version_id: string; debug?: boolean },
    {
      version: AgenticAppVersionRecord;
      /** JSON whose "enriched_prompt" are the instructions. */
      debug_info: { system_prompt?: string };
    }
  >(readVesk),
  'context_engine/agentic_apps/get_build_app_conversation_history': route<
    { app_id: string },
    {
      conversation_id: string;
      messages: ConversationMessageRecord[];
      braintrust_project_name: string;
    }
  >(readVesk),
  /** The newest come first, as everywhere in lists of runs. */
  'context_engine/agentic_apps/list_app_runs': route<
    { app_id: string; cursor?: string },
    { runs: AgenticAppRunRecord[]; cursor: string }
  >(readVesk),
  'context_engine/agentic_apps/list_app_share_members': route<
    { app_id: string },
    { members: AgentShareEntry[] }
  >(readVesk),
  'context_engine/agentic_apps/list_app_versions': route<
    { app_id: string },
    { versions: AgenticAppVersionRecord[] }
  >(readVesk),
  'context_engine/agentic_apps/list_apps': route<
    /** The user's own ones when absent. */
    { list_scope?: Tagged<'own' | 'shared' | 'company'> },
    { apps: AgenticAppRecord[] }
  >(readVesk),
  /** Of all agents that the user has run. */
  'context_engine/agentic_apps/list_runs': route<
    { cursor?: string },
    { runs: AgenticAppRunRecord[]; cursor: string }
  >(readVesk),
  'context_engine/agentic_apps/publish_app_version': route<
    { version_id: string },
    { app: AgenticAppRecord }
  >(writeVesk),
  'context_engine/agentic_apps/share_app': route<
    {
      app_id: string;
      access_level: AgentAccessLevel;
      /** What the access level grants. Absent, it stays as it is. */
      access_role?: AgentRole;
      members_to_add?: (AgentMemberKey & { role: AgentRole })[];
      /** By e-mail address. */
      members_to_remove?: string[];
      send_notifications?: boolean;
      message?: string;
    },
    { app: AgenticAppRecord }
  >(writeVesk),
  'context_engine/agentic_apps/update_app': route<
    { app_id: string } & Partial<AgentAppearance>,
    { app: AgenticAppRecord }
  >(writeVesk),
  'context_engine/agentic_apps/update_app_attachment': route<
    {
      app_id: string;
      attachments_change: {
        attachments_to_add?: {
          attachments: { document: DocumentInfoRecord; role: AgentAttachmentRole }[];
        };
        attachments_to_remove?: { attachment_ids: string[] };
        attachments_to_update?: {
          attachments: { attachment_id: string; role: AgentAttachmentRole }[];
        };
      };
    },
    {
      added: AgentAttachmentRecord[];
      removed_attachment_ids: string[];
      updated: AgentAttachmentRecord[];
      /** Those that the agent can't read. */
      errored_documents: DocumentInfoRecord[];
      attachment_state: NonNullable<AgenticAppRecord['attachment_state']>;
    }
  >(writeVesk),

  /** What happened in a cloud folder. */
  'velmor/list_events': route<
    { path: string; direction: Tagged; version: 2; cursor?: string; timestamp?: number },
    { events: FolderEvent[]; cursor: string; has_more: boolean }
  >(readFileMetadata),
};

interface AgentAppearance {
  title: string;
  summary: string;
  icon?: string;
  color_index?: number;
}

export interface FolderEvent {
  object_metadata?: Tagged & Record<string, unknown>;
  op_type?: Tagged;
  /** Microseconds since the epoch. */
  timestamp_us?: number;
  actor?: {
    display_name?: string;
    photo_url?: string;
    account_id?: number;
    coding_agent_attribution?: { session_id?: string };
  };
}
