import type * as Schemas from '#schemas/agentic-apps.ts';
import type { TaggedJson } from '#schemas/tagged-json-type.ts';
import type { Tagged } from './tagged.ts';

/*
 * Agents that users build. Their streams carry the same messages; `fromTaggedJson` reads these with
 * their defaults.
 */

export type AgenticAppRecord = TaggedJson<Schemas.AgenticApp>;
/** A version that was saved by a turn of building. */
export type AgenticAppVersionRecord = TaggedJson<Schemas.AgenticAppVersion>;
export type AgenticAppRunRecord = TaggedJson<Schemas.AgenticAppRun>;
export type AgentAttachmentRecord = TaggedJson<Schemas.AgenticAppAttachment>;
export type AgentAttachmentRole = Tagged<'knowledge'>;

export type AgentAccessLevel = Tagged<'invited' | 'team'>;
export type AgentRole = Tagged<'viewer' | 'editor' | 'owner'>;

/** Somebody who may use an agent. */
export interface AgentShareEntry {
  role?: AgentRole;
  subject?: {
    subject?:
      | (Tagged<'user'> & {
          email?: string;
          display_name?: string;
          user_id?: number;
          profile_photo_url?: string;
        })
      | (Tagged<'unclaimed_email'> & { unclaimed_email?: string });
  };
}

/** By either of the ids that an account has. */
export type AgentMemberKey = { user_id: number } | { hvk_account_id: string };

/** When the cloud starts something by itself. */
export interface AgentScheduleRecord {
  id?: string;
  schedule_collection?: string;
  schedule?: CronSchedule;
  /** Nothing starts until the schedule is taken up again. */
  paused?: boolean;
  trigger?: ScheduleTrigger;
}

export interface CronSchedule {
  /**
   * Five fields or a keyword, and before them the time zone that they count in:
   * "CRON_TZ=Europe/Stockholm 0 9 * * 1". Without one they count in UTC.
   */
  cron_expression?: string;
}

/** What to start. Its form is the collection's own. */
export interface ScheduleTrigger {
  payload?: unknown;
}
