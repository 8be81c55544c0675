/*
 * Reads stacks and what belongs to them, such as sections, items, members, channels and comment
 * threads, from untyped answers into typed records. Small readers are set first and combined into
 * stackFields, which the readers for single, suggested and published stacks share. Some parts,
 * such as members, sections and the shared link, are also exported, so the same rules hold whether
 * a part comes alone or inside a stack. Since the constants are built as the module loads, a part
 * has to stand above whatever uses it.
 */
import type {
  Stack,
  StackCommentRecord,
  StackCommentThread,
  StackData,
  StackImage,
  StackItem,
  StackItemNote,
  StackListItem,
  StackPerson,
  StackRecipient,
  StackSection,
  StackSharedLink,
  StackSharingMember,
  StackSubjectReference,
  StackZeltData,
  SuggestedStack,
} from '../records/stack.ts';
import type { Tagged } from '../records/tagged.ts';
import {
  caseOf,
  flag,
  listOf,
  needed,
  number,
  type Reader,
  recordOf,
  something,
  tagged,
  text,
} from './fields.ts';

/**
 * Also spread into member subjects and comment authors, which add an account id and more. A field
 * added here shows up in all of these.
 */
const personFields = { email: text, display_name: text, profile_photo_url: text };
const person = recordOf<StackPerson>(personFields);

export const readSharedLink = recordOf<StackSharedLink>({
  url: text,
  access_level: tagged,
  permission: tagged,
});

/** All that any kind of member has. */
interface Subject extends Tagged<NonNullable<StackSharingMember['subject']>['.tag']>, StackPerson {
  /**
   * One flat set of optional fields for all tags lets a single caseOf read any kind of member.
   * Nothing here ties a field to a tag, so look at the tag before relying on one.
   */
  account_id?: string;
  same_team_as_owner?: boolean;
  added_time_ms?: number;
  group_id?: string;
  member_count?: number;
  unclaimed_email?: string;
}

export const readMembers = listOf(
  recordOf<StackSharingMember>({
    subject: caseOf<Subject>({
      ...personFields,
      account_id: text,
      same_team_as_owner: flag,
      added_time_ms: number,
      group_id: text,
      member_count: number,
      unclaimed_email: text,
    }),
    permission: tagged,
  }),
);

/**
 * Reads a section on its own as well as each one under section_data in a stack's data.
 */
export const readSection = recordOf<StackSection>({
  id: text,
  title: text,
  description: text,
  sort_key: text,
  layout: tagged,
  section_folder_sync_data: recordOf({ folder_sync_enabled: flag, sync_folder_url: text }),
});

const image = recordOf<StackImage>({ active_since_ms: number, url: text });

/**
 * Gives back the very value that came in, not a copy with chosen fields, so whatever else stands
 * in the reference stays.
 */
const subjectReference: Reader<StackSubjectReference> = (value) =>
  isSubjectReference(value) ? value : undefined;
function isSubjectReference(value: unknown): value is StackSubjectReference {
  const reference = tagged(value);
  // The tag names the field that has to hold the text. { '.tag': 'group_id', group_id: 'g1' }
  // passes because reference['group_id'] is 'g1'; with the tag alone, the lookup finds no text and
  // the reference is refused.
  return reference !== undefined && text(reference[reference['.tag']]) !== undefined;
}
/**
 * Used twice in data: for the stack's own pending recipients and for those of super_share_config.
 */
const recipients = listOf(
  recordOf<StackRecipient>({
    display_name: text,
    subject_ref: subjectReference,
    permission: tagged,
  }),
);

/**
 * version and insights are read with something, which sets no form for them here; check them
 * before use.
 */
const data = recordOf<StackData>({
  name: text,
  description: text,
  emoji: text,
  color_index: number,
  custom_color: text,
  logo: image,
  banner: image,
  section_data: recordOf({ sections: listOf(readSection) }),
  lifecycle: tagged,
  creation_type: tagged,
  archive_data: recordOf({ is_archived: flag }),
  stack_creation_variant: text,
  display_section_layout: tagged,
  version: something,
  insights: something,
  meta_description: text,
  generated_description: text,
  agent_schedule: recordOf({
    cron_expression: text,
    heartbeat_interval_sec: number,
    enabled: flag,
  }),
  last_agent_run_time_utc_sec: number,
  pending_recipients: recipients,
  super_share_config: recordOf({
    job_gid: text,
    pending_recipients: recipients,
    sharing_message: text,
  }),
});

export const readChannel = recordOf<StackZeltData>({
  zelt_token: text,
  zelt_unique_id: text,
  // Text stays text and a number stays a number. A revision that came once as "7" and once as 7
  // therefore isn't equal under ===, so bring both to one form before comparing.
  revision: (value) => text(value) ?? number(value),
});

/**
 * Shared by whole stacks and the rows of readStackList, so pins and subscriptions have the same
 * form in both.
 */
const userData = recordOf<NonNullable<Stack['user_data']>>({
  is_pinned: flag,
  pinned_sort_key: text,
  pinned_ms: number,
  is_subscribed: flag,
});
const header = recordOf<NonNullable<Stack['header_appearance']>>({
  color: tagged,
  background_url: text,
});

/**
 * Units differ and are kept as sent: last_modified_time_utc_sec is in seconds, created_time_utc_ms
 * and ts_ms in milliseconds. Taking 1700000000 seconds for milliseconds would land in January
 * 1970. The rows of readStackList differ again: their last change is in milliseconds, and
 * item_count is a plain number instead of an object with a count.
 */
const stackFields = {
  namespace_id: text,
  sharing_id: text,
  sharing_type: tagged,
  permission: tagged,
  stack_data: data,
  user_data: userData,
  sharing_data: recordOf({ members: readMembers, shared_link: readSharedLink, owner: person }),
  publish_data: recordOf({ is_published: flag, ts_ms: number, actor: person }),
  item_count: recordOf({ count: number }),
  max_hlc_micros: number,
  last_modified_time_utc_sec: number,
  created_time_utc_ms: number,
  header_appearance: header,
  zelt_data: readChannel,
  prediction_id: text,
};

export const readStack = recordOf<Stack>(stackFields);

/**
 * is_kept is taken out of the type because no reader here fills it; whoever needs a full StackItem
 * has to add it.
 */
export const readItems = listOf(
  caseOf<Omit<StackItem, 'is_kept'>>({
    api_file_id: text,
    url: text,
    name: text,
    metadata_title: text,
    custom_name: text,
    description: recordOf<StackItemNote>({
      type: something,
      content: text,
      last_modified_time_utc_sec: number,
      creator_email: text,
    }),
    description_creator: person,
    creator: person,
    parent_section_id: text,
    sort_key: text,
    branded_type: text,
    id_3p: text,
    hlc_micros: number,
    last_modified_time_utc_sec: number,
    latest_cache_id: text,
    is_hidden: flag,
    managed_status: tagged,
    restriction_reason: tagged,
  }),
);

export const readSuggestedStacks = listOf(
  recordOf<SuggestedStack>({ ...stackFields, items: readItems }),
);

/** Rows of a page of stacks. */
export const readStackList = listOf(
  recordOf<StackListItem>({
    stack_id: text,
    title: text,
    emoji: text,
    logo_url: text,
    header_appearance: header,
    sharing_type: tagged,
    link_access_level: tagged,
    permission: tagged,
    user_data: userData,
    item_count: number,
    last_modified_time_utc_ms: number,
  }),
);

/**
 * Published rows carry the tag "stack" beside the usual fields, hence caseOf where readStack has
 * recordOf.
 */
export const readPublishedStacks = listOf(caseOf<Tagged<'stack'> & Stack>(stackFields));

export const readContentSuggestions = recordOf({
  content_suggestions: listOf(
    recordOf({
      content: recordOf({ url: text, title: text, item_id_hash: text }),
      prediction_id_hash: text,
      prediction_id: text,
      rank: number,
      score: number,
    }),
  ),
  request_id: text,
});

/**
 * threads is wrapped in needed and zelt_info isn't, so the channel has to be treated as possibly
 * absent even when there are threads.
 */
export const readCommentThreads = recordOf({
  threads: needed(
    listOf(
      recordOf<StackCommentThread>({
        id: text,
        stack_item_id: text,
        read: flag,
        comments: listOf(
          recordOf<StackCommentRecord>({
            id: text,
            content: text,
            author: recordOf({ ...personFields, account_id: text }),
            created_ms: number,
            edited_ms: number,
            permissions: recordOf({ can_edit: flag, can_delete: flag }),
          }),
        ),
      }),
    ),
  ),
  zelt_info: recordOf({
    app_id: text,
    unique_id: text,
    token: text,
    // Same rule as in readChannel. That reader can't be reused, because the keys here are token
    // and unique_id, without the prefix.
    revision: (value) => text(value) ?? number(value),
  }),
});
