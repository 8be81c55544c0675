import type { Tagged } from './tagged.ts';

/** One result of the content search, as the cloud sends it. Times are milliseconds since the epoch. */
export interface SearchHit {
  uuid?: string;
  connector_info?: ConnectorInfo;
  record_type?: Tagged;
  upstream_id?: string;
  id_3p?: string;
  url?: string;
  title?: string;
  description?: string;
  body?: string;
  preview?: string;
  display_icon_override?: Tagged<'tvm_icon' | 'url' | 'initials'> & Record<string, unknown>;
  additional_links?: string[];
  attachments?: unknown[];

  email?: string;
  profile_image_url?: string;

  start_time?: number;
  end_time?: number;
  is_all_day?: boolean;
  location?: string;
  recurring_event_id?: string;
  conference_links?: { link?: string }[];
  attendees?: SearchPerson[];
  attendees_count?: number;

  updated_at_ms?: number;
  provider_updated_at_ms?: number;
  provider_created_at_ms?: number;

  sender?: SearchPerson;
  creator?: SearchPerson;
  last_modifier?: SearchPerson;
  assigned_to?: SearchPerson;
  /** Whoever changed it and matches the person that the search is narrowed to. */
  filtered_modifier?: { author?: SearchPerson; modified_at_ms?: number };
  parent?: { display_name?: string } & Record<string, unknown>;

  relevance_score?: number;
  summarizable?: Tagged;
  /** Texts with the matching words marked, by the name of the field that they come from. */
  highlights?: Record<string, { text?: string[] }>;
  transcript_highlights?: { segments?: TranscriptSegment[] };
  related_documents?: SearchHit[];
  curations?: CurationRecord[];
  source_index_type?: Tagged;
  data_source?: Record<string, unknown>;

  branded_type?: string;
  branded_site_info?: { name?: string; icon?: IconUrls };
  file_type_info?: { id?: string; display_name?: string; icon?: IconUrls };
  mime_type?: string;
  logical_type?: string;
  virtual_path?: string[];

  status?: string;
  normalized_status?: string;
  priority?: string;
  category?: string;
  tag?: unknown[];
  reference_id?: string;

  channel?: ChatChannel;
  messages?: Record<string, unknown>[];
  media?: Record<string, unknown>;
  ocr_result?: { ocr_text?: string; matched_on_ocr?: boolean };
  video_summary_search_results?: {
    video_level_summary_result?: { summary_text_highlight_fragment?: string };
    episode_summary_results?: {
      episode_index?: number;
      episode_start_time_seconds?: number;
      episode_end_time_seconds?: number;
      summary_text_highlight_fragment?: string;
      full_summary_text?: string;
    }[];
  };
  preview_url?: string;

  /** Only related documents have these two. */
  image_cosine_similarity?: number;
  retriever_records?: Record<string, unknown>[];
}

/** Somebody vouches for a result. */
export interface CurationRecord {
  curation_type?: Tagged<'curation_type_verified'>;
  created_by?: SearchPerson;
  updated_by?: SearchPerson;
  created_at_ms?: number;
  updated_at_ms?: number;
  /** Queries for which it is the right answer. */
  exact_queries?: string[];
}

export interface ConnectorInfo {
  connector_id?: string;
  /** A tag from the search routes, a number from the assistant. */
  connector_type?: Tagged | string | number;
  connector_name?: string;
  display_name?: string;
  connector_icon_url?: string;
  platform?: Tagged | string | number;
  icon?: IconUrls;
}

export interface IconUrls {
  light_url?: string;
  dark_url?: string;
  light_png_url?: string;
  dark_png_url?: string;
}

export interface SearchPerson {
  display_name?: string;
  email?: string;
  profile_image_url?: string;
}

export interface ChatChannel {
  id?: string;
  name?: string;
  url?: string;
  created_at_ms?: number;
  members?: (SearchPerson & { alias_handle?: string; profile_link?: string })[];
  type?: Tagged<
    'channel_type_unset' | 'channel_type_public' | 'channel_type_private' | 'channel_type_dm'
  >;
}

/** A stretch of spoken words. */
export interface TranscriptSegment {
  start_time_seconds?: number;
  end_time_seconds?: number;
  text?: string;
}

/** A document that the user is likely to want next. */
export interface TypeaheadRecommendation extends SearchHit {
  last_clicked_ms?: number;
  clicks?: RecentCounts;
  last_browser_view_ms?: number;
  browser_views?: RecentCounts & { last_30d?: number };
  updated_at_3p_ms?: number;
}

/** How often something happened within the last hour, four hours and so on. */
export interface RecentCounts {
  last_1h?: number;
  last_4h?: number;
  last_8h?: number;
  last_1d?: number;
  last_3d?: number;
  last_7d?: number;
}

/** What a search is narrowed to: the tag names the kind, such as "file_type_filter". */
export interface SearchHitFilter {
  filter: Tagged & Record<string, unknown>;
}

/** An entry of a result list. Only hits tagged "search_result" are documents. */
export interface SearchHitEntry {
  query_result?: Tagged<'search_result'> & SearchHit;
  relevance_score?: number;
}
