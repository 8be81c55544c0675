import type { Tagged } from './tagged.ts';

/** A cowork agent at work in one of the user's cloud folders. */
export interface CodingSessionRecord {
  session_id?: string;
  /** Empty until a client gives one. */
  title?: string;
  /** The folder, from the root of the user's cloud. */
  havlund_path?: string;
  /** Seconds since the epoch. */
  created_at?: number;
  last_updated?: number;
  /** What the model runs in. */
  agent_runtime?: Tagged;
  agent_model?: string;
}

/** Something that happened in a session. */
export interface CodingSessionEvent {
  event?: {
    session_id?: string;
    event_type?: Tagged<CodingSessionEventType>;
    /** One message of the agent's protocol as JSON text; see `src/api/cowork-protocol`. */
    message?: string;
    message_format?: Tagged<'raw_codex_json'>;
    /** The method of the message. */
    message_type?: string;
  };
  /** 64 bits wide, as decimal text: compare as big integers. */
  revision?: string;
}

export type CodingSessionEventType =
  | 'unknown_event_type'
  /** One of the user's clients sent it to the agent. */
  | 'user_message'
  /** The agent sent it. */
  | 'system_event'
  | 'over_quota'
  | 'restricted_api_denied'
  /** The event's message is the JSON of `RestorationEventDetails`. */
  | 'restoration_event'
  | 'shutdown';

/** A route that the user may keep a session from calling. */
export interface RestrictedApi {
  /** Address of a route, such as "/2/nzq/search". */
  api_path: string;
  approval_status: Tagged<'session' | 'not_approved'>;
}

export interface RestrictedApiProvider {
  provider: Tagged;
  restricted_apis: RestrictedApi[];
}

/** Something that a session changed in its folder. */
export interface FolderChangeRecord {
  /** From the root of the user's cloud. */
  path?: string;
  /** Where it was before. Empty when it wasn't there; absent where the cloud doesn't tell. */
  previous_path?: string;
  is_dir?: boolean;
  /** "revision_reason_…" */
  reason?: Tagged;
}

export interface FolderChangePage {
  changes: FolderChangeRecord[];
  cursor: string;
  has_more: boolean;
}

/** What happened to something in a cloud folder, whoever did it. */
export interface FolderEvent {
  /** What it happened to. The tag says which fields there are. */
  object_metadata?: Tagged & Record<string, unknown>;
  op_type?: Tagged;
  /** Microseconds since the epoch. */
  timestamp_us?: number;
  actor?: {
    display_name?: string;
    photo_url?: string;
    account_id?: number;
    /** Present when an agent did it in this person's name. */
    coding_agent_attribution?: { session_id?: string };
  };
}
