/*
 * Maps one recommendation of the cloud to the application's record. It shares the source fields
 * and the channel with search results, but has its own demands and adds the usage counts. Counts
 * are mapped as a whole or become null, so that a gap never looks like a zero.
 */
import type {
  RecentCounts as ApiRecentCounts,
  TypeaheadRecommendation as ApiRecommendation,
} from '#api/records/search-hit.ts';
import type { RecentCounts, TypeaheadRecommendation } from '#api/search-result.ts';
import { mapConnectorInfo } from './map-connector-info.ts';
import { mapChannel, mapSourceFields } from './map-search-result.ts';

/** Null for one that can't be shown or opened. */
export function mapTypeaheadRecommendation(
  hit: ApiRecommendation,
  typeaheadRecommendationRequestId: string,
  resultSource: string,
): TypeaheadRecommendation | null {
  const connectorInfo = mapConnectorInfo(hit.connector_info);
  const { uuid, title, url, record_type: recordType } = hit;
  // Unlike a search result, a recommendation needs a url. Its title must also be its own: none is
  // made up from the author or the channel.
  if (!connectorInfo || !uuid || !title || !url || !recordType) return null;
  return {
    uuid,
    title,
    url,
    recordType,
    connectorInfo,
    lastClickedMs: hit.last_clicked_ms ?? null,
    clicks: mapCounts(hit.clicks),
    lastBrowserViewMs: hit.last_browser_view_ms ?? null,
    browserViewsHistory: mapBrowserViews(hit.browser_views),
    ...mapSourceFields(hit),
    providerUpdateAtMs: hit.updated_at_3p_ms,
    summarizable: hit.summarizable ?? null,
    logicalType: hit.logical_type ?? null,
    id3p: hit.id_3p ?? null,
    // A chat message is known by what it says and where.
    highlights: hit.highlights ?? null,
    channel: mapChannel(hit),
    typeaheadRecommendationRequestId,
    resultSource,
  };
}

/** Null unless all are there: scores compare them with each other. */
function mapCounts(counts: ApiRecentCounts | undefined): RecentCounts | null {
  const { last_1h, last_4h, last_8h, last_1d, last_3d, last_7d } = counts ?? {};
  // Comparing with null keeps 0 as a real count. A single missing period makes the whole record
  // null.
  if (last_1h == null || last_4h == null || last_8h == null) return null;
  if (last_1d == null || last_3d == null || last_7d == null) return null;
  return {
    last1h: last_1h,
    last4h: last_4h,
    last8h: last_8h,
    last1d: last_1d,
    last3d: last_3d,
    last7d: last_7d,
  };
}

function mapBrowserViews(
  views: ApiRecommendation['browser_views'],
): TypeaheadRecommendation['browserViewsHistory'] {
  const counts = mapCounts(views);
  // Views need a count for 30 days on top of the six periods. With last_1h to last_7d present but
  // last_30d missing, the history is null, although the same counts would do for clicks.
  return counts && views?.last_30d != null ? { ...counts, last30d: views.last_30d } : null;
}
