/*
 * Reads the answers of the search routes into typed records: hits, scored entries,
 * recommendations, transcripts, video summaries and people. The readers are constants built
 * bottom-up when the module loads, so each small one has to stand above the larger ones that use
 * it. Nearly everything about a hit rests on one shared table, hitFields, which is spread or
 * wrapped for each kind of list. A field added there therefore reaches plain hits, related
 * documents, entries and recommendations at once.
 */
import type {
  ChatChannel,
  ConnectorInfo,
  CurationRecord,
  IconUrls,
  SearchHit,
  SearchHitEntry,
  SearchPerson,
  TypeaheadRecommendation,
} from '../records/search-hit.ts';
import type { Tagged } from '../records/tagged.ts';
import type { SearchAnswer } from '../routes/search.ts';
import {
  caseOf,
  flag,
  listOf,
  needed,
  number,
  type Reader,
  record,
  recordOf,
  something,
  tagged,
  text,
  valuesOf,
} from './fields.ts';

const icon = recordOf<IconUrls>({
  light_url: text,
  dark_url: text,
  light_png_url: text,
  dark_png_url: text,
});
/**
 * Takes a tag object first, then text, then a number, and hands on whichever form came: 12 stays
 * 12 and isn't turned into text. Users of connector_type and platform have to handle all three.
 * The `& {}` takes undefined out of the optional field's type.
 */
const named: Reader<ConnectorInfo['connector_type'] & {}> = (value) =>
  tagged(value) ?? text(value) ?? number(value);
const connector = recordOf<ConnectorInfo>({
  connector_id: text,
  connector_type: named,
  connector_name: text,
  display_name: text,
  connector_icon_url: text,
  platform: named,
  icon,
});
/**
 * Kept apart from person so that channel members can spread the same fields and add their handle
 * and profile link.
 */
const personFields = { display_name: text, email: text, profile_image_url: text };
const person = recordOf<SearchPerson>(personFields);
const channel = recordOf<ChatChannel>({
  id: text,
  name: text,
  url: text,
  created_at_ms: number,
  members: listOf(recordOf({ ...personFields, alias_handle: text, profile_link: text })),
  type: tagged,
});
/**
 * For lists whose entries have no agreed form. They come out as unknown, so whoever uses
 * attachments or tag has to check each entry first.
 */
const things = listOf<unknown>(something);

export const readTranscript = recordOf({
  segments: listOf(recordOf({ start_time_seconds: number, end_time_seconds: number, text })),
});
/**
 * Serves in two places: as a list under a hit's curations, and as the single curation beside the
 * hit in readCuratedEntries.
 */
const curation = recordOf<CurationRecord>({
  curation_type: tagged,
  created_by: person,
  updated_by: person,
  created_at_ms: number,
  updated_at_ms: number,
  exact_queries: listOf(text),
});

/**
 * Has to stay without related_documents, because related is built from this table and allHitFields
 * adds that key afterwards. The readers here are passed as values, so one that is declared further
 * down would fail when the module loads. Fields read with record, such as media and data_source,
 * have values of unknown type.
 */
const hitFields = {
  uuid: text,
  connector_info: connector,
  record_type: tagged,
  upstream_id: text,
  id_3p: text,
  url: text,
  title: text,
  description: text,
  body: text,
  preview: text,
  display_icon_override: tagged,
  additional_links: listOf(text),
  attachments: things,
  email: text,
  profile_image_url: text,
  start_time: number,
  end_time: number,
  is_all_day: flag,
  location: text,
  recurring_event_id: text,
  conference_links: listOf(recordOf({ link: text })),
  attendees: listOf(person),
  attendees_count: number,
  updated_at_ms: number,
  provider_updated_at_ms: number,
  provider_created_at_ms: number,
  sender: person,
  creator: person,
  last_modifier: person,
  assigned_to: person,
  filtered_modifier: recordOf({ author: person, modified_at_ms: number }),
  parent: recordOf({ display_name: text }),
  relevance_score: number,
  summarizable: tagged,
  highlights: valuesOf(recordOf({ text: listOf(text) })),
  transcript_highlights: readTranscript,
  curations: listOf(curation),
  source_index_type: tagged,
  data_source: record,
  branded_type: text,
  branded_site_info: recordOf({ name: text, icon }),
  file_type_info: recordOf({ id: text, display_name: text, icon }),
  mime_type: text,
  logical_type: text,
  virtual_path: listOf(text),
  status: text,
  normalized_status: text,
  priority: text,
  category: text,
  tag: things,
  reference_id: text,
  channel,
  messages: listOf(record),
  media: record,
  ocr_result: recordOf({ ocr_text: text, matched_on_ocr: flag }),
  video_summary_search_results: recordOf({
    video_level_summary_result: recordOf({ summary_text_highlight_fragment: text }),
    episode_summary_results: listOf(
      recordOf({
        episode_index: number,
        episode_start_time_seconds: number,
        episode_end_time_seconds: number,
        summary_text_highlight_fragment: text,
        full_summary_text: text,
      }),
    ),
  }),
  preview_url: text,
  image_cosine_similarity: number,
  retriever_records: listOf(record),
};

/** Documents that are related to a related one are of no use. */
const related = recordOf<Omit<SearchHit, 'related_documents'>>(hitFields);
/**
 * Goes one level deep: if hit A lists B and B lists C, B is read with hitFields, which has no key
 * for C.
 */
const allHitFields = { ...hitFields, related_documents: listOf(related) };
/**
 * Shared by clicks and browser_views. Only browser_views adds last_30d, so that key doesn't belong
 * here.
 */
const counts = {
  last_1h: number,
  last_4h: number,
  last_8h: number,
  last_1d: number,
  last_3d: number,
  last_7d: number,
};

/**
 * For lists of bare hits. readEntries is for lists in which each hit sits under query_result with
 * a tag and a score beside it.
 */
export const readHits = listOf(recordOf<SearchHit>(allHitFields));

/**
 * The score stands here on the entry, and allHitFields has a relevance_score of its own inside the
 * hit. The two are read separately and neither fills in for the other.
 */
const entryFields = {
  query_result: caseOf<Tagged<'search_result'> & SearchHit>(allHitFields),
  relevance_score: number,
};
export const readEntries = listOf(recordOf<SearchHitEntry>(entryFields));
export const readCuratedEntries = listOf(recordOf({ ...entryFields, curation }));

export const readRecommendations = listOf(
  recordOf<TypeaheadRecommendation>({
    ...allHitFields,
    last_clicked_ms: number,
    clicks: recordOf(counts),
    last_browser_view_ms: number,
    browser_views: recordOf({ ...counts, last_30d: number }),
    updated_at_3p_ms: number,
  }),
);

/**
 * Only the main results are wrapped in needed. The blocks under additional_blocks use the same
 * readEntries without it, so code that goes through them has to expect a block without results.
 */
export const readSearchAnswer = recordOf<SearchAnswer>({
  results: needed(readEntries),
  search_request_id: text,
  additional_blocks: listOf(recordOf({ search_vertical: tagged, results: readEntries })),
  query_annotation: recordOf({
    original_query: text,
    executed_query: text,
    token_annotations: listOf(recordOf({ token: text, original_token: text })),
    detected_filters: listOf(
      recordOf({ nlp_filter_type: tagged, filter_value: text, original_query_term: text }),
    ),
  }),
});

/**
 * Episode times are in seconds, as in readTranscript, while the curation and channel times above
 * are in milliseconds. Nothing is converted on the way.
 */
export const readVideoSummary = recordOf({
  video_level_summary: recordOf({ full_summary_text: text }),
  episode_summaries: listOf(
    recordOf({
      episode_index: number,
      episode_start_time_seconds: number,
      episode_end_time_seconds: number,
      full_summary_text: text,
      title: text,
      visuals: listOf(recordOf({ keywords: listOf(text) })),
    }),
  ),
});

/**
 * Can't reuse person: the picture is called photo_url here and profile_image_url there. account_id
 * is text while user_id is a number, so the two can't stand in for each other.
 */
export const readPeople = recordOf({
  people_suggestions: listOf(
    recordOf({
      account_id: text,
      user_id: number,
      display_name: text,
      email: text,
      photo_url: text,
      score: number,
    }),
  ),
});
