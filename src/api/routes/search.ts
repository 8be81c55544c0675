/*
 * Declares the search routes as a table keyed by route name, with request and answer types and,
 * for some, a reader that goes to `route` as its second argument. The readers of hits and entries
 * come from one module and are combined with `recordOf` where the answer holds them in named
 * fields. Routes without a reader, such as those that create, change or delete a curation, rest on
 * their types alone. The larger shapes and those used more than once stand below the table.
 */
import { needed, number, recordOf, text, valuesOf } from '#api/readers/fields.ts';
import {
  readCuratedEntries,
  readEntries,
  readHits,
  readPeople,
  readRecommendations,
  readSearchAnswer,
  readTranscript,
  readVideoSummary,
} from '#api/readers/search-hit.ts';
import type {
  CurationRecord,
  SearchHit,
  SearchHitEntry,
  SearchHitFilter,
  TranscriptSegment,
  TypeaheadRecommendation,
} from '#api/records/search-hit.ts';
import type { Tagged } from '#api/records/tagged.ts';
import { route } from '#api/route.ts';

/**
 * The entries take one of these two pairs, except `search_suggestion/get_people_suggestion`, which
 * spells out an account scope of its own.
 */
const read = { auth: 'user', scope: 'vesk/private:data.read' } as const;
const write = { auth: 'user', scope: 'vesk/private:data.write' } as const;

/** Search over the user's connected apps, and what else the search service knows of their work. */
export const searchRoutes = {
  /** Like a search, but without words: what the filters let through. */
  'nzq/browse': route<{ filters: SearchHitFilter[] }, { results: SearchHitEntry[] }>(
    read,
    recordOf({ results: needed(readEntries) }),
  ),
  'nzq/create_curation': route<CurationRequest, CurationAnswer>(write),
  'nzq/delete_curation': route<
    Pick<CurationRequest, 'uuid' | 'curation_type'>,
    { success: boolean }
  >(write),
  'nzq/get_calendar_events': route<
    {
      /** Date texts in UTC. */
      start_datetime: string;
      end_datetime: string;
      include_ongoing: boolean;
      include_all_day: boolean;
      /** As the system names it, such as "Europe/Paris". */
      user_time_zone: string;
    },
    { events: SearchHit[] }
  >(read, recordOf({ events: needed(readHits) })),
  /** What the team vouches for, the newest first. */
  'nzq/get_curations': route<
    { curation_type: Tagged<'curation_type_verified'>; cursor?: string },
    { results: (SearchHitEntry & { curation?: CurationRecord })[]; cursor: string }
  >(read, recordOf({ results: needed(readCuratedEntries), cursor: text })),
  'nzq/get_link_metadata': route<
    {
      url_or_uuids: {
        /**
         * The tag tells which of the two members is there, so links by address and links by uuid
         * can be mixed in one call.
         */
        link_type: (Tagged<'url'> & { url: string }) | (Tagged<'uuid'> & { uuid: string });
      }[];
      include_body?: boolean;
    },
    { results: LinkMetadata[] }
  >(read),
  'nzq/get_transcript': route<{ entity_uuid: string }, { segments: TranscriptSegment[] }>(
    read,
    readTranscript,
  ),
  'nzq/get_typeahead_suggestions': route<
    { suggestion_type: Tagged<'suggestion_type_people'>; max_suggestions: number },
    {
      /**
       * Nested one level deeper than the answer of `search_suggestion/get_people_suggestion`: the
       * list is in `suggestions` and may be absent.
       */
      people_suggestions: {
        suggestions?: {
          account_id?: string;
          score?: number;
          prediction_id?: string;
          reason?: string;
        }[];
      };
    }
  >(read),
  'nzq/get_video_summary': route<
    { entity_uuid: string },
    {
      video_level_summary: { full_summary_text?: string };
      episode_summaries: {
        /**
         * An episode may come without its index or times, so test for undefined and not for a
         * falsy value: 0 is a valid start.
         */
        episode_index?: number;
        episode_start_time_seconds?: number;
        episode_end_time_seconds?: number;
        full_summary_text?: string;
        title?: string;
        visuals?: { keywords?: string[] }[];
      }[];
    }
  >(read, readVideoSummary),
  'nzq/save_relevance_snapshot': route<{
    trace_id: string;
    search_request_id?: string;
    search_arguments?: unknown;
  }>(write),
  'nzq/search': route<SearchRequest, SearchAnswer>(read, readSearchAnswer),
  'nzq/typeahead_recommendations': route<
    { max_recommendations?: number },
    { results: TypeaheadRecommendation[] }
  >(read, recordOf({ results: needed(readRecommendations) })),
  'nzq/update_curation': route<CurationRequest, CurationAnswer>(write),
  /** Searches one connected app directly. */
  'nzq/upstream': route<
    { query: string; connection_id: string; filters: SearchHitFilter[] },
    {
      /**
       * Scores stand apart from the entries and are joined by uuid. A result whose uuid isn't in
       * `upstream_scores` has no score, so a lookup can give undefined.
       */
      results: SearchHitEntry[];
      /** Relevance by the uuid of a result. */
      upstream_scores: Record<string, number>;
    }
  >(read, recordOf({ results: needed(readEntries), upstream_scores: valuesOf(number) })),
  /** What the image shows, in a form that a search takes. */
  'nzq/upload_query_image': route<
    /** Base64 on the wire. */
    { image_data: Uint8Array },
    { query_image_embedding: number[]; query_image_id: string }
  >(read),

  'search_suggestion/get_people_suggestion': route<
    { num_items: number; return_team_members_if_empty?: boolean },
    {
      people_suggestions: {
        account_id?: string;
        user_id?: number;
        display_name?: string;
        email?: string;
        photo_url?: string;
        score?: number;
      }[];
    }
  >({ auth: 'user', scope: 'private:account_info.read' }, readPeople),

  'vesk_feed/generate_feed_item_groups': route(read),
};

/**
 * Sent whole to create and to update, so an update has to carry `exact_queries` even when they
 * stay the same. Deleting takes just the uuid and the curation type.
 */
interface CurationRequest {
  /** Id of the result. */
  uuid: string;
  curation_type: Tagged<'curation_type_verified'>;
  exact_queries: string[];
}

interface CurationAnswer {
  success: boolean;
  curation: CurationRecord;
}

/**
 * Only `query_text` is required. The image fields stand beside it and don't replace it, so a
 * search by image still has to send a text.
 */
export interface SearchRequest {
  query_text: string;
  filters?: SearchHitFilter[];
  /**
   * Holds a single terms filter, one field with a list of values, and is separate from the flat
   * list in `filters`.
   */
  filter_tree?: {
    filter_v2: Tagged<'terms_filter'> & { field: Tagged; values: string[] };
  };
  query_options?: {
    disable_spell_correction?: boolean;
    disable_nlp_query_understanding?: boolean;
    /**
     * One tag for the whole search, so modes can't be combined.
     */
    multimedia_search_mode?: Tagged<
      | 'multimedia_search_mode_all'
      | 'multimedia_search_mode_semantic_only'
      | 'multimedia_search_mode_ocr_only'
      | 'multimedia_search_mode_title_only'
    >;
    purpose?: Tagged<'purpose_typeahead'>;
  };
  search_vertical?: Tagged;
  client_context?: { client_id: Tagged<'client_id_vesk'> };
  type?: Tagged<'do_not_include_answer'>;
  query_image_embedding?: unknown;
  /** An uploaded image, or the uuid of a result. */
  query_image_id?: string;
}

export interface SearchAnswer {
  results: SearchHitEntry[];
  /** Tells this search apart in feedback about its results. */
  search_request_id: string;
  /**
   * Blocks carry results of their own beside the main `results`. Both members may be absent, so
   * take a missing list as empty before walking it.
   */
  additional_blocks: { search_vertical?: Tagged; results?: SearchHitEntry[] }[];
  query_annotation: {
    /**
     * Code that shows the words in use can take `executed_query` first and fall back to this. Both
     * are optional, so the last resort is the text that was sent.
     */
    original_query?: string;
    /** What was searched for, when the spelling was corrected. */
    executed_query?: string;
    token_annotations?: { token?: string; original_token?: string }[];
    detected_filters?: {
      nlp_filter_type?: Tagged;
      filter_value?: string;
      original_query_term?: string;
    }[];
  };
}

/**
 * Replaces the body of `SearchHit` instead of adding to it: without `Omit` the intersection would
 * ask for both body types at once, and the wrapped form below wouldn't fit.
 */
export type LinkMetadata = Omit<SearchHit, 'body'> & {
  /** Empty or absent when the link is known. */
  error_code?: string;
  body?: { blob_content?: Tagged<'raw_content'> & { raw?: string } };
};
