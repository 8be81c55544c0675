import type { DocumentInfoRecord } from './conversation.ts';
import type { StackPerson } from './stack.ts';
import type { Tagged } from './tagged.ts';

/** An agent that the user built with the assistant. */
export interface AgenticAppRecord {
  app_id?: string;
  title?: string;
  summary?: string;
  /** One emoji. */
  icon?: string;
  color_index?: number;
  created_by?: StackPerson;
  created_at_ms?: number;
  updated_at_ms?: number;
  latest_version_id?: string;
  /** Absent while the agent is a draft. */
  published_version_id?: string;
  attachment_state?: unknown;
}

export interface AgentAttachment {
  document: DocumentInfoRecord;
  role: unknown;
}

/** When the cloud starts an agent by itself. */
export interface AgentScheduleRecord extends Record<string, unknown> {
  id?: string;
}

/** A cowork agent at work in one of the user's cloud folders. */
export interface CodingSessionRecord {
  session_id?: string;
  title?: string;
  havlund_path?: string;
  created_at?: string;
  last_updated?: string;
  agent_runtime?: string;
  agent_model?: string;
}

export interface CodingSessionEvent {
  event?: {
    session_id?: string;
    event_type?: Tagged<
      | 'unknown_event_type'
      | 'user_message'
      | 'system_event'
      | 'over_quota'
      | 'restricted_api_denied'
      | 'restoration_event'
      | 'shutdown'
    >;
    message?: string;
    message_format?: Tagged;
    message_type?: string;
  };
  /** 64 bits wide, as decimal text: compare as big integers. */
  revision?: string;
}

export interface RestrictedApi {
  /** Address of a route, such as "/2/nzq/search". */
  api_path: string;
  approval_status: Tagged<'session' | 'not_approved'>;
}

export interface RestrictedApiProvider {
  provider: Tagged;
  restricted_apis: RestrictedApi[];
}
