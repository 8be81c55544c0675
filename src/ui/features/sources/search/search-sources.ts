/*
 * Asks the remote search for documents and turns its hits into chat sources. `searchSources` goes
 * one of three ways: an empty query browses the chosen apps, a valid address looks up that one
 * link, and other text is searched for. Browsing and searching pass their errors on to the caller,
 * whereas a failed lookup of a link is logged and gives an empty list.
 */
import type { SearchHitEntry } from '#api/records/search-hit.ts';
import type { SearchFilter } from '#api/search-filter.ts';
import { toSearchHitFilters } from '#api/search-hit-filters.ts';
import { type ChatSource, toSearchResultSources } from '#chat-model/chat-source.ts';
import { getp } from '#mesh/services.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { isValidUrl } from '#runtime/text/address.ts';
import { canonicalizeUrl } from '#typeahead/web-address/canonicalize-url.ts';

const log = tagged('sources-search');

export type FoundSource = Extract<ChatSource, { type: 'vesk_search_result' }>;

/** Documents that a message may take along. Without a query those of the chosen apps, if any are. */
export async function searchSources(
  query: string,
  filters: readonly SearchFilter[] = [],
): Promise<FoundSource[]> {
  const hitFilters = toSearchHitFilters(filters, { isChannelFilterAllowed: false });
  if (!query) {
    // Neither words nor apps: answered without a request.
    if (hitFilters.length === 0) return [];
    const { results } = await getp('hvk-api').callApiV2('nzqBrowse', { filters: hitFilters });
    return toSources(results);
  }
  if (isValidUrl(query)) return findLink(query);
  const { results } = await getp('hvk-api').callApiV2('nzqSearch', {
    query_text: query,
    filters: hitFilters,
    search_vertical: { '.tag': 'default_search_vertical' },
    client_context: { client_id: { '.tag': 'client_id_vesk' } },
    // Only the documents are wanted.
    type: { '.tag': 'do_not_include_answer' },
  });
  return toSources(results);
}

/** What the search knows of the document behind a link, whichever of its addresses it is. */
async function findLink(text: string): Promise<FoundSource[]> {
  const url = toAddress(text);
  try {
    const { results } = await getp('hvk-api').callApiV2('nzqGetLinkMetadata', {
      url_or_uuids: [{ link_type: { '.tag': 'url', url } }],
    });
    // Both addresses are canonicalized, so different spellings of the same one still match. Hits
    // without an address are dropped.
    return toSearchResultSources(results ?? []).filter(
      ({ searchResult }) =>
        searchResult.url && canonicalizeUrl(searchResult.url) === canonicalizeUrl(url),
    );
  } catch (error) {
    log.errorRemoteNoPii('failed to fetch URL metadata', error);
    return [];
  }
}

/** As it is typed, people leave the beginning out. */
export function toAddress(text: string): string {
  return /^https?:\/\//i.test(text) ? text : `https://${text}`;
}

function toSources(results: readonly SearchHitEntry[] = []): FoundSource[] {
  return results.flatMap(({ query_result: found }): FoundSource[] => {
    // Hits of other kinds are dropped, and so are those without a uuid, by which sources are told
    // apart.
    if (found?.['.tag'] !== 'search_result' || !found.uuid) return [];
    const { '.tag': _, ...searchResult } = found;
    return [{ type: 'vesk_search_result', searchResult }];
  });
}
