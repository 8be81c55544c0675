/*
 * Declares the stack and comment routes as a table keyed by route name, with their access and,
 * where the answer is converted, a reader put together from shared ones. Under `stacks/` a stack
 * is addressed by `stack_id`, `sharing_id` or `namespace_id`, depending on the route; under
 * `stacks_v2/` a single stack goes by its `stack_id`. Comments name a stream that holds the
 * sharing id. Some calls build on each other: a clone is started with a token and then followed by
 * it, and lists go on from the cursor of the page before.
 */
import { flag, listOf, needed, number, recordOf, text } from '#api/readers/fields.ts';
import {
  readChannel,
  readCommentThreads,
  readContentSuggestions,
  readItems,
  readMembers,
  readPublishedStacks,
  readSection,
  readSharedLink,
  readStack,
  readStackList,
  readSuggestedStacks,
} from '#api/readers/stack.ts';
import type {
  Hlc,
  Stack,
  StackCommentThread,
  StackData,
  StackDataUpdate,
  StackItem,
  StackItemFieldUpdate,
  StackItemUpdate,
  StackListFilter,
  StackListItem,
  StackPermission,
  StackSection,
  StackSharedLink,
  StackSharingMember,
  StackSubjectReference,
  StackZeltData,
  SuggestedStack,
} from '#api/records/stack.ts';
import type { Tagged } from '#api/records/tagged.ts';
import { route } from '#api/route.ts';

const read = { auth: 'user', scope: 'vesk/private:data.read' } as const;
const write = { auth: 'user', scope: 'vesk/private:data.write' } as const;
/**
 * Writing comments goes with a files scope and not with the stack scope of `write`, so the two
 * can't stand in for each other.
 */
const writeComments = { auth: 'user', scope: 'private:files.content.write' } as const;

/**
 * The readers of `stacks/create_stack` and `stacks/update_stack` take this by shorthand, so its
 * name is also the key of the field. Renaming the constant would change that key.
 */
const hlc = recordOf<Hlc>({ unix_micros: number });
/**
 * One reader for the signed-in and the signed-out route, so that both answers keep the same shape.
 * The texts of an entry are optional in the type, so a page without a title or picture has to be
 * expected.
 */
const urlMetadata = recordOf<UrlMetadataAnswer>({
  url_metadata: listOf(
    recordOf({ url: text, title: text, favicon_url: text, thumbnail_url: text }),
  ),
});
/**
 * Plain fields and not yet a record, so that `stacks_v2/get_stack` can spread them and add
 * `stack`, while `stacks_v2/list_stack_items` wraps them as they are. A field added here reaches
 * both routes, and `StackItemPage` has to grow with it.
 */
const itemPage = { items: needed(readItems), next_cursor: text, total_item_count: number };

/** A stack by its share id or, in older calls, by where it is stored. */
export type StackReference = { stack_id: string } | { namespace_id: string };

/** Stacks with their items, sections, members and comments. */
export const stackRoutes = {
  /** Makes a section that follows a shared folder. Its items may come a moment later. */
  'stacks/add_folder_section': route<
    { stack_id: string; folder_url: string },
    { section: StackSection; expected_item_count: number }
  >(write, recordOf({ section: readSection, expected_item_count: number })),
  'stacks/add_or_update_stack_sharing_members': route<
    StackReference & {
      /**
       * Each member carries a permission of their own, so one call can give different rights to
       * different members.
       */
      members: { subject_ref: StackSubjectReference; permission: StackPermission }[];
      /** Writes to members who are new. */
      notify?: boolean;
      message?: string;
    },
    { members: StackSharingMember[] }
  >(write, recordOf({ members: readMembers })),
  /** Runs on; `stacks/clone_status` tells how far it is. */
  'stacks/clone_stack': route<{
    /**
     * The stack to copy. This route declares no answer, so the id of the copy comes from
     * `stacks/clone_status` as `new_namespace_id`.
     */
    namespace_id: string;
    /** A new id that names this copying. */
    uuid_token: string;
    hlc?: Hlc;
  }>(write),
  'stacks/clone_status': route<
    { uuid_token: string },
    { is_errored: boolean; is_done: boolean; new_namespace_id: string }
  >(read),
  /** For files and folders of the cloud storage. */
  'stacks/create_kqz_stack_item_batch_async': route<NewStackItems>(write),
  'stacks/create_native_stack_item': route<
    { parent_ns_id: string; filename: string; data: NewStackItem },
    {
      /**
       * The id to keep: later changes name the item by it, as `file_id` in `StackItemChange`.
       */
      api_file_id: string;
      hlc: Hlc;
      /**
       * Seconds, whereas a JavaScript Date takes milliseconds: 1700000000 has to become
       * 1700000000000 first.
       */
      last_modified_time_utc_sec: number;
      latest_cache_id: string;
    }
  >(write),
  'stacks/create_native_stack_item_batch': route<
    NewStackItems,
    {
      item_results: {
        /**
         * Success is told for each item and not for the batch. Look at the tag before using
         * `api_file_id`, which is optional because both outcomes share this type.
         */
        response?: Tagged<'create_item_response' | 'create_item_error'> & { api_file_id?: string };
      }[];
    }
  >(write),
  'stacks/create_or_update_stack_shared_link': route<
    StackReference & Required<Pick<StackSharedLink, 'access_level' | 'permission'>>,
    { shared_link: StackSharedLink }
  >(write, recordOf({ shared_link: readSharedLink })),
  'stacks/create_stack': route<{ stack_data: StackData }, { stack: Stack; hlc: Hlc }>(
    write,
    recordOf({ stack: readStack, hlc }),
  ),
  'stacks/delete_stack_item_batch': route<{ sharing_id: string; file_ids: string[] }>(write),
  'stacks/delete_stacks': route<{ stack_ids: string[] } | { namespace_ids: string[] }>(write),
  'stacks/get_auto_stack_job_status': route<
    { job_gid: string },
    {
      /**
       * Two of the three tags are final, so polling has to stop on `failed` as well as on
       * `completed`.
       */
      status: Tagged<'in_progress' | 'completed' | 'failed'>;
      current_step_number: number;
      total_steps: number;
    }
  >(read),
  'stacks/get_auto_stack_suggestions': route<
    { dismissed_prediction_ids?: string[] },
    { suggestions: SuggestedStack[] }
  >(read, recordOf({ suggestions: readSuggestedStacks })),
  'stacks/get_canonical_sharing_id': route<
    { sharing_id: string },
    { canonical_sharing_id: string }
  >(read),
  /** What else would fit into a stack with this name and these links. */
  'stacks/get_content_suggestions': route<
    {
      stack_name: string;
      urls: string[];
      /** Between 0 and 1. */
      score_threshold?: number;
      /** How many documents the cloud compares, and how many of them it answers. */
      max_candidates?: number;
      /**
       * Can't usefully exceed `max_candidates`, since the suggestions are picked from the
       * documents compared: 20 candidates give at most 20 suggestions, even when 50 are asked for.
       */
      max_suggestions?: number;
    },
    {
      content_suggestions: {
        /**
         * Even `content` is optional, so check for a url before offering the suggestion as a link.
         */
        content?: { url?: string; title?: string; item_id_hash?: string };
        prediction_id_hash?: string;
        prediction_id?: string;
        rank?: number;
        score?: number;
      }[];
      request_id: string;
    }
  >(read, readContentSuggestions),
  'stacks/get_entity_metadata_by_links': route<
    { urls: string[] },
    { results: StackLinkMetadata[] }
  >(read),
  'stacks/get_metadata_for_public_urls': route<{ urls: string[] }, UrlMetadataAnswer>(
    {
      auth: 'noauth',
      scope: 'vesk/private:data.read',
    },
    urlMetadata,
  ),
  'stacks/get_metadata_for_urls': route<{ urls: string[] }, UrlMetadataAnswer>(read, urlMetadata),
  /** Whether the user's team lets stacks have public links. */
  'stacks/get_public_sharing_status': route<Record<string, never>, { status: boolean }>(read),
  /** Stacks that the whole team sees. */
  'stacks/list_published_content': route<
    Record<string, never>,
    { contents: (Tagged<'stack'> & Stack)[] }
  >(read, recordOf({ contents: needed(readPublishedStacks) })),
  'stacks/list_stack_items': route<{ namespace_id: string; hlc?: Hlc }, { items: StackItem[] }>(
    read,
    recordOf({ items: needed(readItems) }),
  ),
  'stacks/list_stacks': route<Record<string, unknown>, { stacks: Stack[] }>(
    read,
    recordOf({ stacks: needed(listOf(readStack)) }),
  ),
  'stacks/pin_stack': route<
    StackReference & { is_pinned: boolean; sort_key?: string; hlc?: Hlc },
    { hlc: Hlc }
  >(write),
  /** A stack with a public link, for people who aren't signed in. */
  'stacks/preview_public_stack': route<
    { sharing_id: string },
    { stack: Stack; items: StackItem[] }
  >(
    { auth: 'noauth', scope: 'vesk/private:data.read' },
    recordOf({ stack: readStack, items: needed(readItems) }),
  ),
  'stacks/preview_stack': route<{ sharing_id: string }, { stack: Stack; items: StackItem[] }>(
    read,
    recordOf({ stack: readStack, items: needed(readItems) }),
  ),
  'stacks/publish_stack': route<StackReference>(write),
  /** Without ids, all of the user's. `max_hlc` asks for no more than shows what has changed. */
  'stacks/query_stacks': route<
    {
      namespace_ids?: string[];
      stack_types?: { all: boolean };
      hlc?: Hlc;
      /**
       * One form or the other. An answer to `max_hlc` shows that a stack has changed but not how,
       * so its contents take another query with `all`.
       */
      fields: { all: boolean } | { max_hlc: boolean };
    },
    { stacks: Stack[]; zelt_data: StackZeltData }
  >(read, recordOf({ stacks: needed(listOf(readStack)), zelt_data: readChannel })),
  'stacks/remove_stack_sharing_members': route<
    StackReference & { members: StackSubjectReference[] }
  >(write),
  /** For who has a stack by its link or through a group. */
  'stacks/remove_visitor_access': route<{ sharing_id: string }>(write),
  /** Asks the owner of a stack for access to it. */
  'stacks/send_access_request_notification': route<{ stack_id: string; message?: string }>(write),
  'stacks/stop_stack_section_folder_sync': route<{ stack_id: string; section_id: string }>(write),
  'stacks/unpublish_stack': route<StackReference>(write),
  'stacks/update_stack': route<
    StackReference & { stack_data_updates: StackDataUpdate[]; hlc?: Hlc },
    { stack: Stack; hlc: Hlc }
  >(write, recordOf({ stack: readStack, hlc })),
  'stacks/update_stack_item': route<StackItemChange & { update_last_modified_time?: boolean }>(
    write,
  ),
  'stacks/update_stack_item_batch': route<{ sharing_id: string; item_updates: StackItemChange[] }>(
    write,
  ),
  'stacks/update_subscription': route<{ sharing_id: string; is_subscribed: boolean }>(write),

  'stacks_v2/batch_get_stack_members': route<
    { stack_ids: string[]; limit: number },
    { stacks: { stack_id?: string; members?: StackSharingMember[] }[] }
  >(read, recordOf({ stacks: listOf(recordOf({ stack_id: text, members: readMembers })) })),
  'stacks_v2/create_section': route<
    { stack_id: string } & Omit<StackSection, 'id' | 'section_folder_sync_data'>,
    { section: StackSection }
  >(write, recordOf({ section: readSection })),
  /** Answers for each item, in their order. */
  'stacks_v2/create_stack_item': route<
    { stack_id: string; items: NewStackItem[] },
    { results: NewStackItemResult[] }
  >(write),
  'stacks_v2/delete_section': route<
    {
      stack_id: string;
      section_id: string;
      /** False moves the section's items to the default section. */
      delete_items: boolean;
    },
    { items_deleted: number; items_moved: number }
  >(write),
  'stacks_v2/delete_stack_item': route<{ stack_id: string; item_ids: string[] }>(write),
  'stacks_v2/get_stack': route<
    { stack_id: string; limit?: number },
    StackItemPage & { stack: Stack }
  >(
    { auth: 'app, user', scope: 'vesk/private:data.read' },
    recordOf({ ...itemPage, stack: readStack }),
  ),
  'stacks_v2/list_stack_items': route<
    { stack_id: string; cursor?: string; limit?: number },
    StackItemPage
  >({ auth: 'app, user', scope: 'vesk/private:data.read' }, recordOf(itemPage)),
  'stacks_v2/list_stack_members': route<
    { stack_id: string; cursor?: string },
    { members: StackSharingMember[]; shared_link: StackSharedLink; next_cursor: string }
  >(
    read,
    recordOf({ members: needed(readMembers), shared_link: readSharedLink, next_cursor: text }),
  ),
  'stacks_v2/list_stacks': route<
    {
      stack_types: { all: boolean };
      count: number;
      filter?: StackListFilter;
      sort_by?: Tagged<'sort_alphabetical' | 'sort_modified' | 'sort_default'>;
      sort_direction?: Tagged<'sort_asc' | 'sort_desc'>;
      /**
       * Left out for the first page, then taken from the answer before. This list ends by
       * `has_more`, while pages of items end by an empty `next_cursor`.
       */
      cursor?: string;
    },
    { stacks: StackListItem[]; cursor: string; has_more: boolean }
  >(read, recordOf({ stacks: needed(readStackList), cursor: text, has_more: flag })),
  'stacks_v2/update_section': route<
    {
      stack_id: string;
      section_id: string;
      /**
       * Several properties can change in one call, with an entry for each whose tag names the
       * property. The rest of an entry is `unknown`, so the compiler doesn't catch a value under a
       * wrong key.
       */
      updates: {
        field: Tagged<'title_update' | 'description_update' | 'layout_update' | 'sort_key_update'> &
          Record<string, unknown>;
      }[];
    },
    { section: StackSection }
  >(write, recordOf({ section: readSection })),
  'stacks_v2/update_stack_item': route<
    { stack_id: string; updates: StackItemFieldUpdate[] },
    { items: StackItem[] }
  >(write, recordOf({ items: needed(readItems) })),
  'stacks_v2/visit_stack': route<{ stack_id: string }>(write),

  'comments2/add_comment': route<
    { comment: StackComment; stream: CommentStream; thread_id?: string },
    { id: string }
  >(writeComments),
  'comments2/delete_comment': route<{ id: string; stream: CommentStream }, { id: string }>(
    writeComments,
  ),
  'comments2/edit_comment': route<
    { comment: StackComment; id: string; stream: CommentStream },
    { id: string }
  >(writeComments),
  'comments2/list_comments': route<{ stream: CommentStream }, CommentThreads>(
    {
      auth: 'user',
      scope: 'private:comments.read',
    },
    readCommentThreads,
  ),
  /** The comments of a public stack, for people who aren't signed in. */
  'comments2/logged_out/list_comments': route<{ stream: CommentStream }, CommentThreads>(
    {
      auth: 'app',
      scope: 'private:files.content.read',
    },
    readCommentThreads,
  ),
  /** The id is the thread's. */
  'comments2/mark_thread_read': route<{ id: string; stream: CommentStream }>(writeComments),
};

/**
 * Used by the create routes of both `stacks/` and `stacks_v2/`. Every member is optional, so even
 * an empty object compiles and the type alone doesn't ensure that an item points to anything.
 */
export interface NewStackItem {
  url?: string;
  metadata_title?: string;
  custom_name?: string;
  parent_section_id?: string;
  sort_key?: string;
  creator_email?: string;
  id_3p?: string;
  branded_type?: string;
}

/**
 * The parent is given once for the batch, while each entry has a filename of its own. Two routes
 * take this body, but only `stacks/create_native_stack_item_batch` declares an answer, so only
 * there can a caller see from the type which items failed.
 */
interface NewStackItems {
  parent_ns_id: string;
  item_list: { filename: string; data: NewStackItem }[];
}

/**
 * Matched to the request by index: if the second of three items is refused, `results[1]` holds the
 * reason and the other two hold items. A refused item keeps its place, so drop refusals only after
 * matching.
 */
export type NewStackItemResult =
  (Tagged<'created'> & { item: StackItem }) | (Tagged<'refused'> & { reason: string });

/**
 * One item with its changes. `stacks/update_stack_item` takes it with a flag about the modified
 * time, and the batch route takes a list of them under one `sharing_id`. The single route names no
 * stack, so there `file_id` alone has to identify the item.
 */
export interface StackItemChange {
  /** The item's `api_file_id`. */
  file_id: string;
  /**
   * Several changes to one item travel together as separate entries.
   */
  stack_data_updates: StackItemUpdate[];
}

/**
 * Comes from `stacks_v2/get_stack` and `stacks_v2/list_stack_items`. Only the second takes a
 * `cursor`, so the first page can arrive with the stack and the others from the list. With 250
 * items and full pages of 100, that is one call for the stack and two for the list, the last of
 * which answers an empty `next_cursor`.
 */
interface StackItemPage {
  items: StackItem[];
  /** Empty on the last page. */
  next_cursor: string;
  total_item_count: number;
}

export interface StackLinkMetadata {
  /**
   * Names the link that was asked for, so an answer can be told apart even when `result` is
   * absent.
   */
  input?: { url?: string };
  /** Absent for links that the search doesn't know. */
  result?: {
    entity_id?: { uuid?: string };
    web_url?: string;
    title?: string;
    /** Milliseconds since the epoch. */
    updated_at?: number;
    /**
     * Both levels are optional, so test for the `ok` tag. A test against `not_summarizable` would
     * let a missing status through.
     */
    summarizable_result?: { status?: Tagged<'ok' | 'not_summarizable'> };
    preview_url_result?: { preview_url?: string };
  };
}

interface UrlMetadataAnswer {
  url_metadata: {
    url?: string;
    title?: string;
    favicon_url?: string;
    thumbnail_url?: string;
  }[];
}

/** The comments on all items of one stack. */
export interface CommentStream {
  /**
   * The key of the id repeats the name of the tag, so the two have to change together.
   */
  identifier: Tagged<'stack_sharing_id'> & { stack_sharing_id: string };
  type: Tagged<'stack'>;
}

/**
 * Adding and editing take the same shape, so an edit sends the whole content again and not a
 * difference.
 */
export interface StackComment {
  content: string;
  /**
   * Each `[]` is an empty tuple type, so only empty lists compile and a comment goes out as plain
   * content. `stack_item_id` ties it to one item, while the stream covers the whole stack.
   */
  metadata: { formatting: []; mentions: []; stack: { stack_item_id: string } };
}

/**
 * Answer of both comment lists, signed in or not, which also share a reader.
 */
export interface CommentThreads {
  threads: StackCommentThread[];
  /** Channel on which the cloud tells of new comments. */
  zelt_info: { app_id?: string; unique_id?: string; token?: string; revision?: string | number };
}
