/*
 * Finds chat channels in the cloud, either by a typed query or as suggestions without one. Both
 * ways send the same file type filter and hand their answer to one reader, which drops entries
 * that can't be used as channels. They differ on failure: the search logs it and gives an empty
 * list, while the suggestions let the error reach the caller.
 */
import type { SearchHitEntry } from '#api/records/search-hit.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { callRoute } from '../route-calls.ts';
import type { ChannelResult } from './search-answer.ts';

const log = tagged('hvk-api');

const filters = [{ filter: { '.tag': 'file_type_filter', file_type: 'channel' } }];

/** The chat channels that match. None when the search fails. */
export async function fetchChannelSearchResults(
  query: string,
  signal: AbortSignal,
): Promise<ChannelResult[]> {
  try {
    const { result } = await callRoute('nzqSearch', { query_text: query, filters }, { signal });
    return readChannels(result.results);
  } catch (error) {
    // An aborted search fails by design, so it leaves no trace in the log.
    if (!signal.aborted) log.errorRemoteNoPii('Error getting channel search results', error);
    return [];
  }
}

export async function fetchChannelRecommendations(signal: AbortSignal): Promise<ChannelResult[]> {
  const { result } = await callRoute('nzqBrowse', { filters }, { signal });
  return readChannels(result.results);
}

function readChannels(entries: readonly SearchHitEntry[] = []): ChannelResult[] {
  return entries.flatMap(({ query_result: hit }) => {
    // An empty channel name counts as missing, so the title takes its place.
    const name = hit?.channel?.name || hit?.title;
    if (hit?.['.tag'] !== 'search_result' || hit.logical_type !== 'channel') return [];
    if (!hit.uuid || !name) return [];
    const type = hit.channel?.type?.['.tag'];
    return [{ uuid: hit.uuid, name, type, brandedType: hit.branded_type }];
  });
}
