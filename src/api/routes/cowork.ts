import {
  readCodingSession,
  readEventPage,
  readFolderChanges,
  readFolderEvents,
  readRestrictedApis,
} from '#api/readers/cowork.ts';
import { flag, listOf, needed, recordOf, text } from '#api/readers/fields.ts';
import type {
  CodingSessionEvent,
  CodingSessionEventType,
  CodingSessionRecord,
  FolderChangePage,
  FolderEvent,
  RestrictedApiProvider,
} from '#api/records/cowork.ts';
import type { Tagged } from '#api/records/tagged.ts';
import { route } from '#api/route.ts';

const readContent = { auth: 'user', scope: 'private:files.content.read' } as const;
const writeContent = { auth: 'user', scope: 'private:files.content.write' } as const;
const readMetadata = { auth: 'user', scope: 'private:files.metadata.read' } as const;

/** The cowork agents in cloud folders, and what happened in such a folder. */
export const coworkRoutes = {
  'coding_agent/clone_session': route(writeContent),
  'coding_agent/close_session': route(writeContent),
  /**
   * Lets the cloud do something to a session. "restore" takes back what the session has changed in its
   * folder since then; how far it is, the session's events tell.
   */
  'coding_agent/control': route<{
    session_id: string;
    /** Microseconds since the epoch. */
    control: Tagged<'restore'> & { timestamp_us: number };
  }>(writeContent),
  'coding_agent/create_session': route<
    {
      havlund_path?: string;
      agent_runtime?: Tagged;
      agent_model?: string;
      origin: Tagged<'direct'>;
    },
    { session: CodingSessionRecord }
  >(writeContent, recordOf({ session: readCodingSession })),
  'coding_agent/delete_session': route<{ session_id: string }>(writeContent),
  'coding_agent/get_folder_metadata_batch': route<
    { paths: string[] },
    { results: { may_have_shared_content?: boolean }[] }
  >(
    readContent,
    recordOf({ results: needed(listOf(recordOf({ may_have_shared_content: flag }))) }),
  ),
  /** What an agent could do there. Without a folder: what it could do in any. */
  'coding_agent/get_folder_suggestion_chips': route<
    { path?: string },
    { chips: { label?: string; prompt?: string }[] }
  >(readContent, recordOf({ chips: listOf(recordOf({ label: text, prompt: text })) })),
  'coding_agent/get_restore_status': route(readMetadata),
  'coding_agent/get_restricted_apis': route<
    { session_id: string },
    { providers: RestrictedApiProvider[] }
  >(readContent, readRestrictedApis),
  /** In the order in which they happened. */
  'coding_agent/get_session_events': route<
    {
      session_id: string;
      limit: number;
      /** Events after this one; all of them when absent. */
      revision?: string;
      filter?: { event_type: Tagged<CodingSessionEventType>; message_types?: string[] };
    },
    { events: CodingSessionEvent[]; has_more: boolean }
  >(readContent, readEventPage),
  'coding_agent/get_session_events_stream': route(readContent),
  /** The channel that moves with each event of any session of the user. */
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
  >(readContent),
  /** What the session changed after the first time and up to the second one. */
  'coding_agent/list_session_folder_changes': route<
    {
      session_id: string;
      /** Microseconds since the epoch. */
      start_timestamp_us: number;
      end_timestamp_us: number;
    },
    FolderChangePage
  >(readContent, readFolderChanges),
  'coding_agent/list_session_folder_changes/continue': route<{ cursor: string }, FolderChangePage>(
    readContent,
    readFolderChanges,
  ),
  /** The sessions that were used last come first. */
  'coding_agent/list_sessions': route<Record<string, never>, { sessions: CodingSessionRecord[] }>(
    readContent,
    recordOf({ sessions: needed(listOf(readCodingSession)) }),
  ),
  'coding_agent/resolve_access': route(writeContent),
  /** Starts the agent's process ahead of a prompt, which then needn't wait for it. */
  'coding_agent/resume_session': route<{ session_id: string }>(writeContent),
  'coding_agent/update_restricted_apis': route<{
    session_id: string;
    providers: RestrictedApiProvider[];
  }>(writeContent),
  'coding_agent/update_session_metadata': route<{ session_id: string; title: string }>(
    writeContent,
  ),
  /** Gives one message to the agent. What it answers at once is here, all else among the events. */
  'coding_agent/user_interaction': route<
    /** Messages of the agent's protocol, as JSON text; see `src/api/cowork-protocol`. */
    { session_id: string; user_message: string },
    { agent_message: string }
  >(writeContent, recordOf({ agent_message: text })),

  /** Newest first, from the time or the cursor into the past. */
  'velmor/list_events': route<
    {
      path: string;
      direction: Tagged;
      version: 2;
      cursor?: string;
      /** Microseconds since the epoch. */
      timestamp?: number;
    },
    { events: FolderEvent[]; cursor: string; has_more: boolean }
  >(readMetadata, readFolderEvents),
};
