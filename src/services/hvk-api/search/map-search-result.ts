/*
 * Turns hits of the cloud into the application's search results. A list goes through mapEntries,
 * which keeps document entries and hands each to mapSearchResult; that checks the identity, works
 * out a title and fills in defaults. Source fields and channels have mappers of their own because
 * recommendations use them too. Fields are copied by name, so what the cloud adds beyond them
 * doesn't reach the top level of a result. Hits that can't be shown become null and are dropped
 * from lists without an error.
 */
import type { SearchHit, SearchHitEntry } from '#api/records/search-hit.ts';
import type { RelatedDocument, SearchResult, VideoSummaryHighlights } from '#api/search-result.ts';
import { camelCased } from '#runtime/camel-cased.ts';
import { mapConnectorInfo } from './map-connector-info.ts';
import { liftSalesforceFields } from './salesforce-fields.ts';

/** Null for a hit that can't be shown: without id, source, type or title. */
export function mapSearchResult(
  hit: SearchHit,
  searchRequestId: string,
  analyticsTraceId: string,
): SearchResult | null {
  const connectorInfo = mapConnectorInfo(hit.connector_info);
  // The check below uses the title that was worked out, not the one sent. A message without a
  // title thus passes when its author or channel has a name.
  const title = titleOf(hit);
  if (!hit.uuid || !connectorInfo || !hit.record_type || !title) return null;
  // The choice of operator matters in this record. Times use || so that 0 or an empty text becomes
  // null and isn't taken for a date. Flags and the score use ??, which keeps false and 0.
  const result: SearchResult = {
    uuid: hit.uuid,
    attachments: hit.attachments ?? [],
    connectorInfo,
    displayIconOverride: hit.display_icon_override ?? null,
    recordType: hit.record_type,
    upstreamId: hit.upstream_id ?? null,
    title,
    url: hit.url ?? null,
    description: hit.description ?? null,
    additionalLinks: hit.additional_links ?? [],
    conferenceLinks: hit.conference_links ?? [],
    email: hit.email ?? null,
    profileImageUrl: hit.profile_image_url ?? null,
    startTime: hit.start_time || null,
    endTime: hit.end_time || null,
    isAllDay: hit.is_all_day ?? null,
    location: hit.location ?? null,
    providerUpdateAtMs: hit.provider_updated_at_ms || null,
    providerCreatedAtMs: hit.provider_created_at_ms || null,
    updatedAtMs: hit.updated_at_ms || null,
    summarizable: hit.summarizable ?? null,
    highlights: hit.highlights ?? null,
    transcriptHighlights: hit.transcript_highlights && {
      segments: camelCased(hit.transcript_highlights.segments ?? []),
    },
    recurringEventId: hit.recurring_event_id || null,
    searchRequestId,
    analyticsTraceId,
    relevanceScore: hit.relevance_score ?? 0,
    brandedType: hit.branded_type ?? null,
    id3p: hit.id_3p ?? null,
    ...mapSourceFields(hit),
    dataSource: camelCased(hit.data_source),
    attendees: hit.attendees ?? [],
    sourceIndexType: hit.source_index_type,
    curations: hit.curations ?? [],
    logicalType: hit.logical_type,
    filteredModifier: mapFilteredModifier(hit),
    channel: mapChannel(hit),
    messages: camelCased(hit.messages),
    relatedDocuments: (hit.related_documents ?? []).flatMap((document) => {
      // A document that can't be linked to is left out, and the result keeps the others.
      const mapped = mapRelatedDocument(document);
      return mapped ? [mapped] : [];
    }),
    media: camelCased(hit.media),
    ocrResult: mapOcrResult(hit),
    videoSummary: mapVideoSummary(hit),
    preview: hit.preview || null,
    body: hit.body,
  };
  // This comes last because it works on the mapped result, with title and highlights already in
  // place.
  return connectorInfo.connectorName === 'salesforce' ? liftSalesforceFields(result) : result;
}

/** The documents of a result list. */
export function mapEntries(
  entries: readonly SearchHitEntry[] | undefined,
  searchRequestId: string,
  traceId: string,
): SearchResult[] {
  return (entries ?? []).flatMap(({ query_result: hit, relevance_score }) => {
    if (hit?.['.tag'] !== 'search_result') return [];
    // The score stands on the entry, beside the hit, and replaces one inside the hit. If the entry
    // has none, the result gets 0.
    const result = mapSearchResult({ ...hit, relevance_score }, searchRequestId, traceId);
    return result ? [result] : [];
  });
}

/** What results and recommendations have alike. */
export function mapSourceFields(hit: SearchHit) {
  // The raw status wins over the normalized one, which is used when the first is null or
  // undefined. An empty status stays empty.
  return {
    fileTypeInfo: camelCased(hit.file_type_info),
    brandedSiteInfo: camelCased(hit.branded_site_info),
    parent: camelCased(hit.parent),
    sender: camelCased(hit.sender),
    creator: camelCased(hit.creator),
    lastModifier: camelCased(hit.last_modifier),
    assignedTo: camelCased(hit.assigned_to),
    virtualPath: hit.virtual_path ?? [],
    mimeType: hit.mime_type ?? null,
    status: hit.status ?? hit.normalized_status ?? null,
    priority: hit.priority ?? null,
    category: hit.category ?? null,
    tags: hit.tag ?? [],
    referenceId: hit.reference_id ?? null,
    previewUrl: hit.preview_url ?? null,
  };
}

/** Messages have no title of their own: they are named after who wrote them, or where. */
function titleOf({
  title,
  sender,
  creator,
  logical_type,
  channel,
  connector_info,
}: SearchHit): string {
  // The sender comes first if it has a name to show; otherwise the creator is tried, though it may
  // have none either.
  const author = sender?.display_name ? sender : creator;
  const isMessage = ['message', 'thread', 'email'].includes(logical_type ?? '');
  // The author stands in for a missing title on messages, threads and emails alone. A file without
  // a title isn't named after its creator.
  const own = title || (isMessage && author?.display_name);
  const signed = channel?.name ? `#${channel.name}` : '';
  // Without a title or author the channel gives the name: an empty title in 'general' becomes
  // '#general'. A title that is already '#general' returns here too, so it doesn't get a second
  // sign below. With no channel name either, the result is empty and the hit is dropped.
  if (!own || own === signed) return signed;
  const isOfChat = ['slack', 'custom.teams'].includes(connector_info?.connector_name ?? '');
  // A title 'general' becomes '#general' if the hit is itself a channel of Slack or Teams. A
  // message in that channel keeps its title.
  return logical_type === 'channel' && isOfChat ? `#${own}` : own;
}

/** The channel of a message, with its type as its app writes it. */
export function mapChannel({ channel, connector_info }: SearchHit): SearchResult['channel'] {
  const mapped = camelCased(channel);
  // Names in Slack get the sign unless they belong to a direct message or have it already. A
  // channel without a type counts as signed too, since only the direct message type is excluded.
  const isSigned =
    connector_info?.connector_name === 'slack' &&
    mapped?.type?.['.tag'] !== 'channel_type_dm' &&
    mapped?.name &&
    !mapped.name.startsWith('#');
  // The name has a space after the sign, unlike the title: 'general' becomes '# general'. The
  // change is made on a new object.
  return isSigned ? { ...mapped, name: `# ${mapped.name}` } : mapped;
}

function mapFilteredModifier({ filtered_modifier }: SearchHit): SearchResult['filteredModifier'] {
  const { author, modified_at_ms } = filtered_modifier ?? {};
  // Without an author there is no modifier, even if a time was sent. A time of 0 becomes null.
  return author && { author: camelCased(author), modifiedAtMs: modified_at_ms || null };
}

function mapOcrResult({ ocr_result, highlights }: SearchHit): SearchResult['ocrResult'] {
  if (!ocr_result) return undefined;
  // The default applies when the cloud doesn't say whether the text in the image matched: at least
  // one highlight in that text then counts as a match. An explicit false stays false.
  const { ocr_text, matched_on_ocr = Boolean(highlights?.ocr_text?.text?.length) } = ocr_result;
  return { ocrText: ocr_text, matchedOnOcr: matched_on_ocr };
}

function mapRelatedDocument(document: SearchHit): RelatedDocument | undefined {
  const { title, uuid, url } = document;
  // A related document must be possible to name and open. Its source is not demanded, so
  // connectorInfo can be null here, which mapSearchResult wouldn't accept.
  if (!title || !uuid || !url) return undefined;
  return {
    title,
    uuid,
    url,
    creator: camelCased(document.creator),
    lastModifier: camelCased(document.last_modifier),
    providerUpdatedAtMs: document.provider_updated_at_ms,
    startTime: document.start_time,
    brandedType: document.branded_type,
    connectorInfo: mapConnectorInfo(document.connector_info),
    highlights: document.highlights,
    relevanceScore: document.relevance_score,
    imageCosineSimilarity: document.image_cosine_similarity,
    retrieverRecords: camelCased(document.retriever_records ?? []),
  };
}

function mapVideoSummary(hit: SearchHit): VideoSummaryHighlights | null {
  const summary = hit.video_summary_search_results;
  if (!summary) return null;
  // A missing episode list becomes an empty one, while a missing summary of the whole video stays
  // undefined.
  const { video_level_summary_result: whole, episode_summary_results: episodes = [] } = summary;
  return {
    videoLevelSummary: whole && {
      summaryTextHighlightFragment: whole.summary_text_highlight_fragment,
    },
    episodeSummaries: episodes.map((episode) => ({
      episodeIndex: episode.episode_index,
      startTime: episode.episode_start_time_seconds,
      endTime: episode.episode_end_time_seconds,
      summaryTextHighlightFragment: episode.summary_text_highlight_fragment,
      fullSummaryText: episode.full_summary_text,
    })),
  };
}
