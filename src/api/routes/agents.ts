/*
 * Maps each endpoint name of the agent API to a `route` call whose type parameters give the
 * argument and the answer, and whose value names the sign-in and scope. Ids link the calls:
 * creating an app answers its record, its versions are listed by `app_id`, and one of them is
 * published by `version_id`. Lists of runs and schedules go on with a cursor from the previous
 * answer. No route here passes a reader, so the answer types are declarations that nothing in this
 * table checks at run time.
 */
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
  CronSchedule,
  ScheduleTrigger,
} from '#api/records/agent.ts';
import type { ConversationMessageRecord, DocumentInfoRecord } from '#api/records/conversation.ts';
import type { Tagged } from '#api/records/tagged.ts';
import { route } from '#api/route.ts';

/**
 * `as const` keeps `auth` and `scope` as literal types; without it both would widen to `string`
 * and `route` couldn't tell one scope from another at compile time.
 */
const readVesk = { auth: 'user', scope: 'vesk/private:data.read' } as const;
/**
 * Goes with the `agentic_apps` routes that change something, deleting a single run included.
 */
const writeVesk = { auth: 'user', scope: 'vesk/private:data.write' } as const;
/**
 * Schedules are reached with the file scopes, unlike the agents themselves, so a caller that lists
 * agents and their schedules needs both kinds.
 */
const readFiles = { auth: 'user', scope: 'private:files.content.read' } as const;
const writeFiles = { auth: 'user', scope: 'private:files.content.write' } as const;

/** Agents that users build, and their schedules. */
export const agentRoutes = {
  'agent_scheduler/create_schedule': route<
    {
      /**
       * `list_schedules_for_user` asks for the same field, so whoever creates a schedule must
       * remember its collection to find it in a list again.
       */
      schedule_collection: string;
      schedule: CronSchedule;
      trigger: ScheduleTrigger;
      /**
       * May be left out here; later it is switched by a `set_paused` change.
       */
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
      /**
       * One call can carry several changes, for example a new cron schedule together with `paused:
       * false`. The answer is still a single schedule record.
       */
      changes: {
        /**
         * The union ties each tag to its own payload, so `set_paused` without `paused` doesn't
         * compile. The collection isn't among the things that can be changed.
         */
        change:
          | (Tagged<'set_schedule'> & { schedule: CronSchedule })
          | (Tagged<'set_paused'> & { paused: boolean })
          | (Tagged<'set_trigger'> & { trigger: ScheduleTrigger });
      }[];
    },
    { schedule: AgentScheduleRecord }
  >(writeFiles),

  'context_engine/agentic_apps/create_app': route<AgentAppearance, { app: AgenticAppRecord }>(
    writeVesk,
  ),
  /** The agent's versions and schedules go with it; past runs stay. */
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
      /**
       * `debug_info` is declared present even when `debug` wasn't asked for; only its
       * `system_prompt` may be absent, so test that before parsing it.
       */
      version: AgenticAppVersionRecord;
      /** JSON whose "enriched_prompt" are the instructions. */
      debug_info: { system_prompt?: string };
    }
  >(readVesk),
  'context_engine/agentic_apps/get_build_app_conversation_history': route<
    { app_id: string },
    {
      conversation_id: string;
      /**
       * Neither the argument nor the answer has a cursor, so unlike `get_user_conversation` there
       * is no next page to ask for.
       */
      messages: ConversationMessageRecord[];
      /** A turn is still under way, also when nobody follows its stream. */
      is_building: boolean;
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
  /** The runs of all agents that the user has. */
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
      /**
       * Required, so a call that only adds or removes members has to name the level too.
       */
      access_level: AgentAccessLevel;
      /** What the access level grants. Absent, it stays as it is. */
      access_role?: AgentRole;
      /**
       * Each new member brings a role of their own, apart from `access_role`. Taking members away
       * needs only their addresses.
       */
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
      /**
       * The three parts are independent and optional; the lists in the answer report on each of
       * them.
       */
      attachments_change: {
        /**
         * Takes whole documents, because an attachment has no id before it is added. The other two
         * parts name attachments by id.
         */
        attachments_to_add?: {
          attachments: { document: DocumentInfoRecord; role: AgentAttachmentRole }[];
        };
        attachments_to_remove?: { attachment_ids: string[] };
        /**
         * Only the role can be changed; another document means removing one attachment and adding
         * a new one.
         */
        attachments_to_update?: {
          attachments: { attachment_id: string; role: AgentAttachmentRole }[];
        };
      };
    },
    {
      /**
       * Compare this with `errored_documents`: an answer without an error can still leave out some
       * of the documents that were asked for.
       */
      added: AgentAttachmentRecord[];
      removed_attachment_ids: string[];
      updated: AgentAttachmentRecord[];
      /** Documents that the agent can't read. */
      errored_documents: DocumentInfoRecord[];
      /**
       * `NonNullable` strips null and undefined from the record's field type, so callers of this
       * route needn't test for them.
       */
      attachment_state: NonNullable<AgenticAppRecord['attachment_state']>;
    }
  >(writeVesk),
};

/**
 * Creating an agent takes this whole, updating one takes it as `Partial`. A new required field
 * therefore has to be supplied by each caller of `create_app`, while calls of `update_app` still
 * compile.
 */
interface AgentAppearance {
  title: string;
  summary: string;
  icon?: string;
  color_index?: number;
}
