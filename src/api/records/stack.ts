import type { Tagged } from './tagged.ts';

/** When a change happened by the clock that servers and clients keep together. */
export interface Hlc {
  unix_micros: number;
}

/** `app_id` of every channel that `StackZeltData` names. */
export const stackChannelAppId = 'stacks';

/** The channel on which the cloud tells of changes; see the long-poll client. */
export interface StackZeltData {
  zelt_token?: string;
  zelt_unique_id?: string;
  /** 64 bits wide: a text, or a number from older servers. */
  revision?: string | number;
}

/** A user's collection of links. */
export interface Stack {
  /** Where the stack is stored; addresses it in the older routes. */
  namespace_id?: string;
  /** Last segment of the stack's page; addresses it in the `stacks_v2` routes. */
  sharing_id?: string;
  /** Absent for most. The two ids of a "tamsel" are the same. */
  sharing_type?: Tagged<'reference_container' | 'tamsel'>;
  permission?: StackPermission;
  stack_data?: StackData;
  user_data?: {
    is_pinned?: boolean;
    pinned_sort_key?: string;
    /** Milliseconds since the epoch. */
    pinned_ms?: number;
    is_subscribed?: boolean;
  };
  sharing_data?: {
    members?: StackSharingMember[];
    shared_link?: StackSharedLink;
    owner?: StackPerson;
  };
  publish_data?: { is_published?: boolean; ts_ms?: number; actor?: StackPerson };
  item_count?: { count?: number };
  max_hlc_micros?: number;
  /** Seconds since the epoch. */
  last_modified_time_utc_sec?: number;
  created_time_utc_ms?: number;
  header_appearance?: { color?: Tagged; background_url?: string };
  zelt_data?: StackZeltData;
  /** Tells a suggested stack from others when the user dismisses it. */
  prediction_id?: string;
}

export type StackPermission = Tagged<'owner' | 'write' | 'read'>;

export interface StackSharedLink {
  url?: string;
  access_level?: Tagged<'public' | 'team' | 'invited'>;
  /** What those may do who come by the link alone. */
  permission?: Tagged<'write' | 'read'>;
}

/** A row of `stacks_v2/list_stacks`. */
export interface StackListItem {
  /** The sharing id. */
  stack_id?: string;
  title?: string;
  emoji?: string;
  logo_url?: string;
  header_appearance?: Stack['header_appearance'];
  sharing_type?: Stack['sharing_type'];
  link_access_level?: StackSharedLink['access_level'];
  permission?: StackPermission;
  user_data?: Stack['user_data'];
  item_count?: number;
  last_modified_time_utc_ms?: number;
}

/** Which stacks `stacks_v2/list_stacks` answers. Archived ones only come with their own filter. */
export type StackListFilter = Tagged<
  'created_by_me' | 'shared_with_me' | 'archived' | 'pinned' | 'published'
>;

export interface StackData {
  name?: string;
  description?: string;
  /** An emoji, the name of an icon ("tvm.…"), or "emoji_cleared". */
  emoji?: string;
  color_index?: number;
  /** "#" and three or six hexadecimal digits; counts while `color_index` is 16. */
  custom_color?: string;
  logo?: StackImage;
  banner?: StackImage;
  section_data?: { sections?: StackSection[] };
  lifecycle?: StackLifecycle;
  /** "manual", "welcome_stack", "suggested_stack", or a tag that begins with "auto_stack". */
  creation_type?: Tagged;
  archive_data?: { is_archived?: boolean };
  stack_creation_variant?: string;
  display_section_layout?: Tagged;
  version?: unknown;
  insights?: unknown;
  meta_description?: string;
  generated_description?: string;
  agent_schedule?: StackAgentSchedule;
  last_agent_run_time_utc_sec?: number;
  pending_recipients?: StackRecipient[];
  super_share_config?: StackSuperShare;
}

/** Someone whom the owner still has to confirm before the stack is shared with them. */
export interface StackRecipient {
  display_name?: string;
  subject_ref?: StackSubjectReference;
  permission?: StackPermission;
}

export interface StackAgentSchedule {
  cron_expression?: string;
  heartbeat_interval_sec?: number;
  enabled?: boolean;
}

export interface StackSuperShare {
  job_gid?: string;
  pending_recipients?: StackRecipient[];
  sharing_message?: string;
}

/** Only shown while both fields are set. */
export interface StackImage {
  active_since_ms?: number;
  url?: string;
}

export type StackLifecycle = Tagged<
  'unset' | 'building' | 'candidate' | 'scoring' | 'suggested' | 'promoted' | 'archived' | 'deleted'
>;

export interface StackSection {
  /** "default_stack_section" for the section that every stack has. */
  id?: string;
  title?: string;
  description?: string;
  sort_key?: string;
  layout?: Tagged<'stack_section_grid' | 'stack_section_list'>;
  section_folder_sync_data?: { folder_sync_enabled?: boolean; sync_folder_url?: string };
}

/** A link in a stack. Items with another tag than "shortcut" are skipped. */
export interface StackItem extends Tagged {
  /** The item's id. */
  api_file_id?: string;
  url?: string;
  name?: string;
  metadata_title?: string;
  /** What the user called it: wins over the other names. */
  custom_name?: string;
  description?: StackItemNote;
  description_creator?: StackPerson;
  creator?: StackPerson;
  parent_section_id?: string;
  sort_key?: string;
  branded_type?: string;
  id_3p?: string;
  hlc_micros?: number;
  last_modified_time_utc_sec?: number;
  latest_cache_id?: string;
  is_hidden?: boolean;
  managed_status?: Tagged<'managed_status_unmanaged' | 'managed_status_managed'>;
  restriction_reason?: Tagged;
  /** Ours: the cloud has still to make it. It can be opened and removed until then. */
  is_kept?: true;
}

export interface StackItemNote {
  type?: unknown;
  content?: string;
  last_modified_time_utc_sec?: number;
  creator_email?: string;
}

export interface StackPerson {
  email?: string;
  display_name?: string;
  profile_photo_url?: string;
}

export interface StackSharingMember {
  subject?:
    | (Tagged<'user'> & {
        email?: string;
        display_name?: string;
        account_id?: string;
        profile_photo_url?: string;
        same_team_as_owner?: boolean;
        added_time_ms?: number;
      })
    | (Tagged<'group'> & { group_id?: string; display_name?: string; member_count?: number })
    | (Tagged<'unclaimed_email'> & { unclaimed_email?: string });
  permission?: StackPermission;
}

/** Names someone to share with, or no longer. */
export type StackSubjectReference =
  | (Tagged<'account_id'> & { account_id: string })
  | (Tagged<'email'> & { email: string })
  | (Tagged<'group_id'> & { group_id: string });

/** One change of a stack's own data. The payload stands beside the tag, mostly under the tag's name. */
export interface StackDataUpdate {
  field: Tagged & Record<string, unknown>;
}

export interface StackItemUpdate {
  item_field: Tagged & Record<string, unknown>;
}

/** One change of one item, as the `stacks_v2` routes take it: the value stands under the tag's name. */
export interface StackItemFieldUpdate {
  item_id: string;
  update: Tagged & Record<string, unknown>;
}

/** The comments on one item, oldest first. */
export interface StackCommentThread {
  id?: string;
  stack_item_id?: string;
  /** Whether the user has read all of it. */
  read?: boolean;
  comments?: StackCommentRecord[];
}

export interface StackCommentRecord {
  id?: string;
  content?: string;
  author?: StackPerson & { account_id?: string };
  /** Milliseconds since the epoch. */
  created_ms?: number;
  edited_ms?: number;
  permissions?: { can_edit?: boolean; can_delete?: boolean };
}

/** A collection that the cloud proposes to make. */
export interface SuggestedStack extends Stack {
  items?: StackItem[];
}
